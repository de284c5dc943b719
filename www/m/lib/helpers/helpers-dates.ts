import type { ManipulateType } from 'dayjs';
import { dayjs, type Dayjs } from '@/lib/dates';
import { t } from '@/lib/i18n';

export type DateInput = Dayjs | Date | string | number | null | undefined;

/** What a pattern makes of a date: "x" and "X" give milliseconds and seconds as numbers, all others a text. */
export type Formatted<F extends string> = string extends F
  ? string | number
  : F extends 'x' | 'X'
    ? number
    : string;

/** The moment read from a text, milliseconds or a date; nothing given is the current moment. */
export function newDate(value?: DateInput, outFormat?: undefined, inFormat?: string): Dayjs;
export function newDate<F extends string>(value: DateInput, outFormat: F, inFormat?: string): Formatted<F>;
export function newDate(value?: DateInput, outFormat?: string, inFormat?: string): Dayjs | string | number {
  return written(dayjs(value, inFormat), outFormat);
}

/** @public */
export function newParsedDate(value: DateInput, inFormat?: string): Dayjs {
  return dayjs(value, inFormat);
}

/** The moment of a Unix timestamp, in seconds. */
export function newDateFromUnixTimestamp(timestamp: number): Dayjs {
  return dayjs.unix(timestamp);
}

export function formatUnixTimestamp(timestamp: number): string;
export function formatUnixTimestamp<F extends string>(timestamp: number, pattern: F): Formatted<F>;
export function formatUnixTimestamp(timestamp: number, pattern?: string): string | number {
  return format(newDateFromUnixTimestamp(timestamp), pattern!);
}

/** A date by a pattern; without one, the ISO text of the local time, which `newDate` reads back. */
export function format(date: Dayjs): string;
export function format<F extends string>(date: Dayjs, pattern: F): Formatted<F>;
export function format(date: Dayjs, pattern?: string): string | number {
  if (pattern === 'x') return date.valueOf();
  if (pattern === 'X') return date.unix();
  return date.format(pattern);
}

function written(date: Dayjs, pattern: string | undefined): Dayjs | string | number {
  return pattern ? format(date, pattern) : date;
}

export function today(): Dayjs;
export function today<F extends string>(pattern: F): Formatted<F>;
export function today(pattern?: string): Dayjs | string | number {
  return written(dayjs(), pattern);
}

/** The current moment minus a number of units. */
export function fromToday(count: number, unit: ManipulateType): Dayjs;
export function fromToday<F extends string>(count: number, unit: ManipulateType, pattern: F): Formatted<F>;
export function fromToday(count: number, unit: ManipulateType, pattern?: string): Dayjs | string | number {
  return written(dayjs().subtract(count, unit), pattern);
}

/** The current moment in whole seconds. @public */
export function unixTimestamp(): number {
  return Math.floor(Date.now() / 1000);
}

/** Whether milliseconds are a date: zero and its neighbourhood stand for none. */
export function isTimestampValid(timestamp: number): boolean {
  return new Date(timestamp).getFullYear() > 1970;
}

/** The integer at the start of a text, if there is one. */
export function normalizeInteger(value: unknown): number | undefined {
  const integer = Number.parseInt(String(value), 10);
  return Number.isNaN(integer) ? undefined : integer;
}

/** The milliseconds of a timestamp that may be in seconds or in milliseconds, if it is a date at all. */
export function normalizeTimestamp(value: unknown): number | undefined {
  const integer = normalizeInteger(value);
  if (integer === undefined) return undefined;
  const inSeconds = integer < 1_000_000_000 || !isTimestampValid(integer);
  const timestamp = inSeconds ? integer * 1000 : integer;
  return isTimestampValid(timestamp) ? timestamp : undefined;
}

const PRESETS: Record<string, [count: number, unit: ManipulateType]> = {
  oneDay: [1, 'day'],
  oneMonth: [1, 'month'],
  twoMonth: [2, 'month'],
  sixMonth: [6, 'month'],
  oneYear: [1, 'year'],
  twoYear: [2, 'year'],
};

/** The period of time that a search covers. */
export interface ArchiveConf {
  /** "oneDay", "oneMonth", "twoMonth", "sixMonth", "oneYear", "twoYear", "custom", "advanced" or "all". */
  sliderValue: string;
  /** A number of days, of an advanced period. */
  dateSince?: number | string | null;
  /** The bounds of an advanced period, in seconds or milliseconds. */
  dateFrom?: number | string | null;
  dateTo?: number | string | null;
  /** The number of days of the period "custom". */
  custom?: number | string | null;
}

type ArchiveValue = number | string | null | undefined;
type Moment = Dayjs | string | number;
export interface DateRange {
  from: Moment | null;
  to: Moment | null;
}

/** The start of a period; -2 for "advanced" and -1 for "all", which have none of their own. */
export function getDateFromToday(value: string, custom?: ArchiveValue, pattern?: string): Moment | undefined {
  if (value === 'advanced') return -2;
  if (value === 'all') return -1;
  const [count, unit] = value === 'custom' ? [Number(custom), 'day' as const] : (PRESETS[value] ?? []);
  return count === undefined ? undefined : written(dayjs().subtract(count, unit), pattern);
}

/** When a period starts: one date, the range of an advanced period, or false for no bounds. */
export function calculateArchiveConfDate(
  value: string,
  since?: ArchiveValue,
  from?: ArchiveValue,
  to?: ArchiveValue,
  custom?: ArchiveValue,
  pattern?: string,
): Moment | DateRange | false | undefined {
  if (value === 'all') return false;
  if (value !== 'advanced') return getDateFromToday(value, custom, pattern);
  const days = normalizeInteger(since) ?? 0;
  return days >= 1
    ? written(fromToday(days, 'day'), pattern)
    : calculateDateRangeFromArchiveConfAdvanced(since, from, to, pattern);
}

export function calculateDateRangeFromArchiveConfAdvanced(
  since?: ArchiveValue,
  from?: ArchiveValue,
  to?: ArchiveValue,
  pattern?: string,
): DateRange | false {
  const days = normalizeInteger(since) ?? 0;
  if (days >= 1) return { from: written(fromToday(days, 'day'), pattern), to: written(today(), pattern) };
  const [start, end] = [normalizeTimestamp(from), normalizeTimestamp(to)];
  if (!start && !end) return false;
  return {
    from: start ? written(dayjs(start), pattern) : null,
    to: end ? written(dayjs(end), pattern) : null,
  };
}

function daysLabel(since: ArchiveValue): string {
  return t('main:archive.custom', { since, count: Number(since) });
}

/** The label of a period. */
export function archiveConfPrettyDisplay(
  value: string,
  since?: ArchiveValue,
  from?: ArchiveValue,
  to?: ArchiveValue,
  custom?: ArchiveValue,
): string {
  if (value === 'all' || value in PRESETS) return t(`main:archive.${value}`);
  if (value === 'custom') return daysLabel(custom);
  if (value !== 'advanced') return '';
  if ((normalizeInteger(since) ?? 0) >= 1) return daysLabel(since);
  const range = calculateDateRangeFromArchiveConfAdvanced(since, from, to, 'DD/MM/YYYY');
  if (!range) return '';
  if (!range.to) return t('main:archive.advanced-from', { from: range.from });
  return range.from
    ? t('main:archive.advanced', { ...range })
    : t('main:archive.advanced-to', { to: range.to });
}
