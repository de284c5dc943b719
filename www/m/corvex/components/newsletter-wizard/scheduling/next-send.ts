import { dayjs, type Dayjs } from '@/lib/dates';

/** As forms and the server give them: numbers, or their texts. */
export interface Schedule {
  frequency?: unknown;
  frequencyHour?: unknown;
  /** Sunday is 0. */
  frequencyDay?: unknown;
  /** In seconds. */
  lastSend?: unknown;
}

interface Period {
  step: number;
  unit: 'minute' | 'hour' | 'day' | 'week';
  /** In minutes: the next sending is counted from a last one that is younger than this, else from now. */
  strict: number;
  /** In minutes: the least time between two sendings. */
  safety: number;
}

interface Operator extends Period {
  hour?: number;
  weekDay?: number;
}

const PERIODS: Partial<Record<number, Period>> = {
  1: { step: 15, unit: 'minute', strict: 15, safety: 12 },
  2: { step: 1, unit: 'hour', strict: 60, safety: 50 },
  3: { step: 2, unit: 'hour', strict: 120, safety: 110 },
  4: { step: 4, unit: 'hour', strict: 240, safety: 230 },
  5: { step: 0, unit: 'day', strict: 1440, safety: 360 },
  6: { step: 1, unit: 'week', strict: 10_080, safety: 1440 },
  7: { step: 2, unit: 'week', strict: 20_160, safety: 10_080 },
  8: { step: 4, unit: 'week', strict: 43_200, safety: 30_240 },
};

/** How often the server looks for newsletters that are due, in minutes. */
const ROUND = 15;

export const usesWeekDay = (code: unknown): boolean => PERIODS[Number(code)]?.unit === 'week';
export const usesHour = (code: unknown): boolean =>
  usesWeekDay(code) || PERIODS[Number(code)]?.unit === 'day';

function wholeNumber(value: unknown): number | undefined {
  const number = Number.parseInt(String(value), 10);
  return Number.isNaN(number) ? undefined : number;
}

export function getOperator(code: unknown, hour?: unknown, weekDay?: unknown): Operator | undefined {
  const period = PERIODS[Number(code)];
  return (
    period && {
      ...period,
      hour: usesHour(code) ? wholeNumber(hour) : undefined,
      weekDay: usesWeekDay(code) ? wholeNumber(weekDay) : undefined,
    }
  );
}

/** When a newsletter goes out next, in local time. One that was never sent, or is sent by hand, has no such date. */
export function calculateNextSend(schedule: Schedule, now: Dayjs = dayjs()): Dayjs | undefined {
  const operator = getOperator(schedule.frequency, schedule.frequencyHour, schedule.frequencyDay);
  const seconds = Number(schedule.lastSend);
  if (!operator || !(seconds > 0)) return undefined;
  const last = dayjs.unix(seconds);
  const isCurrent = now.diff(last, 'minute', true) < operator.strict;
  const isAhead = (date: Dayjs) => !date.isBefore(now) && !date.isBefore(last);

  let next: Dayjs;
  if (operator.unit === 'week') {
    next = isCurrent ? advancedCalcul(last, operator) : comingWeekDay(now, operator);
    if (isCurrent && !isAhead(next)) next = advancedCalcul(now, operator);
  } else {
    next = basicCalcul(last, operator);
    const isLate = !isCurrent || !isAhead(next);
    if (isLate) next = now.add(ROUND, 'minute');
    if (isLate && operator.unit !== 'day') return next;
  }
  return adjustSafetyPeriod(next, operator, last, now);
}

const basicCalcul = (last: Dayjs, { step, unit }: Operator): Dayjs => last.add(step, unit);

/** The chosen day, counted from a sending. */
function advancedCalcul(sent: Dayjs, { step, hour = 0, weekDay = sent.day() }: Operator): Dayjs {
  const isStillToCome = weekDay > sent.day() || (weekDay === sent.day() && hour > sent.hour());
  return sent.day(weekDay).add(step === 1 && isStillToCome ? 0 : step, 'week');
}

const comingWeekDay = (now: Dayjs, { weekDay = now.day() }: Operator): Dayjs =>
  now.day(weekDay).add(weekDay < now.day() ? 1 : 0, 'week');

/** Puts a date at the chosen hour, and on to the first occasion that is to come and not too near the last sending. */
function adjustSafetyPeriod(date: Dayjs, { hour, unit, safety }: Operator, last: Dayjs, now: Dayjs): Dayjs {
  // Anew for each day: the hour may not exist on the one when the clocks go forward.
  const atHour = (day: Dayjs) => (hour === undefined ? day : day.startOf('day').hour(hour));
  let next = atHour(date);
  while (next.isBefore(now) || next.diff(last, 'minute', true) < safety) {
    next = unit === 'day' || unit === 'week' ? atHour(next.add(1, unit)) : next.add(ROUND, 'minute');
  }
  return next;
}
