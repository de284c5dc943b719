/*
 * Runs queries through `textQuery` against one folded text and checks whether they find it, among
 * them half-written ones such as “vent OR”, where the missing operand is left out rather than
 * failing the query.
 */
import { expect, it } from 'vitest';
import { foldText } from './fold-text';
import { textQuery } from './text-query';

const text = {
  title: foldText('L’énergie solaire, demain'),
  summary: '',
  body: foldText('Un parc 🌞 à Lille'),
  hashtags: ['solar'],
};

it.each([
  ["l'énergie", true],
  ['"solaire demain"', true],
  ['"demain solaire"', false],
  ['🌞', true],
  ['😀', false],
  ['vent OR', false],
  ['lille OR', true],
  ['vent OR lille', true],
  ['#solar NOT vent', true],
  ['énergie & solaire', true],
  ['???', false],
  ['', true],
])('the query %s finds the text: %s', (query, isFound) => {
  expect(textQuery(query)(text)).toBe(isFound);
});
