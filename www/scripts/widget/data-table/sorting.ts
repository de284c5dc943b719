import { compareValues } from '@/lib/mvc';
import type { Row } from './columns';

export interface Sorting {
  key: string;
  ascending: boolean;
}

/** Where the row is taken that divides the others. The middle would be the worst one of two sorted lists in a row. */
const DIVIDER = 0.38;

/**
 * The rows that a sort would put from one place up to another; equal ones keep their order. What lies outside is left
 * unsorted, so a page of thousands of rows takes two or three comparisons a row instead of a dozen.
 */
export function sortRows<R extends Row>(rows: R[], sorting?: Sorting, start = 0, end = rows.length): R[] {
  if (end <= 0 || start >= rows.length) return [];
  if (!sorting) return rows.slice(start, end);
  const { key, ascending } = sorting;
  const compare = (one: R, other: R) => (ascending ? 1 : -1) * compareValues(one[key], other[key]);
  if (start <= 0 && end >= rows.length) return rows.toSorted(compare);

  const divider = rows[Math.floor(rows.length * DIVIDER)]!;
  const [before, same, after]: [R[], R[], R[]] = [[], [], []];
  for (const row of rows) {
    const order = row === divider ? 0 : compare(row, divider);
    (order < 0 ? before : order > 0 ? after : same).push(row);
  }
  const part = (own: R[], skipped: number, by?: Sorting) =>
    sortRows(own, by, Math.max(0, start - skipped), end - skipped);
  return [
    ...part(before, 0, sorting),
    ...part(same, before.length),
    ...part(after, rows.length - after.length, sorting),
  ];
}
