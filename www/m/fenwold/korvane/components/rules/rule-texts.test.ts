/*
 * Checks how actions and conditions are put into words, what happens when the vocabulary has no
 * fitting entry, and how choices and columns are ordered. The tables of cases run against one
 * small vocabulary whose keys are mostly also the parameter types, so the first column of a case
 * picks the branch under test.
 */
import { expect, it, vi } from 'vitest';
import { sortOptions } from './editors/rule-part.editor';
import { getTranslatedAction, getTranslatedCondition, inTwoColumns, type Vocabulary } from './rule-texts';

const entry = (type: string) => ({
  name: 'Name',
  operators: { EQUALS: 'is' },
  parameters: { type, options: { k: 'Label' } },
});
const vocabulary: Vocabulary = {
  ...Object.fromEntries(
    ['date', 'select', 'treeview', 'text', 'hidden', 'odd'].map((type) => [type, entry(type)]),
  ),
  article_date_expire: entry('date'),
};

it.each([
  ['date', 'k:30d', { parameter: 'Label', value: '30d' }],
  ['date', 'k', { parameter: 'Label' }],
  ['select', 'k', { parameter: 'Label' }],
  ['select', 'unknown', {}],
  ['treeview', '3,7', { parameter: 'A, B' }],
  ['text', 'k', { parameter: 'k' }],
  ['hidden', 'k', {}],
])('an action of the type %s with "%s" is put into words', (action, parameter, expected) => {
  const rubriques = [
    { id: 3, name: 'A' },
    { id: 7, name: 'B' },
  ];
  // toEqual ignores properties that are undefined, so {} in a case also stands for a parameter or
  // value without a text.
  expect(getTranslatedAction({ action, parameter, rubriques }, vocabulary)).toEqual({
    action: 'Name',
    ...expected,
  });
});

it.each([
  ['select', 'EQUALS', 'k', { operator: 'is', value: 'Label' }],
  ['text', 'OTHER', 0, { value: 0 }],
  [
    'article_date_expire',
    'EQUALS',
    new Date(2030, 1, 3).getTime() / 1000,
    { operator: 'is', value: '03/02/2030' },
  ],
  ['article_date_expire', 'EQUALS', '', { operator: 'is' }],
  ['article_date_expire', 'NOT_PRESENT', 0, {}],
])('a condition on %s, %s "%s" is put into words', (target, operator, value, expected) => {
  expect(getTranslatedCondition({ target, operator, value }, vocabulary)).toEqual({
    target: 'Name',
    ...expected,
  });
});

it('says nothing of what the vocabulary lacks', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(getTranslatedAction({ action: 'gone' }, vocabulary)).toEqual({});
  expect(getTranslatedAction({ action: 'odd', parameter: 'k' }, vocabulary)).toEqual({ action: 'Name' });
  // The unknown action "gone" returns before anything is logged; only the unknown type "odd" is
  // reported.
  expect(error).toHaveBeenCalledExactlyOnceWith('missing action type', 'odd');
});

it('orders choices by their labels, and conditions in two columns', () => {
  // Case is ignored, so "b" and "B" are equal and keep the order of their keys, 1 before 4.
  expect(sortOptions({ 1: 'b', 2: 'C', 3: 'A', 4: 'B' }).map(({ value }) => value)).toEqual([
    '3',
    '1',
    '4',
    '2',
  ]);
  expect(inTwoColumns([1, 2, 3])).toEqual([[1, 2], [3]]);
});
