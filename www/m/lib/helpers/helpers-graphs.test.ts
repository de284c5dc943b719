/*
 * Checks the texts that charts write on axes and in tooltips, by kind of value and by language.
 */
import { expect, it } from 'vitest';
import { i18next } from '@/lib/i18n';
import { formatAxisValue, formatTooltipValue, VALUE_KINDS } from './helpers-graphs';

const { TYPE_CATEGORY_NAME, TYPE_CURRENCY, TYPE_DATE, TYPE_PERCENTAGE } = VALUE_KINDS;

// Names are cut after 15 characters, so the 14 of "Wind and solar" stay whole. A date in a tooltip
// has no case of its own and is written as a short number.
it.each([
  [formatAxisValue(), 1234567, '1.2 M'],
  [formatAxisValue(TYPE_CATEGORY_NAME), 'Renewable energies', 'Renewable energ...'],
  [formatAxisValue(TYPE_CATEGORY_NAME), 'Wind and solar', 'Wind and solar'],
  [formatAxisValue(TYPE_PERCENTAGE), '12.345', '12.35%'],
  [formatTooltipValue(TYPE_PERCENTAGE, 1), 12.345, '12.3%'],
  [formatTooltipValue(TYPE_PERCENTAGE), 12.345, '12%'],
  [formatTooltipValue(TYPE_DATE, 1), 2500, '2.5 K'],
  [formatTooltipValue(TYPE_CURRENCY), 250, '250$'],
])('charts write values by their kind (%#)', (write, value, text) => {
  expect(write(value)).toBe(text);
});

it('charts write decimals as the user’s language does', () => {
  const { language } = i18next;
  // The language is shared state, so it is put back at the end.
  i18next.language = 'fr';
  expect(formatAxisValue(TYPE_PERCENTAGE)('12.345')).toBe('12,35%');
  expect(formatAxisValue(TYPE_CURRENCY)(1_250_000)).toBe('1,3 M$');
  i18next.language = language;
});
