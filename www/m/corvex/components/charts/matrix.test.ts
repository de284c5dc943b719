/*
 * Pins down the borders of the grades and the order that each way of sorting gives.
 */
import { expect, it } from 'vitest';
import { buildMatrix, gradeOf, gradeRanges, sortMatrix } from './matrix';

it.each([
  [10, '1-3 4-5 6-8 9-10'],
  [3, '1-1 2-2 3-3'],
  [0, ''],
])('shares the values up to %i out among the grades', (largest, text) => {
  expect(
    gradeRanges(largest)
      .map(({ min, max }) => `${min}-${max}`)
      .join(' '),
  ).toBe(text);
});

it('grades the values, and sorts them by name and by frequency', () => {
  const ranges = gradeRanges(10);
  // The upper ends are 3, 5, 8 and 10, so 5 still belongs to the second grade.
  expect([0, 1, 5, 10].map((value) => gradeOf(value, ranges))).toEqual([0, 1, 2, 4]);

  const series = [
    { name: 'Two', index: 2, data: [1, 8, 3] },
    { name: 'Ten', index: 10, data: [4, 1, 2] },
  ];
  const { rows } = buildMatrix(['b', 'a', 'c'], series, String);
  const read = (order: 'name' | 'frequency') =>
    sortMatrix(rows, order).map((row) => row.map(({ val }) => val));
  // Rows go by their index as text, which puts '10' before '2'.
  expect(read('name')).toEqual([
    ['', 'a', 'b', 'c'],
    ['Ten', 1, 4, 2],
    ['Two', 8, 1, 3],
  ]);
  // The columns add up to 9, 5 and 5; equal sums keep their order.
  expect(read('frequency')).toEqual([
    ['', 'a', 'b', 'c'],
    ['Two', 8, 1, 3],
    ['Ten', 1, 4, 2],
  ]);
});
