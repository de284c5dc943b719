/*
 * Checks the helpers that ready models for templates, sort lists, read ids and turn a loaded
 * branch of sections into objects. The comparators take their settings from `this`, so the tests
 * pass a collection or an order through `call`.
 */
import { describe, expect, it } from 'vitest';
import { Model } from '@/lib/mvc';
import {
  dateComparator,
  getDocumentsSortOptions,
  getIdFromApiId,
  multiFieldsComparator,
  mutateAttributes,
  simpleComparator,
} from './helpers-models';
import { responseNodeToRubrique } from './helpers-section';

/**
 * Offers nothing but `get`, which is enough for the comparators tested here.
 */
const model = (fields: Record<string, unknown>) => ({ get: (name: string) => fields[name] });

it('templates get the computed fields of a model with its attributes', () => {
  class Person extends Model<{ name: string; initial: string }> {
    static computed() {
      return { initial: { get: (person: Person) => person.get('name')[0] } };
    }
  }
  expect(mutateAttributes(new Person({ name: 'Ada' }))).toEqual({ name: 'Ada', initial: 'A' });
  // An object that merely has `attributes` is no model and yields nothing.
  expect(mutateAttributes({ attributes: { name: 'Ada' } })).toEqual({});
});

describe('sorting', () => {
  it('of documents follows the name of an order', () => {
    expect(getDocumentsSortOptions()).toEqual({ by: 'timestamp', dir: 'asc' });
    // The order "custom" stays ascending even when "desc" is asked for.
    expect(getDocumentsSortOptions('desc', 'custom')).toEqual({ by: 'custom', dir: 'asc' });
    expect(getDocumentsSortOptions('desc', 'date_publish')).toEqual({ by: 'datetimePublish', dir: 'desc' });
  });

  it('puts the newest first where asked, and equal numbers by name', () => {
    const collection = { sortOptions: getDocumentsSortOptions('desc') };
    const [older, newer] = [model({ timestamp: 1 }), model({ timestamp: 2 })];
    // This comparator takes one model and returns a sort key, so the newer one needs the smaller
    // key to come first.
    expect(simpleComparator.call(collection, newer)).toBeLessThan(simpleComparator.call(collection, older));

    const [a, b] = [model({ time: '2024-01-01T00:00:00Z' }), model({ time: '2024-01-02T00:00:00Z' })];
    expect([dateComparator(a, b), dateComparator(b, a), dateComparator(a, a)]).toEqual([1, -1, 0]);

    const groups = [
      ['b', 1],
      ['a', 1],
      ['c', 0],
    ].map(([name, orderIndex]) => model({ name, orderIndex }));
    // The numbers give the priority: "c" leads with index 0, then "a" and "b" tie at 1 and the
    // name decides.
    const order = { orderFields: { 1: 'orderIndex', 2: 'name' } };
    groups.sort((first, second) => multiFieldsComparator.call(order, first, second));
    expect(groups.map((group) => group.get('name'))).toEqual(['c', 'a', 'b']);
  });

  it('reads the id of a raw identifier', () => {
    expect(getIdFromApiId('/rest/sections/42')).toBe('42');
  });
});

describe('sections', () => {
  it('continue the path under which their branch was loaded', () => {
    // Both objects are filled by the call, nested sections included.
    const [byId, paths] = [{}, {}];
    const branch = { r: '7', n: 'Energy', i: 1, hasChild: true, s: [{ r: 9, n: 'Solar', i: 2, s: [] }] };
    const solar = { id: 9, name: 'Solar', allowWrite: false, isGhost: true, lazy: false };
    const energy = { id: 7, name: 'Energy', allowWrite: true, isGhost: false, lazy: true, children: [solar] };
    // The given path is put before each section's own: 9 lies under 7, so [1, 3] becomes [1, 3, 7,
    // 9]. The text id "7" comes out as a number.
    expect(responseNodeToRubrique(branch, [1, 3], byId, paths)).toEqual(energy);
    expect(byId).toEqual({ 7: energy, 9: solar });
    expect(paths).toEqual({ 7: [1, 3, 7], 9: [1, 3, 7, 9] });
  });
});
