import type { PivotColumn, PivotRow } from '@/corvex/components/pivot-generic/PivotResultTable.vue';

/** Documents that share the values of some properties. */
export interface Bucket {
  values: readonly string[];
  count: number;
}

export interface CrossTable {
  columns: PivotColumn[];
  rows: PivotRow[];
}

/** The most frequent values get a column of their own. */
const MOST_COLUMNS = 8;

const sums = (buckets: readonly Bucket[], index: number): [string, number][] => {
  const counts = new Map<string, number>();
  for (const { values, count } of buckets) {
    const value = values[index] ?? '';
    counts.set(value, (counts.get(value) ?? 0) + count);
  }
  return [...counts].toSorted(([, one], [, other]) => other - one);
};

/** A table with a row for each value of the first property and, with two, a column for each of the second. */
export function crossTable(buckets: readonly Bucket[], labels: { row: string; count: string }): CrossTable {
  const hasColumns = buckets.some(({ values }) => values.length > 1);
  const names = hasColumns
    ? sums(buckets, 1)
        .slice(0, MOST_COLUMNS)
        .map(([name]) => name)
    : [];
  const rows = sums(buckets, 0).map(([name, total]) => {
    const cells = names.map((column, index) => {
      const found = buckets.find(({ values }) => values[0] === name && values[1] === column);
      return [String(index + 2), found?.count];
    });
    return { 0: name, 1: total, ...(Object.fromEntries(cells) as PivotRow) };
  });
  const columns = [
    { field: '0', label: labels.row },
    { field: '1', label: labels.count },
    ...names.map((label, index) => ({ field: String(index + 2), label })),
  ];
  return { columns, rows };
}
