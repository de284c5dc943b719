import type { Category, ChartSeries } from '@/corvex/components/charts-translator/graph-record';
import { formatUnixTimestamp } from '@/lib/helpers/helpers-dates';
import { pointOf } from './kit-options';

/** A cell of a matrix: in the corner, above a column, before a row, or one of the values. */
export interface MatrixCell {
  typ: '' | 'category' | 'series' | 'value';
  val: string | number;
  /** What a column or a row is sorted by, when it goes by names. */
  idx?: string;
  /** The keys of the documents behind a value. */
  sKey?: string;
  cKey?: string;
  /** How strong a value is, 0 to the number of grades. */
  grade?: number;
  /** Of all values of the column or the row. */
  sum?: number;
}

export interface GradeRange {
  min: number;
  max: number;
}

export type MatrixOrder = 'name' | 'frequency';

const MOST_GRADES = 4;

/** Equal shares of the values, from 1 to the largest one. */
export function gradeRanges(largest: number): GradeRange[] {
  const step = largest / Math.min(MOST_GRADES, largest);
  return Array.from({ length: Math.min(MOST_GRADES, Math.floor(largest)) }, (_, index) => ({
    min: Math.round(step * index + 1),
    max: Math.round(step * (index + 1)),
  }));
}

export const gradeOf = (value: number, ranges: readonly GradeRange[]): number =>
  value === 0 ? 0 : ranges.findIndex(({ max }) => max >= value) + 1 || ranges.length;

const sum = (cells: readonly MatrixCell[]) => cells.reduce((total, { val }) => total + Number(val), 0);

/** The rows of a matrix, the one with the names of the columns first. */
export function buildMatrix(
  categories: readonly Category[],
  series: readonly ChartSeries[],
  write: (category: Category) => string,
): { rows: MatrixCell[][]; ranges: GradeRange[] } {
  const values = series.map(({ key = '', data }) =>
    data.map((item): MatrixCell => {
      const { value, category, timestamp } = pointOf(item);
      const date = timestamp === undefined ? '' : String(formatUnixTimestamp(timestamp, 'YYYY/MM/DD'));
      return { typ: 'value', val: Number(value) || 0, sKey: key, cKey: String(category ?? date) };
    }),
  );
  const ranges = gradeRanges(Math.max(0, ...values.flat().map(({ val }) => Number(val))));
  for (const cell of values.flat()) cell.grade = gradeOf(Number(cell.val), ranges);
  const head = categories.map((category, index): MatrixCell => ({
    typ: 'category',
    val: write(category),
    idx: String(category),
    sum: sum(values.map((row) => row[index]!)),
  }));
  const rows = series.map(({ name, index }, at): MatrixCell[] => [
    { typ: 'series', val: name, idx: String(index), sum: sum(values[at]!) },
    ...values[at]!,
  ]);
  return { rows: [[{ typ: '', val: '' }, ...head], ...rows], ranges };
}

/** Sorts the columns and the rows; the names stay where they are. */
export function sortMatrix([head = [], ...rows]: MatrixCell[][], order: MatrixOrder): MatrixCell[][] {
  const compare = (one: MatrixCell, other: MatrixCell) =>
    order === 'name' ? one.idx!.localeCompare(other.idx!) : other.sum! - one.sum!;
  const columns = [...head.keys()].slice(1).toSorted((one, other) => compare(head[one]!, head[other]!));
  return [head, ...rows.toSorted(([one], [other]) => compare(one!, other!))].map((row) =>
    [0, ...columns].map((column) => row[column]!),
  );
}
