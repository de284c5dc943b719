/*
 * Pins down which typed days give a time: 31/02 rolls over into March and 25/13 into January, so
 * both give NaN.
 */
import { expect, it } from 'vitest';
import { startOfDay } from './dates';

it('a typed day may have a short year, and what is none is no number', () => {
  const texts = ['1/6/26', '01/06/2026', '31/02/2026', '25/13/2026', '1/6', 'June', ''];
  const day = new Date(2026, 5, 1).getTime();
  expect(texts.map(startOfDay)).toEqual([day, day, NaN, NaN, NaN, NaN, NaN]);
});
