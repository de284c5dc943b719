/*
 * Pins the decimals formatFigure keeps: 1.2345 stays whole, -5 / 3 rounds to two, 1 / 300 gets
 * four.
 */
import { expect, it } from 'vitest';
import { formatFigure } from './numbers';

it.each([
  [0, '0'],
  [0.0042, '0.0042'],
  [1.2345, '1.2345'],
  [0.1 + 0.2, '0.3'],
  [1234.5, '1,234.5'],
  [-5 / 3, '-1.67'],
  [1 / 300, '0.0033'],
])('writes %d so that it reads as no other figure', (value, text) => {
  expect(formatFigure(value, 'en')).toBe(text);
});
