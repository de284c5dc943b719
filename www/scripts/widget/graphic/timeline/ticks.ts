/* The two axes above a timeline, which depend on how many days are shown. */
import { TF } from '@classic/shell/labels';
import { settings } from '@classic/shell/settings';

export const DAY = 86_400_000;

export interface Ticks {
  times: Date[];
  write(time: Date): string;
}

/**
 * Counts in calendar days, so a day of 23 or 25 hours when the clocks change is still one day.
 */
export const startOfDay = (time: Date, daysLater = 0) =>
  new Date(time.getFullYear(), time.getMonth(), time.getDate() + daysLater);

const part = (time: Date, options: Intl.DateTimeFormatOptions) => time.toLocaleString(settings.lang, options);
const twoDigits = (value: number) => String(value).padStart(2, '0');

/** The days before the year's first Monday are week 0. */
function weekOf(time: Date): number {
  // Rounding removes the odd hour that a clock change leaves in the difference.
  const dayOfYear = Math.round(
    (startOfDay(time).getTime() - new Date(time.getFullYear(), 0).getTime()) / DAY,
  );
  // The inner remainder counts weekdays from Monday as 0. If the year starts on a Wednesday,
  // Sunday the 5th gives (4 + 7 - 6) / 7, so week 0, and Monday the 6th gives 12 / 7, so week 1.
  return Math.floor((dayOfYear + 7 - ((time.getDay() + 6) % 7)) / 7);
}

const asDay = (time: Date) => `${part(time, { weekday: 'short' })} ${twoDigits(time.getDate())}`;
const asWeek = (time: Date) => TF('graphic_week', part(time, { month: 'short' }), twoDigits(weekOf(time)));
const asHour = (time: Date) => part(time, { hour: '2-digit' });
const asDate = (time: Date) => part(time, { month: 'short', day: 'numeric' });

/**
 * Up to 2 days it shows every fourth hour, with the days on the second axis. Beyond that it shows
 * days, and over 17 days only Mondays, with weeks on the second axis.
 */
export function ticksOf([from, to]: [Date, Date]): { date: Ticks; month: Ticks } {
  const span = to.getTime() - from.getTime();
  // Both ends count: a span of 3 days gives 4 midnights.
  const days = Array.from({ length: Math.round(span / DAY) + 1 }, (_, index) => startOfDay(from, index));
  const mondays = days.filter((day) => day.getDay() === 1);
  if (span > 2 * DAY)
    return {
      date: { times: span > 17 * DAY ? mondays : days, write: asDay },
      month: { times: mondays, write: asWeek },
    };
  const hours = days.flatMap((day) =>
    [0, 4, 8, 12, 16, 20].map((hour) => new Date(new Date(day).setHours(hour))),
  );
  return {
    date: { times: hours.filter((time) => time <= to), write: asHour },
    month: { times: days, write: asDate },
  };
}
