/*
 * Checks the colour steps by numbers: 500 of 1000 lands on 3.5, rounds to 4 and takes the fifth.
 */
import { expect, it } from 'vitest';
import { countryColor } from './countries-map.view';

it.each([
  ['US', '#338ac9'],
  ['DE', '#89b1dc'],
  ['BR', '#c9daef'],
  ['CN', '#dee8f5'],
  ['FR', '#F3F2F1'],
  ['GB', '#F3F2F1'],
])('colours %s by its share of the highest turnover', (country, color) => {
  expect(countryColor({ US: 1000, DE: 500, BR: 214, CN: 70, FR: 0 }, country)).toBe(color);
});
