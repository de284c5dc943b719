/*
 * Runs the date helpers against a clock that stands still and a small set of English archive
 * texts, so that relative dates and labels have fixed results. The texts are loaded once, before
 * the first test, while the clock is set anew for each. Later cases check that a period's computed
 * range and its label agree on the same input.
 */
import { beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { setDateLocale } from '@/lib/dates';
import { i18next } from '@/lib/i18n';
import {
  archiveConfPrettyDisplay,
  calculateArchiveConfDate,
  format,
  fromToday,
  getDateFromToday,
  newDate,
  normalizeTimestamp,
  today,
  unixTimestamp,
} from './helpers-dates';

/**
 * Months count from zero, so this is 31 May, a day that April doesn't have.
 */
const NOW = new Date(2024, 4, 31, 12, 0, 0);
const BIRTHDAY = new Date(1984, 3, 28, 4, 0, 0).getTime();

beforeAll(async () => {
  const archive = {
    custom: 'Last __since__ days',
    advanced: 'From __from__ to __to__',
    'advanced-from': 'Since __from__',
    'advanced-to': 'Until __to__',
  };
  await i18next.init({
    lng: 'en',
    ns: ['main'],
    defaultNS: 'main',
    resources: { en: { main: { archive } } },
  });
});

beforeEach(() => {
  // Only `Date` is replaced; real timers go on, so asynchronous work that waits for them isn't
  // held up. Vitest runs the returned function after each test.
  vi.useFakeTimers({ now: NOW, toFake: ['Date'] });
  return () => vi.useRealTimers();
});

describe('dates', () => {
  it('are read back from their default text, and give numbers for "x" and "X"', () => {
    expect(newDate(format(newDate(BIRTHDAY))).valueOf()).toBe(BIRTHDAY);
    expect(newDate('28/04/1984', 'YYYY-MM-DD', 'DD/MM/YYYY')).toBe('1984-04-28');
    expect(format(newDate(BIRTHDAY), 'x')).toBe(BIRTHDAY);
    // The two calls can be compared exactly because the clock doesn't move between them.
    expect(today('X')).toBe(unixTimestamp());
  });

  it('follow the language; without patterns of its own, the British way', async () => {
    await setDateLocale('fr');
    expect(newDate(BIRTHDAY, 'LL')).toBe('28 avril 1984');
    expect(newDate(BIRTHDAY).fromNow()).toBe('il y a 40 ans');
    await setDateLocale('xx');
    expect(newDate(BIRTHDAY, 'L LT')).toBe('28/04/1984 04:00');
  });

  it.each([
    ['1000000000', 1_000_000_000_000],
    [1_000_000_000_000, 1_000_000_000_000],
    [999_999_999, 999_999_999_000],
    [BIRTHDAY / 1000, BIRTHDAY],
    // A moment of 1970 isn't a date of the year 2920.
    [30_000_000, undefined],
    [0, undefined],
    [-5, undefined],
    ['abc', undefined],
    [null, undefined],
  ])('take the timestamp %s for %s milliseconds', (value, expected) => {
    expect(normalizeTimestamp(value)).toBe(expected);
  });
});

describe('archive periods', () => {
  it('start before now, by name or by a count of days', () => {
    // One month before 31 May would be 31 April, so the result is the last day of April.
    expect(getDateFromToday('oneMonth', null, 'YYYY-MM-DD')).toBe('2024-04-30');
    expect(getDateFromToday('custom', '10', 'YYYY-MM-DD')).toBe('2024-05-21');
    expect(getDateFromToday('advanced', null, 'L')).toBe(-2);
    expect(getDateFromToday('all', null, 'L')).toBe(-1);
    expect(calculateArchiveConfDate('all')).toBe(false);
    // A count of days decides even for "advanced", and the text "7" works like the number.
    expect(calculateArchiveConfDate('advanced', '7', null, null, null, 'X')).toBe(fromToday(7, 'day', 'X'));
  });

  it.each([
    { since: 10, from: BIRTHDAY, to: null, range: '2024-05-21', label: 'Last 10 days' },
    {
      since: 0,
      from: BIRTHDAY / 1000,
      to: String(BIRTHDAY),
      range: { from: '1984-04-28', to: '1984-04-28' },
      label: 'From 28/04/1984 to 28/04/1984',
    },
    {
      since: '',
      from: BIRTHDAY,
      to: 0,
      range: { from: '1984-04-28', to: null },
      label: 'Since 28/04/1984',
    },
    {
      since: null,
      from: 'x',
      to: BIRTHDAY,
      range: { from: null, to: '1984-04-28' },
      label: 'Until 28/04/1984',
    },
    { since: null, from: null, to: null, range: false, label: '' },
  ])('are labelled "$label" when chosen freely', ({ since, from, to, range, label }) => {
    // A count of 10 wins over the given start: 31 May less 10 days is 21 May. With 0, an empty
    // text or null the two bounds decide, each in seconds, milliseconds or text. A bound that
    // can't be read, such as "x" or 0, becomes null, and without either the range is false.
    expect(calculateArchiveConfDate('advanced', since, from, to, null, 'YYYY-MM-DD')).toEqual(range);
    expect(archiveConfPrettyDisplay('advanced', since, from, to)).toBe(label);
  });
});
