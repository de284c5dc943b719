/*
 * Runs table, tree and filter building on small literal inputs and compares each result as a
 * whole. The tests share no state.
 */
import { expect, it } from 'vitest';
import { crossTable } from './cross-table';
import { filterOf } from './properties';
import { buildSubQueries } from './sub-queries';

it('counts by one property in rows and by another in columns', () => {
  // Solar comes to 2 + 3 = 5 in column 1, and wind has only its 4. The bucket for fr comes first,
  // yet the column for en stands before it.
  const buckets = [
    { values: ['solar', 'fr'], count: 2 },
    { values: ['wind', 'en'], count: 4 },
    { values: ['solar', 'en'], count: 3 },
  ];
  expect(crossTable(buckets, { row: 'Hashtag', count: 'Documents' })).toEqual({
    columns: [
      { field: '0', label: 'Hashtag' },
      { field: '1', label: 'Documents' },
      { field: '2', label: 'en' },
      { field: '3', label: 'fr' },
    ],
    rows: [
      { 0: 'solar', 1: 5, 2: 3, 3: 2 },
      { 0: 'wind', 1: 4, 2: 4, 3: undefined },
    ],
  });
});

it('offers each value once, numbered properties first', () => {
  const stat = (facet_id: string, key_id: string) => ({
    facet_id,
    facet: `F${facet_id}`,
    key_id,
    key: `1-)K${key_id}`,
  });
  // As text "10" would come before "9"; as numbers 9 leads. The facet "b" is met first but isn't a
  // number, so it goes last, and its repeated "x" adds no second child.
  const tree = buildSubQueries([stat('b', 'x'), stat('10', 'y'), stat('9', 'z'), stat('b', 'x')]);
  expect(tree.map(({ label }) => label)).toEqual(['F9', 'F10', 'Fb']);
  expect(tree[2]!.children).toEqual([{ label: 'Kx', value: 'x' }]);
});

it.each([
  ['Pas de hashtag', 0],
  ['foo', '#foo'],
  ['#foo', '#foo'],
])('the hashtag cell "%s" filters by %s', (label, value) => {
  expect(filterOf('hashtag', label)).toEqual({ type: 'hashtag', value });
});
