/*
 * Checks the rules of the viewer's form without any page: which graph types each pair of criteria
 * allows and which is the usual one, and how a selection is written, read back and counted.
 */
import { expect, it } from 'vitest';
import { countValues, graphRules, readSelection, valuesOfChoice, writeSelection } from './selection';

/**
 * The filter keeps this order, so the expected strings must follow it. 'Bar' has no rule of its
 * own and shows the fallback.
 */
const TYPES = ['list', 'carto', 'cloud', 'mood', 'Pie', 'Gis', 'colormap', 'Bar'];

it.each([
  ['concept', '', 'list carto cloud', 'list'],
  ['concept', 'concept', 'colormap Bar', 'Bar'],
  ['mood', '', 'cloud mood Pie Bar', 'mood'],
  ['mood', 'source', 'colormap Bar', 'Bar'],
  ['source', 'mood', 'mood colormap Bar', 'mood'],
  ['gis', '', 'cloud Pie Gis Bar', 'Bar'],
  ['gis', 'source', 'colormap Bar', 'Bar'],
  ['source', 'gis', 'Gis colormap Bar', 'Bar'],
])('"%s" projected on "%s" may be drawn as %s', (principal, projection, allowed, first) => {
  const { allows, usual } = graphRules(principal, projection);
  expect([TYPES.filter(allows).join(' '), usual]).toEqual([allowed, first]);
});

it('keeps a batch of concepts as one item that counts for its size', () => {
  const values = valuesOfChoice({
    category: [],
    selectedMap: {
      Person: { dataLot: true, dataNbLot: 10, concepts: [] },
      Place: { dataLot: false, dataNbLot: 10, concepts: [{ id: 4, label: 'Oslo' }] },
    },
  });
  // The batch stays one item of the text but adds 10, and the single concept adds 1.
  const text = writeSelection({ criterion: 'concept', categories: ['Person', 'Place'], values });
  expect(text).toBe('concept;Person;Place,top_|_Person_|_10,4');
  expect(countValues(readSelection(text).values)).toBe(11);
});
