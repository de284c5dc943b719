import { wordsIn } from '@/lib/languages';

/* How numbers and names are written. */

/** What a format takes: texts that read as numbers count as such, other values come back as they are. */
export type FormatValue = number | string | null | undefined;

export interface PercentageFormat {
  value?: FormatValue;
  /** Left out when only zeros would follow the point. */
  nbDecimals?: number;
}

export interface NumberFormat extends PercentageFormat {
  /** Stands between groups of three digits. */
  separator?: string;
  /** Writes thousands as K and millions as M. */
  shortVersion?: boolean;
}

export interface CategoryFormat<T> {
  value: T;
  length: number;
}

const SHORT_UNITS = [
  { size: 1_000_000, letter: 'M' },
  { size: 1000, letter: 'K' },
];

function readNumber(value: FormatValue): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof number === 'number' && !Number.isNaN(number) ? number : undefined;
}

function round(value: number, decimals = 0): string {
  const text = value.toFixed(decimals);
  return Number.isInteger(Number(text)) ? value.toFixed(0) : text;
}

function groupDigits(number: string, separator: string): string {
  const [whole, ...decimals] = number.split('.');
  return [whole!.replace(/\B(?=(\d{3})+$)/g, () => separator), ...decimals].join('.');
}

export function formatStandardNumber(options: NumberFormat): FormatValue {
  const { value, separator = ' ', shortVersion, nbDecimals } = options;
  const number = readNumber(value);
  if (number === undefined) return value;
  if (number === 0) return '0 ';
  if (number < 0) return `-${formatStandardNumber({ ...options, value: -number })}`;
  const unit = shortVersion && SHORT_UNITS.find(({ size }) => number >= size);
  if (unit) return `${groupDigits(round(number / unit.size, nbDecimals), separator)} ${unit.letter}`;
  return number > 999 ? `${groupDigits(String(number), separator)} ` : number;
}

export function formatPercentage({ value, nbDecimals }: PercentageFormat): FormatValue {
  const number = readNumber(value);
  return number === undefined ? value : `${round(number, nbDecimals)}%`;
}

export function formatCurrency(value: FormatValue, separator?: string, shortVersion?: boolean): FormatValue {
  if (readNumber(value) === undefined) return value;
  // Without a decimal, neighbouring steps of an axis would read the same.
  return `${formatStandardNumber({ value, separator, shortVersion, nbDecimals: 1 })}$`;
}

export function pad(number: number): string {
  return String(number).padStart(2, '0');
}

export function toHHMMSS(duration: number): string {
  const seconds = Math.floor(duration);
  return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60].map(pad).join(':');
}

export function formatCategoryName<T>({ value, length }: CategoryFormat<T>): T | string {
  return typeof value === 'string' && value.length >= length ? `${value.slice(0, length)}...` : value;
}

const FOLDED_LETTERS: [RegExp, string][] = [
  [/[àâä]/gi, 'a'],
  [/[éèêë]/gi, 'e'],
  [/[îï]/gi, 'i'],
  [/[ôö]/gi, 'o'],
  [/[ŷÿ]/gi, 'y'],
  [/ù/gi, 'u'],
  [/ç/gi, 'c'],
  [/ñ/gi, 'n'],
  [/\s/g, '_'],
];

/** A name for a downloaded file, without letters and blanks that some systems refuse. */
export function formatFileName(fileName: string, extension: string): string {
  const name = FOLDED_LETTERS.reduce((text, [letters, plain]) => text.replace(letters, plain), fileName);
  return `${name}.${extension}`;
}

export function capitalize(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}

// Classic pages and the charts' format texts call these by name, on any number or text.

declare global {
  interface Window {
    pad: typeof pad;
  }
  interface Number {
    formatStandardNumber(options: NumberFormat): FormatValue;
    formatPercentage(options: PercentageFormat): FormatValue;
    formatCurrency(value: FormatValue, separator?: string, shortVersion?: boolean): FormatValue;
    toHHMMSS(): string;
  }
  interface String {
    formatCategoryName<T>(options: CategoryFormat<T>): T | string;
    formatFileName(fileName: string, extension: string): string;
    capitalize(): string;
  }
}

Object.assign(window, { pad });

Object.assign(Number.prototype, {
  formatStandardNumber,
  formatPercentage(this: number, { value, nbDecimals }: PercentageFormat) {
    return formatPercentage({ value: value || Number(this), nbDecimals });
  },
  formatCurrency,
  toHHMMSS(this: number) {
    return toHHMMSS(Number(this));
  },
});

Object.assign(String.prototype, {
  formatCategoryName,
  formatFileName,
  capitalize(this: string) {
    return capitalize(String(this));
  },
});

/** What stands between a label and its value. */
export const colon = () => wordsIn(document.documentElement.lang).colon;
