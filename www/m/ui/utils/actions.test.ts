/*
 * Pins down the order that mergeActions gives and what filterActions keeps, with lists shown as
 * strings in which "-" is an action without a value.
 */
import { expect, it } from 'vitest';
import { filterActions, mergeActions } from './actions';

const values = (actions: { value?: string }[]) => actions.map(({ value }) => value ?? '-').join(' ');

it('puts further actions after the ones that they name and loses none', () => {
  const first = [{ value: 'open' }, {}, { value: 'edit' }, { value: 'edit' }, { value: 'delete' }];
  const second = [
    { value: 'X', after: 'edit' },
    { value: 'Y' },
    { value: 'Z', after: 'edit' },
    { value: 'W', after: 'share' },
    { value: 'N', after: 2 },
  ];
  // X and Z both follow the first "edit"; their group is then used up, so the second "edit" gets
  // nothing. Of the rest, the key 2 comes first as a whole number, then Y without a key, then W,
  // whose "share" does not exist.
  expect(values(mergeActions(first, second))).toBe('open - edit X Z edit delete N Y W');
  expect(mergeActions(first)).toBe(first);
  // Keys are compared exactly, so "Open" does not remove "open", and the action without a value
  // stays.
  expect(values(filterActions(first, ['edit', 'Open']))).toBe('open - delete');
});
