/*
 * Turns raw cell values into what a data table shows: plain text for sizes, times, dates and
 * amounts, markup for names and check boxes. The functions hold no state and don't call each
 * other; labels and number style are looked up at each call, in the user's language. Missing or
 * unreadable values have their own answers, which differ by kind: "0" for sizes, the "no data"
 * label for times and dates.
 */
import { htmlLabel, localization, T } from '@classic/shell/labels';
import { formatDate as formatDay } from '@classic/shell/tools';
import { html, type Html } from '@/lib/html';
import { formatAmount, formatNumber } from '@/lib/numbers';
import { textForm, type Row } from './columns';

interface Valued {
  value?: unknown;
}

const UNITS = ['k', 'M', 'G', 'T'];

/**
 * Zero counts as a value, so it is shown with its unit; null, undefined, NaN and empty text are
 * missing.
 */
const isMissing = (value: unknown) => !value && value !== 0;

export const formatName = ({ value, data }: Valued & { data: Row }): Html =>
  data.deleted
    ? html`<span class="menu_source_name_inactive"
        >${htmlLabel('coll_monitoring_name_deleted')}${textForm(value)}</span
      >`
    : html`<button type="button" class="menu_source_name">${textForm(value)}</button>`;

/** Of bytes. */
export function formatMemory({ value }: Valued): string {
  if (isMissing(value)) return '0';
  const bytes = Number(value);
  // Counts the steps of 1024 that fit: 1536 reaches the first unit but not the second, so the
  // power is 1 and the size 1.5. Below 1024 nothing is found, and -1 + 1 gives 0, for plain bytes.
  const power = UNITS.findLastIndex((_unit, index) => 1024 ** (index + 1) <= bytes) + 1;
  if (power === 0) return `${textForm(value)} ${T('byte_label')}`;
  const size = bytes / 1024 ** power;
  return `${formatNumber(size, localization.lang, size > 10 ? 0 : 1)} ${UNITS[power - 1]}${T('byte_symbol')}`;
}

/** Of milliseconds. */
export function formatTime({ value }: Valued): string {
  const seconds = Number.parseInt(textForm(value), 10) / 1000;
  if (Number.isNaN(seconds)) return T('no_data');
  // A part appears once the whole time reaches its unit, so zeros in between stay: 3,600,000 ms
  // gives 1 hour, 0 minutes, 0 seconds. 90,061,000 ms gives 1 of each, since 25 hours % 24 is 1.
  const parts = [
    seconds >= 86_400 && `${Math.floor(seconds / 86_400)}${T('day_symbol')}`,
    seconds >= 3600 && `${Math.floor(seconds / 3600) % 24}${T('hour_symbol')}`,
    seconds >= 60 && `${Math.floor(seconds / 60) % 60}${T('minute_symbol')}`,
    `${seconds < 10 ? formatNumber(seconds, localization.lang, 3) : Math.floor(seconds) % 60}${T('sec_symbol')}`,
  ];
  return parts.filter(Boolean).join(' ');
}

/** Of milliseconds since 1970 or a date's text, in a cell or not. */
export function formatDate(given: Valued | Date | string | number | null, onlyDate = false): string {
  // A cell is unwrapped to its value; a Date is an object too, but is taken as it is.
  const value = given && typeof given === 'object' && !(given instanceof Date) ? given.value : given;
  const date = new Date(typeof value === 'number' ? value : textForm(value));
  if (Number.isNaN(date.getTime())) return T('no_data');
  // The day's formatter counts in seconds, the date in milliseconds.
  const day = formatDay(date.getTime() / 1000, true);
  return onlyDate ? day : `${day} (${date.toTimeString().slice(0, 8)})`;
}

/** Of the units in which the platform counts its work. */
export const formatDPU = ({ value }: Valued): string => formatAmount(Number(value) || 0, localization.lang);

export const formatCheck = ({ value }: Valued): Html =>
  html`<input
    type="checkbox"
    class="check_row"
    aria-label="${T('table_check_row')}"
    ${Boolean(value) && html`checked`}
  />`;
