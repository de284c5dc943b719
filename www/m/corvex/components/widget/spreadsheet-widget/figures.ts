import {
  isKnownFormat,
  isPercentFormat,
  unitOf,
  writeDigits,
  writeFormatted,
} from '@/corvex/helpers/sheet-numbers';
import { isYear } from '@/corvex/helpers/pivot';
import { currentLanguage } from '@/lib/i18n';
import { columnName } from './formulas';
import type { Cell, Workbook } from './workbook';

/* Between what a cell holds and what people type and read. */

/** More digits than this are a code: a number would lose the last ones. */
const MOST_DIGITS = 15;

const hasDecimalComma = (language: string) => (0.5).toLocaleString(language).includes(',');

/** What groups the digits where it stands alone before three of them. Amounts keep the notation of their country. */
function groupSigns(language: string, before: string, after: string): string {
  if (!hasDecimalComma(language)) return ',';
  if (before) return ',.';
  return /\p{Sc}/u.test(after) ? '.' : '';
}

/** The sign before the decimals, if the text has one. Only "1,234" and "1.234" can be read differently. */
function decimalSign(text: string, groups: string): string | undefined {
  const signs = text.match(/[.,]/g) ?? [];
  const last = signs.at(-1);
  if (signs.filter((sign) => sign === last).length > 1) return undefined;
  return /^[1-9]\d{0,2}[.,]\d{3}$/.test(text) && groups.includes(last!) ? undefined : last;
}

/** Accounting formats write "-  €" for zero, and "$ (1,234.50)" for a loss. "(12)" may be a note. */
const readAccounting = (text: string) =>
  text
    .replace(/^(?:\p{Sc}\s*-|-\s*\p{Sc})$/u, (nothing) => nothing.replace('-', '0'))
    .replace(/^(?=.*(?:\p{Sc}|[.,]\d\d\)$))(\p{Sc}?)\s*\((\p{Sc}?[\d.,]+)\)$/u, '-$1$2');

/** A number in any of the usual ways to write one, with the format that writes it so again. "007" is none, nor "+33612345678". */
function readFigure(text: string, language: string): Cell | undefined {
  if (/^\+\d{10,}$/.test(text)) return undefined;
  const [, minus, before = '', body = '', after = ''] =
    /^(?:([-−])|\+)?\s*(\p{Sc}\s*)?([\d.,\s']*\d)(\s*%|\s*\p{Sc})?$/u.exec(readAccounting(text)) ?? [];
  const isPercent = after.endsWith('%');
  const sign = decimalSign(body, groupSigns(language, before, after));
  const [whole = '', decimals = ''] = sign ? body.split(sign) : [body];
  const isGrouped = /^[1-9]\d{0,2}([.,\s'])\d{3}(\1\d{3})*$/.test(whole);
  if (!body || !(isGrouped || /^(0|[1-9]\d*)?$/.test(whole)) || /\D/.test(decimals)) return undefined;
  const digits = whole.replaceAll(/\D/g, '');
  if (digits.length > MOST_DIGITS || (before && after)) return undefined;
  const value = Number(`${minus ? '-' : ''}${digits || 0}.${decimals || 0}e${isPercent ? -2 : 0}`);
  // Without its last zero, "5.10" would be another price, or day.
  if (!isGrouped && !before && !after && !decimals.endsWith('0')) return { value };
  const number = `${isGrouped ? '#,##0' : '0'}${decimals && `.${'0'.repeat(decimals.length)}`}`;
  return { value, format: `${before}${number}${isPercent ? '%' : after}`.replace(/\s+/, ' ') };
}

/** A stored workbook. Amounts and percentages that it has as texts are numbers, where every language reads them alike. */
export function readWorkbook(content?: string | null): Workbook {
  const workbook = content ? (JSON.parse(content) as Workbook) : {};
  for (const cell of workbook.sheets?.[0]?.rows?.flatMap(({ cells = [] }) => cells) ?? []) {
    if (typeof cell.value !== 'string' || cell.formula || cell.format) continue;
    const [figure, other] = ['en', 'fr'].map((language) => readFigure(String(cell.value).trim(), language));
    if (unitOf(figure?.format) && figure?.value === other?.value) Object.assign(cell, figure);
  }
  return workbook;
}

/** What a typed text puts into a cell. Formulas are stored with decimal points, and commas between arguments. */
export function readInput(input: string, language = currentLanguage()): Cell {
  const text = input.trim();
  if (!text) return {};
  if (!/^=./.test(text)) return readFigure(text, language) ?? { value: text };
  // Nobody misses the brackets at the end, which other spreadsheets add, too.
  const missing = text.split('(').length - text.split(')').length;
  const formula = text.slice(1) + ')'.repeat(Math.max(0, missing));
  return {
    formula: (hasDecimalComma(language) ? formula.replaceAll(',', '.') : formula).replaceAll(';', ','),
  };
}

const hasGroups = ({ format }: Cell) => Boolean(format?.includes('#,##'));
const decimalsIn = (text = '') => /\.(\d+)/.exec(text)?.[1]?.length ?? 0;

/** A format that shows at least so many decimals, and groups the digits if it is to. */
export function widen(format: string, decimals: number, isGrouped = false): string {
  const groups = isGrouped || hasGroups({ format }) ? '#,##' : '';
  const most = Math.max(decimals, decimalsIn(format));
  return format.replace(/(#,##)?0(\.0+)?/, () => `${groups}0${most > 0 ? `.${'0'.repeat(most)}` : ''}`);
}

/** What is typed over a cell. A bare number is what stood there: an amount, or so many percent. */
export function readOver({ format }: Cell, input: string): Cell {
  const typed = readInput(input);
  const isBare = typeof typed.value === 'number' && !unitOf(typed.format);
  if (!isBare || !format || !isKnownFormat(format)) return typed;
  // "5.2" over "5.10" is no "5.20", nor "2026" a "2026.00".
  if (!unitOf(format) && !hasGroups({ format })) return { ...typed, format: typed.format };
  const { value } = isPercentFormat(format) ? readInput(`${input.trim()}%`) : typed;
  return { value, format: widen(format, decimalsIn(typed.format ?? String(typed.value)), hasGroups(typed)) };
}

/** A value with all its digits, as it would be typed. */
export function writeExactly({ value, format }: Cell = {}, language = currentLanguage()): string {
  return typeof value === 'number' ? writeDigits(value, format, language) : String(value ?? '');
}

/** What is edited of a cell. */
export function writeInput(cell: Cell = {}, language = currentLanguage()): string {
  const { formula } = cell;
  if (!formula) return writeExactly(cell, language);
  return `=${hasDecimalComma(language) ? formula.replaceAll(',', ';').replaceAll('.', ',') : formula}`;
}

/** What is read of a cell. */
export function writeCell(cell: Cell = {}, language = currentLanguage()): string {
  const { value, format } = cell;
  return typeof value === 'number' ? writeFormatted(value, format, language) : writeExactly(cell, language);
}

/** The numbers that say of which kind a column is. Zero is of any, and a formula's result of that of its neighbours. */
const tellingNumbers = (cells: readonly Cell[]) =>
  cells.filter(
    ({ value, format, formula }) =>
      typeof value === 'number' && (value === 0 ? unitOf(format) : format || !formula),
  );

const writtenUnitsOf = (cells: readonly Cell[]) =>
  new Set(tellingNumbers(cells).map(({ format }) => unitOf(format)));

/** What the numbers of a column are summed in. Beside amounts, a bare one is an amount, too; beside percentages it isn't. */
function unitsOf(cells: readonly Cell[]): Set<string> {
  const units = writtenUnitsOf(cells);
  if (!units.has('%')) units.delete('');
  return units;
}

/** Nobody writes "2,026" of a year, though it may stand among other whole numbers. */
function holdsYears(numbers: readonly Cell[]): boolean {
  const large = numbers.filter(({ value }) => Math.abs(Number(value)) >= 1000);
  const isPlain = ({ value, format }: Cell) => !format && Number.isInteger(value);
  return large.length > 0 && numbers.every(isPlain) && large.every(({ value }) => isYear(String(value)));
}

/** The format that suits all figures of a column, if they have one in common. */
function formatOf(cells: readonly Cell[]): string | undefined {
  const numbers = tellingNumbers(cells);
  const units = unitsOf(cells);
  const format = numbers.find((cell) => unitOf(cell.format))?.format;
  if (!format && holdsYears(numbers)) return '0';
  if (!format || units.size > 1 || !isKnownFormat(format)) return undefined;
  const decimals = cells.map((cell) =>
    cell.format
      ? decimalsIn(cell.format)
      : typeof cell.value !== 'number' || Number.isInteger(cell.value)
        ? 0
        : 2,
  );
  return widen(format, Math.max(...decimals), numbers.some(hasGroups));
}

/**
 * The first sheet, with its columns named as the names are written: "5.5%" and not 0.055. Of two that are called alike,
 * the page would show the last one's figures only.
 */
export function withNames({ sheets }: Workbook) {
  const [head, ...rows] = sheets?.[0]?.rows ?? [];
  const names = new Set<string>();
  const named = head?.cells?.map((cell) => {
    if (!cell.value) return cell;
    const written = writeCell(cell);
    let value = written;
    for (let number = 2; names.has(value); number++) value = `${written} (${number})`;
    names.add(value);
    return { ...cell, value };
  });
  return { rows: head ? [{ ...head, cells: named }, ...rows] : [] };
}

/** The letters of the columns that hold something, but have no name: the page can't show them. */
export function namelessOf({ sheets }: Workbook): string[] {
  const [head, ...rows] = sheets?.[0]?.rows ?? [];
  const filledIn = (cells: Cell[] = []) =>
    cells.flatMap(({ index = 0, value }) => ((value ?? '') === '' ? [] : index));
  const used = new Set(rows.flatMap(({ cells }) => filledIn(cells)));
  for (const index of filledIn(head?.cells)) used.delete(index);
  return [...used].toSorted((one, other) => one - other).map(columnName);
}

/** What can be told of the columns, by their names. They have a cell for each row. */
function tellColumns<T>(workbook: Workbook, tell: (cells: Cell[]) => T | undefined): ReadonlyMap<string, T> {
  const [head, ...rows] = withNames(workbook).rows;
  return new Map(
    (head?.cells ?? []).flatMap(({ index, value }) => {
      const told = tell(rows.map(({ cells }) => cells?.find((cell) => cell.index === index) ?? {}));
      return value && told ? [[String(value), told]] : [];
    }),
  );
}

export const formatsOf = (workbook: Workbook) => tellColumns(workbook, formatOf);

/** The columns whose numbers aren't all written in the same unit: each is written in its own way. */
export const mixedOf = (workbook: Workbook) =>
  tellColumns(workbook, (cells) => (writtenUnitsOf(cells).size > 1 ? cells : undefined));

/** Of several units, there is no sum. Without any, the format is an empty one: 48 people are no euros, though others are. */
export const kindOf = (cells: readonly Cell[]) => ({
  units: [...unitsOf(cells)],
  format: formatOf(cells) ?? '',
});

/** A bare number, by the columns that hold percentages otherwise. */
export const lackingPercentOf = (workbook: Workbook) =>
  tellColumns(workbook, (cells) => {
    const units = unitsOf(cells);
    if (units.size !== 2 || !units.has('%') || !units.has('')) return undefined;
    const numbers = tellingNumbers(cells);
    const bare = numbers.filter(({ format }) => !unitOf(format));
    // Several aren't forgotten, nor is one beside a single percentage: these are key figures.
    return bare.length === 1 && numbers.length > 2 ? bare[0] : undefined;
  });

const CURRENCY = String.raw`(?:\p{Sc}|EUR|USD|GBP|CHF)`;
const DIGITS = String.raw`\d[\d.,\s']*\p{L}{0,8}\s*`;
const AMOUNT = new RegExp(`^[-−+]?(?:${DIGITS}(?:${CURRENCY}|euros?)|${CURRENCY}\\s*${DIGITS})$`, 'iu');

/** "3 k€", "$1.2M" and "1 500 EUR" are amounts for their readers, and texts for every sum. */
export const isAmountAsText = ({ value }: Cell): boolean => typeof value === 'string' && AMOUNT.test(value);

/** A company may begin with the word. */
const SUM_NAME = /\btota\p{L}{1,3}(?!\p{L})|^(?:ensemble|somme?|summe)\b/iu;
/** How far a typed sum may be from the right one. */
const ROUNDING = 0.01;

/** The rows below the first one that sum up others, by their numbers from 0: their formulas or their names say so. */
export function summariesOf({ sheets }: Workbook): number[] {
  const own: Cell[][] = [];
  /** How many of them stand above the last sum. */
  let summed = 0;
  return (sheets?.[0]?.rows ?? []).slice(1).flatMap(({ cells = [] }, row) => {
    const isSumOfArea = ({ index = 0, formula = '' }: Cell) => {
      const name = String.raw`(?<![A-Z])${columnName(index)}\d+`;
      return new RegExp(`${name}:${name}`, 'i').test(formula.replaceAll('$', ''));
    };
    /** Of all rows, of those since the last sum, or of those that say the same elsewhere: a total may be that of a year. */
    const isSum = ({ index, value }: Cell, fewest: number) => {
      const isShared = (other: Cell) =>
        other.value &&
        other.index !== index &&
        cells.some((cell) => cell.index === other.index && cell.value === other.value);
      return [own, own.slice(summed), own.filter((one) => one.some(isShared))].some((rows) => {
        const parts = rows.flat().filter((cell) => cell.index === index && typeof cell.value === 'number');
        const sum = parts.reduce((total, part) => total + Number(part.value), 0);
        return parts.length >= fewest && sum !== 0 && Math.abs(Number(value) / sum - 1) < ROUNDING;
      });
    };
    const numbers = cells.filter(({ value }) => typeof value === 'number');
    const name = cells.find(({ value }) => typeof value === 'string' && SUM_NAME.test(value.trim()));
    // Before its name stands a rank or a year.
    const figures = numbers.filter(
      ({ index = 0, value }) => value !== 0 && index > (name?.index ?? Infinity),
    );
    // Two rows may be of one year: the total of a single one has all its figures.
    const isTotal =
      figures.some((figure) => isSum(figure, 2)) ||
      (figures.length > 0 && figures.every((figure) => isSum(figure, 1)));
    if (numbers.some(isSumOfArea) || isTotal) {
      summed = own.length;
      return [row];
    }
    own.push(cells);
    return [];
  });
}
