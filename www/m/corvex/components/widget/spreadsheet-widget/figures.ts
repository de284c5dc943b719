import { currentLanguage } from '@/lib/i18n';
import type { Cell } from './workbook';

/* Between what a cell holds and what people type and read. */

/** More digits than this are a code: a number would lose the last ones. */
const MOST_DIGITS = 15;

const hasDecimalComma = (language: string) => (0.5).toLocaleString(language).includes(',');

/** The sign before the decimals, if the text has one. Only "1,234" is read differently from language to language. */
function decimalSign(text: string, language: string): string | undefined {
  const signs = text.match(/[.,]/g) ?? [];
  const last = signs.at(-1);
  if (signs.filter((sign) => sign === last).length > 1) return undefined;
  return /^[1-9]\d{0,2},\d{3}$/.test(text) && !hasDecimalComma(language) ? undefined : last;
}

/** A number in any of the usual ways to write one, with the format that writes it so again. "007" is none. */
function readFigure(text: string, language: string): Cell | undefined {
  const [, minus, body = '', percent] = /^(?:([-−])|\+)?([\d.,\s']*\d)\s?(%)?$/.exec(text) ?? [];
  const sign = decimalSign(body, language);
  const [whole = '', decimals = ''] = sign ? body.split(sign) : [body];
  const isGrouped = /^[1-9]\d{0,2}([.,\s'])\d{3}(\1\d{3})*$/.test(whole);
  if (!body || !(isGrouped || /^(0|[1-9]\d*)?$/.test(whole)) || /\D/.test(decimals)) return undefined;
  const digits = whole.replaceAll(/\D/g, '');
  if (digits.length > MOST_DIGITS) return undefined;
  const value = Number(`${minus ? '-' : ''}${digits || 0}.${decimals || 0}e${percent ? -2 : 0}`);
  if (!isGrouped && !percent) return { value };
  return {
    value,
    format: `${isGrouped ? '#,##0' : '0'}${decimals && `.${'0'.repeat(decimals.length)}`}${percent ?? ''}`,
  };
}

/** What a typed text puts into a cell. Formulas are stored with decimal points, and commas between arguments. */
export function readInput(input: string, language = currentLanguage()): Cell {
  const text = input.trim();
  if (!text) return {};
  if (!/^=./.test(text)) return readFigure(text, language) ?? { value: text };
  const formula = text.slice(1);
  return {
    formula: (hasDecimalComma(language) ? formula.replaceAll(',', '.') : formula).replaceAll(';', ','),
  };
}

/** A value with all its digits, as it would be typed. */
export function writeExactly({ value }: Cell = {}, language = currentLanguage()): string {
  return typeof value === 'number'
    ? value.toLocaleString(language, { useGrouping: false, maximumSignificantDigits: 17 })
    : String(value ?? '');
}

/** What is edited of a cell. */
export function writeInput(cell: Cell = {}, language = currentLanguage()): string {
  const { formula } = cell;
  if (!formula) return writeExactly(cell, language);
  return `=${hasDecimalComma(language) ? formula.replaceAll(',', ';').replaceAll('.', ',') : formula}`;
}

/** What is read of a cell. */
export function writeCell(cell: Cell = {}, language = currentLanguage()): string {
  const [known, groups, decimals = '', percent] =
    /^(#,##)?0(?:\.(0{1,20}))?(%)?$/.exec(cell.format ?? '') ?? [];
  if (typeof cell.value !== 'number' || !known) return writeExactly(cell, language);
  return cell.value.toLocaleString(language, {
    style: percent ? 'percent' : 'decimal',
    useGrouping: Boolean(groups),
    minimumFractionDigits: decimals.length,
    maximumFractionDigits: decimals.length,
  });
}
