import { plainDecimal } from '@/lib/numbers';

const DECIMAL = /^[+-]?(\d+\.?\d*|\.\d+)$/;

/** A number with a point or a comma. What is more than that is no number. */
const readDecimal = (text: string) =>
  DECIMAL.test(plainDecimal(text)) ? Number(plainDecimal(text)) : Number.NaN;

export const checkCoordinate = (value: string, isLongitude?: boolean) =>
  Math.abs(readDecimal(String(value))) <= (isLongitude ? 180 : 90);

/** It may be left out. */
export const isCoefficient = (text: string) =>
  !text.trim() || (readDecimal(text) >= 0 && readDecimal(text) <= 1);

/** The server takes no quotes, commas and backslashes. An apostrophe inside a name stays, in its typographic form. */
export const cleanPlaceName = (name: string) =>
  name
    .replace(/(?<=\p{L})'(?=\p{L})/gu, '’')
    .replace(/['",\\]/g, '')
    .replace(/\s+/g, ' ')
    .trim();
