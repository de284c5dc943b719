/*
 * Checks calculateNextSend against a table of schedules, each with a last sending, a present
 * moment and the expected date, and then against schedules that have no next sending. The time
 * zone is fixed, since the results are local times and some rows cross a change of the clocks.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { dayjs } from '@/lib/dates';
import { calculateNextSend } from './next-send';

// In 2026 the clocks there go forward on 29 March and back on 25 October.
beforeAll(() => void vi.stubEnv('TZ', 'Europe/Paris'));
afterAll(() => void vi.unstubAllEnvs());

/**
 * Reads a text as local time, so it may only be called inside a test. In the table itself it would
 * run while the tests are collected, before beforeAll has set the zone.
 */
const at = (text: string) => dayjs(`2026-${text}`);
const [SUNDAY, MONDAY, WEDNESDAY, FRIDAY] = [0, 1, 3, 5];

// 1 June is a Monday.
it.each([
  ['a quarter of an hour', 1, 0, 0, '06-01 09:00', '06-01 09:05', '06-01 09:15'],
  ['hourly', 2, 0, 0, '06-01 09:00', '06-01 09:30', '06-01 10:00'],
  ['hourly, overdue', 2, 0, 0, '06-01 09:00', '06-01 10:20', '06-01 10:35'],
  ['a last sending in the future', 3, 0, 0, '06-02 09:00', '06-01 10:20', '06-02 11:00'],
  ['four hours, into a new month', 4, 0, 0, '06-30 22:00', '06-30 23:00', '07-01 02:00'],
  ['daily, the hour is gone', 5, 8, 0, '06-01 08:00', '06-02 10:00', '06-03 08:00'],
  ['daily, too near a sending by hand', 5, 8, 0, '06-01 05:00', '06-01 06:00', '06-02 08:00'],
  ['daily at midnight, end of February', 5, 0, 0, '02-28 00:00', '02-28 12:00', '03-01 00:00'],
  ['weekly', 6, 9, MONDAY, '06-01 09:00', '06-03 12:00', '06-08 09:00'],
  ['weekly, later in the week', 6, 9, FRIDAY, '06-01 09:00', '06-03 12:00', '06-05 09:00'],
  ['weekly, too near', 6, 9, MONDAY, '05-31 20:00', '06-01 08:00', '06-08 09:00'],
  ['weekly on Sunday', 6, 9, SUNDAY, '06-01 09:00', '06-03 12:00', '06-07 09:00'],
  ['weekly, overdue, today but the hour is gone', 6, 9, MONDAY, '04-01 09:00', '06-01 15:00', '06-08 09:00'],
  ['two weeks', 7, 9, WEDNESDAY, '06-24 09:00', '06-25 12:00', '07-08 09:00'],
  ['four weeks', 8, 9, MONDAY, '06-05 09:00', '06-08 12:00', '06-29 09:00'],
  ['two hours while the clocks go forward', 3, 0, 0, '03-29 01:00', '03-29 01:30', '03-29 04:00'],
  ['four hours while they go back', 4, 0, 0, '10-25 00:00', '10-25 01:00', '10-25 03:00'],
  ['daily keeps its hour', 5, 8, 0, '03-28 08:00', '03-28 12:00', '03-29 08:00'],
  ['daily after an hour that was left out', 5, 2, 0, '03-29 03:00', '03-29 12:00', '03-30 02:00'],
  ['weekly keeps its hour', 6, 9, MONDAY, '10-19 09:00', '10-21 12:00', '10-26 09:00'],
])('%s', (_name, code, frequencyHour, frequencyDay, last, now, expected) => {
  // The code goes in as a text, as a form may give it; the second table uses numbers. Rows for
  // codes without an hour or a weekday carry zeros, which getOperator drops. In "too near a
  // sending by hand", 08:00 is only 180 minutes after 05:00 and a daily newsletter needs 360, so
  // the next day is expected.
  const schedule = { frequency: String(code), frequencyHour, frequencyDay, lastSend: at(last).unix() };
  expect(calculateNextSend(schedule, at(now))?.format('MM-DD HH:mm')).toBe(expected);
});

// The first three have a code that is known, but their last sending doesn't give a number above
// zero. The last one has a usable time and a code without a period.
it.each([
  [6, 0],
  [6, null],
  [6, 'never'],
  [100, 1_700_000_000],
])('code %s, last sent %s, has no next sending', (frequency, lastSend) => {
  // The present moment can be left out, as the function returns before it uses it.
  expect(calculateNextSend({ frequency, lastSend })).toBeUndefined();
});
