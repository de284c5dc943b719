import type { SheetRecord } from '@/lib/helpers/pivotator';

/** What a cell says of its records: how many they are, or something about one of their attributes. */
export type Measure = { method: 'count' } | { method: 'sum' | 'average'; attribute: string };

export interface Pivot {
  /** The texts of each row and column, one for each attribute. */
  rows: string[][];
  columns: string[][];
  /** Nothing where there is no record. */
  cells: (number | null)[][];
}

const compare = new Intl.Collator(undefined, { numeric: true }).compare;

/** The different values of the attributes, in their order. */
function keysOf(records: readonly SheetRecord[], attributes: readonly string[]): string[][] {
  const keys = new Map(records.map((record) => [keyOf(record, attributes), textsOf(record, attributes)]));
  return [...keys.values()].toSorted(
    (one, other) => one.map((text, index) => compare(text, other[index]!)).find(Boolean) ?? 0,
  );
}

const textsOf = (record: SheetRecord, attributes: readonly string[]) =>
  attributes.map((attribute) => String(record[attribute] ?? ''));
const keyOf = (record: SheetRecord, attributes: readonly string[]) =>
  JSON.stringify(textsOf(record, attributes));

export function measure(records: readonly SheetRecord[], how: Measure): number {
  if (how.method === 'count') return records.length;
  const total = records.reduce((sum, record) => sum + (Number(record[how.attribute]) || 0), 0);
  return how.method === 'sum' ? total : total / records.length;
}

/** Sets the values of some attributes against those of others. */
export function pivot(
  records: readonly SheetRecord[],
  rowAttributes: readonly string[],
  columnAttributes: readonly string[],
  how: Measure,
): Pivot {
  const groups = new Map<string, SheetRecord[]>();
  for (const record of records) {
    const key = keyOf(record, rowAttributes) + keyOf(record, columnAttributes);
    groups.set(key, [...(groups.get(key) ?? []), record]);
  }
  const rows = keysOf(records, rowAttributes);
  const columns = keysOf(records, columnAttributes);
  const cells = rows.map((row) =>
    columns.map((column) => {
      const group = groups.get(JSON.stringify(row) + JSON.stringify(column));
      return group ? measure(group, how) : null;
    }),
  );
  return { rows, columns, cells };
}

/** The attributes whose values are all numbers. */
export const numericAttributes = (records: readonly SheetRecord[]): string[] =>
  Object.keys(records[0] ?? {}).filter((name) =>
    records.every((record) => record[name] == null || typeof record[name] === 'number'),
  );
