/*
 * Pins that maskText prefixes each term of a field scope, spares operators and parentheses, and
 * doesn't double the # of a hashtag.
 */
import { expect, it } from 'vitest';
import { maskText } from './query-scopes';

it.each([
  ['title', 'solar power', 'title:solar title:power'],
  ['header', '"solar power" OR (wind NOT sea)', 'head:"solar power" OR (head:wind NOT head:sea)'],
  ['hashtag', '#solar', '#solar'],
  ['list', 'Car makers', '!Car makers'],
] as const)('in the scope "%s", "%s" is looked for as %s', (scope, text, query) => {
  expect(maskText(scope, text)).toBe(query);
});
