import type { Cell } from './workbook';

/* Arithmetic over cells. A formula is read sign by sign: nothing of it is ever run as a script. */

export type Axis = 'row' | 'column';
export type Place = Record<Axis, number>;

/** Its message stands in the cell. */
export class FormulaError extends Error {}

/** For what this reader doesn't know, as another spreadsheet's functions. */
export const UNKNOWN = '#NAME?';

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
const average = (values: number[]) => sum(values) / values.length;
const round = ([value = 0, digits = 0]: number[]) =>
  (Math.sign(value) * Math.round(tidy(Math.abs(value) * 10 ** digits))) / 10 ** digits;
const count = ({ length }: number[]) => length;
/** Without the noise of binary fractions. */
const tidy = (value: number) => Number(value.toPrecision(15));

const FUNCTIONS = new Map<string, (values: number[]) => number>([
  ['SUM', sum],
  ['SOMME', sum],
  ['AVERAGE', average],
  ['MOYENNE', average],
  ['ROUND', round],
  ['ARRONDI', round],
  ['COUNT', count],
  ['NB', count],
  ['MIN', (values) => (values.length > 0 ? Math.min(...values) : 0)],
  ['MAX', (values) => (values.length > 0 ? Math.max(...values) : 0)],
]);

const CELL = String.raw`\$?[A-Z]{1,2}\$?[1-9]\d{0,3}`;
const AREA = String.raw`${CELL}(?::${CELL})?(?![\w(])`;
/** Those to other sheets stay as they are. */
const REFERENCES = new RegExp(String.raw`(?<![\w!:$])${AREA}`, 'gi');
const WHOLE_AREA = new RegExp(`^${AREA}$`);
const TOKENS = new RegExp(String.raw`${AREA}|#REF!|[A-Z]+|\d*\.?\d+|\S`, 'g');

/** "A" to "Z", then "AA". */
export const columnName = (index: number): string =>
  (index >= 26 ? columnName(Math.floor(index / 26) - 1) : '') + String.fromCodePoint(65 + (index % 26));

export const cellName = ({ row, column }: Place) => `${columnName(column)}${row + 1}`;

/** "B2", or "B2:C5" for all between two corners. */
export function areaName(one: Place, other: Place): string {
  const corner = (choose: typeof Math.min) =>
    cellName({ row: choose(one.row, other.row), column: choose(one.column, other.column) });
  return [...new Set([corner(Math.min), corner(Math.max)])].join(':');
}

function placeOf(name: string): Place {
  const letters = name.match(/[A-Z]/g)!;
  const column = letters.reduce((index, letter) => index * 26 + letter.codePointAt(0)! - 64, 0) - 1;
  return { column, row: Number(name.replace(/^\D+/, '')) - 1 };
}

/** The first and the last place of an area, on each axis. */
type Range = Record<Axis, [first: number, last: number]>;

function rangeOf(area: string): Range {
  const [from, to = from] = area.split(':').map(placeOf);
  const between = (axis: Axis): Range[Axis] => [
    Math.min(from![axis], to![axis]),
    Math.max(from![axis], to![axis]),
  ];
  return { row: between('row'), column: between('column') };
}

export function placesIn(area: string): Place[] {
  const { row: rows, column: columns } = rangeOf(area);
  const all = ([first, last]: Range[Axis]) =>
    Array.from({ length: last - first + 1 }, (_, step) => first + step);
  return all(rows).flatMap((row) => all(columns).map((column) => ({ row, column })));
}

const areasOf = (formula: string): string[] => formula.toUpperCase().match(REFERENCES) ?? [];

export const placesOfFormula = (formula: string): Place[] => areasOf(formula).flatMap(placesIn);

/** Answers whether one of the formulas uses a cell. Running totals name thousands of them: they aren't listed for that. */
export function usedBy(formulas: readonly string[]): (place: Place) => boolean {
  const ranges = formulas.flatMap(areasOf).map(rangeOf);
  const isWithin = (place: number, [first, last]: Range[Axis]) => place >= first && place <= last;
  return (place) =>
    ranges.some(({ row, column }) => isWithin(place.row, row) && isWithin(place.column, column));
}

export function evaluate(formula: string, valueAt: (place: Place) => Cell['value']): number {
  const tokens: string[] = formula.toUpperCase().match(TOKENS) ?? [];
  const take = (...signs: string[]) => (signs.includes(tokens[0] ?? '') ? tokens.shift() : undefined);
  const isArea = (token = '') => WHOLE_AREA.test(token);
  const fail = (message: string): never => {
    throw new FormulaError(message);
  };

  function terms(): number {
    let value = factors();
    for (let sign; (sign = take('+', '-'));) value += sign === '+' ? factors() : -factors();
    return value;
  }
  function factors(): number {
    let value = power();
    for (let sign; (sign = take('*', '/'));) value = sign === '*' ? value * power() : value / power();
    return value;
  }
  function power(): number {
    let value = signed();
    while (take('^')) value **= signed();
    return value;
  }
  function signed(): number {
    const sign = take('+', '-');
    if (sign) return sign === '-' ? -signed() : signed();
    const value = operand();
    return take('%') ? value / 100 : value;
  }
  function operand(): number {
    const token = tokens.shift() ?? '';
    if (token === '#REF!') return fail(token);
    if (/^\.?\d/.test(token)) return Number(token);
    if (token === '(') return closed(terms());
    if (isArea(token) && !token.includes(':')) {
      const value = valueAt(placeOf(token)) || 0;
      return typeof value === 'number' ? value : fail('#VALUE!');
    }
    const run = FUNCTIONS.get(token);
    if (!run || !take('(')) return fail(UNKNOWN);
    const values: number[][] = [];
    do values.push(argument());
    while (take(','));
    return closed(run(values.flat()));
  }
  /** Of the cells that a function is given, only those with numbers count. */
  function argument(): number[] {
    if (!isArea(tokens[0]) || ![',', ')'].includes(tokens[1] ?? '')) return [terms()];
    return placesIn(tokens.shift()!)
      .map(valueAt)
      .filter((value) => typeof value === 'number');
  }
  const closed = (value: number) => (take(')') ? value : fail(UNKNOWN));

  const result = terms();
  if (tokens.length > 0) fail(UNKNOWN);
  return Number.isFinite(result) ? tidy(result) : fail('#DIV/0!');
}

/**
 * The formula of a cell that is copied to one `by` further on. Its references go with it, but for those that "$" holds.
 * Of a cell that was cut, only those to what was cut with it do.
 */
export function follow(formula: string, by: Place, wasCut?: (place: Place) => boolean): string {
  const moveOne = (_name: string, holdsColumn: string, column: string, holdsRow: string, row: string) => {
    const place = placeOf(column + row);
    if (wasCut || !holdsColumn) place.column += by.column;
    if (wasCut || !holdsRow) place.row += by.row;
    if (place.column < 0 || place.row < 0) return '#REF!';
    return `${holdsColumn}${columnName(place.column)}${holdsRow}${place.row + 1}`;
  };
  return formula.replaceAll(REFERENCES, (area) => {
    const names = area.toUpperCase();
    if (wasCut && !placesIn(names).every(wasCut)) return area;
    const moved = names.replaceAll(/(\$?)([A-Z]+)(\$?)(\d+)/g, moveOne);
    return moved.includes('#REF!') ? '#REF!' : moved;
  });
}

/**
 * The formula for the same cells, once `change` rows or columns are inserted at `at`, or deleted from there on. What is
 * inserted between a formula and the cells that it sums up is one of them, if the formula `follows` it.
 */
export function shift(
  formula: string,
  axis: Axis,
  at: number,
  change: number,
  follows = () => false,
): string {
  return formula.replaceAll(REFERENCES, (area) => {
    const names = area.toUpperCase().split(':');
    const places = names.map(placeOf);
    const [first, last] = [places[0]![axis], places.at(-1)![axis]];
    const isSummedUp = first < last && last === at - 1 && follows();
    const moved = [
      first < at ? first : Math.max(at, first + change),
      last < at && !isSummedUp ? last : Math.max(at - 1, last + change),
    ];
    if (first <= last && moved[0]! > moved[1]!) return '#REF!';
    const rename = (name: string, end: number) =>
      axis === 'row'
        ? name.replace(/\d+/, String(moved[end]! + 1))
        : name.replace(/[A-Z]+/, columnName(moved[end]!));
    return names.map(rename).join(':');
  });
}
