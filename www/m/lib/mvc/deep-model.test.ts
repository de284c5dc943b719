/*
 * Copies a letter with nested records and a related list, edits the copy through dotted names,
 * then checks the event, the reads and the JSON of both models, so that an edit leaking through a
 * shared record or list would show.
 */
import { expect, it, vi } from 'vitest';
import { DeepModel, many, RelationalModel, type Collection } from '@/lib/mvc';
import { modelRegistry } from './registry';

interface LetterAttributes {
  id: number;
  look: { colour: string; logo: { width: number } };
  topics: Collection<Topic>;
}
class Topic extends RelationalModel<{ name: string }> {}
class Letter extends RelationalModel<LetterAttributes> {
  static path = '/letters';
  static relations() {
    return { topics: many('Topic', { json: 'id' }) };
  }
}
modelRegistry.register({ Topic });

it('a working copy is changed by dotted names and leaves its original alone', () => {
  const letter = new Letter({ id: 1, look: { colour: 'red', logo: { width: 5 } }, topics: [{ id: 7 }] });
  const copy = DeepModel.copyOf(letter);
  const heard = vi.fn();
  copy.on('change:look.logo.width', heard);
  // Both logo names rewrite the same top attribute: the second starts from the record that the
  // first has produced, so width 9 is still there when height 3 joins it.
  copy.set({ 'look.logo.width': 9, 'look.logo.height': 3, 'extra.note': 'x' });
  copy.get('topics').add({ id: 8 });
  expect(heard).toHaveBeenCalledExactlyOnceWith(copy, 9, expect.anything());
  expect(copy.get('look.logo.width')).toBe(9);
  expect(copy.get('nothing.here')).toBeUndefined();
  expect(copy.toJSON()).toMatchObject({
    look: { colour: 'red', logo: { width: 9, height: 3 } },
    extra: { note: 'x' },
    topics: [7, 8],
  });
  expect(letter.toJSON()).toEqual({ id: 1, look: { colour: 'red', logo: { width: 5 } }, topics: [7] });
  expect(copy.originalModel).toBe(letter);
  expect(copy.url()).toBe('/rest/letters/1');
});
