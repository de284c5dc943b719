/*
 * Checks alignKinds with three cards, one of them empty: "text" and "chart" are on two cards and
 * so get rows 0 and 1, before "map" and the second "text".
 */
import { expect, it } from 'vitest';
import { alignKinds } from './rows';

it('puts widgets of one kind side by side, those that all cards have first', () => {
  const cards = [['map', 'text', 'text', 'chart'], ['chart', 'text'], []];
  expect(alignKinds(cards)).toEqual({ rows: [[2, 0, 3, 1], [1, 0], []], count: 4 });
});
