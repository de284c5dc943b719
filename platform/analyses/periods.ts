/* The values of a date criterion. An id names its unit and its first day, in universal time: "week-2026-03-02". */
import { localeOf } from '../core/dates';
import { words, type Language } from '../core/words';
import type { Seconds } from '../data/types';

export const UNITS = {
  day: words('day', 'jour'),
  week: words('week', 'semaine'),
  month: words('month', 'mois'),
  year: words('year', 'année'),
};

export type Unit = keyof typeof UNITS;

/**
 * Anything else, a missing text included, means months.
 */
export const asUnit = (text?: string): Unit =>
  text === 'day' || text === 'week' || text === 'year' ? text : 'month';

/**
 * An id that begins with no unit, such as that of a source, gives "month".
 */
export const unitOf = (id: string) => asUnit(id.split('-')[0]);

/**
 * The last ten characters are the date, read as midnight in universal time: "day-1970-01-02" gives
 * 86400.
 */
export const startOf = (id: string): Seconds => Date.parse(id.slice(-10)) / 1000;

export function periodOf(time: Seconds, unit: Unit): string {
  const date = new Date(time * 1000);
  // Goes back to Monday. Thursday is day 4, and (4 + 6) % 7 is 3 days back; Sunday is day 0 and
  // goes back 6.
  if (unit === 'week') date.setUTCDate(date.getUTCDate() - ((date.getUTCDay() + 6) % 7));
  if (unit === 'month') date.setUTCDate(1);
  if (unit === 'year') date.setUTCMonth(0, 1);
  return `${unit}-${date.toISOString().slice(0, 10)}`;
}

/** All from the first to the last, so that a chart shows the quiet ones too. */
export function periodsBetween(first: string, last: string): string[] {
  const periods = new Set<string>();
  // Goes day by day, as months and years differ in length; the set keeps each period once, in
  // order.
  for (let time = startOf(first); time <= startOf(last); time += 86_400)
    periods.add(periodOf(time, unitOf(first)));
  return [...periods];
}

const FORMS: Record<Unit, Intl.DateTimeFormatOptions> = {
  day: { dateStyle: 'medium' },
  week: { dateStyle: 'medium' },
  month: { month: 'short', year: 'numeric' },
  year: { year: 'numeric' },
};

const formats = new Map<string, Intl.DateTimeFormat>();

export function periodName(id: string, language: Language): string {
  const key = unitOf(id) + language;
  if (!formats.has(key)) {
    // Without the time zone, a server west of Greenwich would name the day before.
    const form = { ...FORMS[unitOf(id)], timeZone: 'UTC' };
    formats.set(key, new Intl.DateTimeFormat(localeOf(language), form));
  }
  return formats.get(key)!.format(startOf(id) * 1000);
}
