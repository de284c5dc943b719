import { smartConf, type SheetRecord } from '@/lib/helpers/pivotator';
import { offeredLanguages } from '@/lib/languages';
import { calendarLocale } from '@/ui/form/calendar-locale';

/** Binary fractions leave a tiny rest, and a balance of nothing would read "-0". */
const sum = (values: readonly number[]) =>
  Number(values.reduce((total, value) => total + value, 0).toFixed(10)) || 0;

/** What can be said of the numbers of an attribute; there is at least one. */
const METHODS = {
  sum,
  average: (values) => sum(values) / values.length,
  median(values) {
    const sorted = values.toSorted((one, other) => one - other);
    return (sorted[Math.floor((sorted.length - 1) / 2)]! + sorted[Math.floor(sorted.length / 2)]!) / 2;
  },
  min: (values) => Math.min(...values),
  max: (values) => Math.max(...values),
  /** The sum, as a part of that of all records. */
  share: sum,
} satisfies Record<string, (values: number[]) => number>;

/** What a cell says of its records: how many they are, or something about one of their attributes. */
export type Measure = { method: 'count' } | { method: keyof typeof METHODS | 'distinct'; attribute: string };

/** Nothing where there is no value. */
export type Figure = number | null;

/** The values of some attributes against those of others, and what is told of the records at each place. */
export interface Arranged<T> {
  /** The texts of each row and column, one for each attribute. */
  rows: string[][];
  columns: string[][];
  cells: T[][];
  /** The same of all records of a row, of a column, and of the whole. */
  rowTotals: T[];
  columnTotals: T[];
  total: T;
}

export type Pivot = Arranged<Figure>;

const compareTexts = new Intl.Collator(undefined, { numeric: true }).compare;

/** A collator knows whole numbers only: for it, 0.125 comes after 0.4. */
function compare(one: string, other: string): number {
  const difference = one && other ? Number(one) - Number(other) : NaN;
  return Number.isNaN(difference) ? compareTexts(one, other) : difference;
}

let namesInTime: Map<string, number> | undefined;

/** The place in their year or week of months and days, by their names in the languages of the users. */
function placeInTime(name: string): number | undefined {
  namesInTime ??= new Map(
    offeredLanguages.map(calendarLocale).flatMap(({ months, monthsShort, days }) => {
      // The week begins on Monday.
      const lists = [months, monthsShort, [...days.slice(1), days[0]!]];
      return lists.flatMap((list) =>
        list.map((text, index): [string, number] => [text.toLowerCase().replace('.', ''), index + 1]),
      );
    }),
  );
  return namesInTime.get(name.toLowerCase());
}

/** When "12/03/2026", "12 March", "March 2026" or "Monday" is, as a number that grows with time. */
function timeOf(text: string): number | undefined {
  const [, day = 0, month = '', year = 0] =
    /^(\d{1,2})[/.](\d{1,2})[/.](\d{2,4})$/.exec(text) ??
    /^(?:(\d{1,2})(?:er)?\s)?(\p{L}+)\.?(?:\s(\d{4}))?$/u.exec(text) ??
    [];
  const place = Number(month) || placeInTime(month);
  return place && (Number(year) * 12 + place) * 32 + Number(day);
}

/** How values are put in their order: by time if all of them are days or months, as nobody reads these by the alphabet. */
function orderOf(texts: readonly string[]): typeof compare {
  const times = new Map<string, number | undefined>([['', 0]]);
  for (const text of texts) {
    if (!times.has(text)) times.set(text, timeOf(text));
    if (times.get(text) === undefined) return compare;
  }
  return (one, other) => times.get(one)! - times.get(other)!;
}

export const textOf = (record: SheetRecord, attribute: string) => String(record[attribute] ?? '');

/** The records by their values of some attributes, in the order of these values; as they were typed if none has the same. */
function group(records: readonly SheetRecord[], attributes: readonly string[], { summaries }: About = {}) {
  const groups = new Map<string, { texts: string[]; records: SheetRecord[] }>();
  for (const record of records) {
    const texts = attributes.map((attribute) => textOf(record, attribute));
    const key = JSON.stringify(texts);
    if (!groups.has(key)) groups.set(key, { texts, records: [] });
    groups.get(key)!.records.push(record);
  }
  if (groups.size === records.length) return groups;
  // "Total" comes last. Beside it, months are still months.
  const isSum = (one: { records: SheetRecord[] }) => one.records.every((record) => summaries?.has(record));
  const [own, sums] = [false, true].map((last) => [...groups].filter(([, one]) => isSum(one) === last));
  const orders = attributes.map((_attribute, index) => orderOf(own!.map(([, { texts }]) => texts[index]!)));
  const sorted = own!.toSorted(
    ([, one], [, other]) =>
      orders.map((order, index) => order(one.texts[index]!, other.texts[index]!)).find(Boolean) ?? 0,
  );
  return new Map([...sorted, ...sums!]);
}

function measure(records: readonly SheetRecord[], how: Measure): Figure {
  if (records.length === 0) return null;
  if (how.method === 'count') return records.length;
  if (how.method === 'distinct') return valuesOf(records, how.attribute).filter(Boolean).length;
  const values = records.map((record) => record[how.attribute]).filter((value) => typeof value === 'number');
  return values.length > 0 ? METHODS[how.method](values) : null;
}

/** What the sheet says of its records. */
interface About {
  /** Those that sum up others, as a typed "Total" does: they have their own figures, and would count twice in the totals. */
  summaries?: ReadonlySet<SheetRecord>;
  /** Whether the figures of these are of one kind: euros and percentages have no sum. */
  areAlike?(records: readonly SheetRecord[]): boolean;
}

const countedOf = (records: readonly SheetRecord[], { summaries }: About) =>
  summaries ? records.filter((record) => !summaries.has(record)) : records;

export function arrange<T>(
  records: readonly SheetRecord[],
  rowAttributes: readonly string[],
  columnAttributes: readonly string[],
  tell: (records: readonly SheetRecord[]) => T,
  about: About = {},
): Arranged<T> {
  // Beside what it sums up, a sum adds nothing.
  const tellAll = (part: readonly SheetRecord[]) => {
    const counted = countedOf(part, about);
    return tell(counted.length > 0 ? counted : part);
  };
  const rows = [...group(records, rowAttributes, about).values()];
  const columns = [...group(records, columnAttributes, about)];
  return {
    rows: rows.map(({ texts }) => texts),
    columns: columns.map(([, { texts }]) => texts),
    cells: rows.map((row) => {
      const parts = group(row.records, columnAttributes);
      return columns.map(([key]) => tellAll(parts.get(key)?.records ?? []));
    }),
    rowTotals: rows.map((row) => tellAll(row.records)),
    columnTotals: columns.map(([, column]) => tell(countedOf(column.records, about))),
    total: tell(countedOf(records, about)),
  };
}

/** Sets the values of some attributes against those of others. */
export function pivot(
  records: readonly SheetRecord[],
  rowAttributes: readonly string[],
  columnAttributes: readonly string[],
  how: Measure,
  about: About = {},
): Pivot {
  const measureAlike = (part: readonly SheetRecord[]) =>
    about.areAlike?.(part) === false ? null : measure(part, how);
  const whole = how.method === 'share' ? measureAlike(countedOf(records, about)) : 1;
  const figure = (part: readonly SheetRecord[]) => {
    const value = measureAlike(part);
    return value === null || !whole ? null : value / whole;
  };
  return arrange(records, rowAttributes, columnAttributes, figure, about);
}

/** In the order of the columns, which the fullest records have. */
export const attributesOf = (records: readonly SheetRecord[]): string[] => [
  ...new Set(
    records
      .map((record) => Object.keys(record))
      .toSorted((one, other) => other.length - one.length)
      .flat(),
  ),
];

/** The different values of an attribute, in their order. */
export function valuesOf(records: readonly SheetRecord[], attribute: string): string[] {
  const values = [...new Set(records.map((record) => textOf(record, attribute)))];
  return values.toSorted(orderOf(values));
}

/** The attributes that hold numbers: empty cells and an occasional "n/a" don't make them texts. */
export const numericAttributes = (records: readonly SheetRecord[]): string[] =>
  attributesOf(records).filter((name) => {
    const filled = records.filter((record) => textOf(record, name));
    const numbers = filled.filter((record) => typeof record[name] === 'number');
    return numbers.length > 0 && numbers.length * 2 >= filled.length;
  });

/** What an attribute holds in place of numbers, and so isn't measured. */
export const textsAmong = (records: readonly SheetRecord[], attribute: string): string[] =>
  valuesOf(
    records.filter((record) => typeof record[attribute] !== 'number'),
    attribute,
  ).filter(Boolean);

/** A number with a unit that makes it a text: "15 k€", "1 500 EUR", "CHF 20" or "5 kg". */
const AMOUNT = /^(?:[A-Z]{3}\s?\d[\d.,\s']*|[-−+]?\d[\d.,\s']*(?:\p{L}{0,2}\p{Sc}|\s\p{L}{1,3}))$/u;

/** The values of attributes that people would expect to be summed, though they hold no numbers. */
export function amountsAsTexts(records: readonly SheetRecord[]): string[] {
  const numeric = numericAttributes(records);
  return attributesOf(records).flatMap((name) => {
    const texts = textsAmong(records, name);
    const amounts = texts.filter((text) => AMOUNT.test(text) && !timeOf(text));
    return !numeric.includes(name) && amounts.length * 2 > texts.length ? amounts : [];
  });
}

/** Whatever the cells can say of these records. */
export function measuresOf(records: readonly SheetRecord[]): Measure[] {
  const methods = Object.keys(METHODS) as (keyof typeof METHODS)[];
  return [
    { method: 'count' },
    ...numericAttributes(records).flatMap((attribute) => methods.map((method) => ({ method, attribute }))),
    ...attributesOf(records).map((attribute) => ({ method: 'distinct' as const, attribute })),
  ];
}

/** Above figures, or as a value that isn't one. */
export const isYear = (text: string): boolean => /^(?:19|20)\d\d$/.test(text);

/** Above figures: a year, a week, a month or a day. Such names come before all others, wherever they stand. */
const isCounted = (name: string): boolean => /^\d+$/.test(name);

/**
 * The first two columns against each other, where both name things that come again. Each row of a budget or a calendar is
 * about something else: there, all that names it stands before its figures.
 */
export function proposeSides(
  records: readonly SheetRecord[],
  formats: ReadonlyMap<string, string> = new Map(),
) {
  const attributes = attributesOf(records);
  const numeric = numericAttributes(records);
  const filled = (name: string) => records.map((record) => textOf(record, name)).filter(Boolean);
  const isNumber = (name: string) =>
    numeric.includes(name) && (isCounted(name) || !filled(name).every(isYear));
  const subject = attributes.find((name) => !isCounted(name) || !isNumber(name)) ?? attributes[0];
  const names = attributes.filter((name) => name === subject || !isNumber(name));
  const isUnique = (name: string) => new Set(filled(name)).size === filled(name).length;
  if (names.length === attributes.length || names.slice(0, 2).some(isUnique)) return { rows: names };
  // A number may name something, too, such as a quarter.
  const isAmount = (name: string) => isCounted(name) || formats.has(name) || attributes.length === 2;
  const [first = {}] = records;
  const sides = Object.entries(first).filter(([name]) => names.includes(name) || !isAmount(name));
  return smartConf([Object.fromEntries(sides)]);
}

/** Whether a table with these sides says all that its list does: each row for itself, and every column. */
export function holdsAll(
  records: readonly SheetRecord[],
  { rows = [], cols = [] }: { rows?: readonly string[]; cols?: readonly string[] },
  summaries: ReadonlySet<SheetRecord>,
): boolean {
  const filled = records.filter((record) => Object.keys(record).some((name) => textOf(record, name)));
  const places = filled.map((record) => [...rows, ...cols].map((name) => textOf(record, name)).join('\n'));
  if (new Set(places).size < filled.length) return false;
  const isNamed = [...summaries].some((record) => cols.some((name) => textOf(record, name)));
  return cols.length === 0 || (!isNamed && attributesOf(records).length === rows.length + cols.length + 1);
}
