/*
 * Follows one list through its life: first drawing, changes to the models and to what is counted,
 * a press and a removal. It reads the rows' text from the element, with white space evened out.
 */
import { expect, it, vi } from 'vitest';
import { Collection, Model } from '@/lib/mvc';
import ListView from './list.view';

type Named = Model<{ id: number; name: string; members: Collection }>;

it('a list counts what belongs to each object, follows changes and gives the pressed one', () => {
  const members = new Collection([{ id: 1 }, { id: 2 }]);
  const make = (id: number, name: string) => new Model({ id, name, members: new Collection() }) as Named;
  // The tag in the name must come out as plain text.
  const [board, press] = [make(1, 'Board <b>'), make(2, 'Press')] as const;
  board.set({ members });
  const collection = new Collection<Named>([board]);
  const onClick = vi.fn();
  const list = new ListView<Named>({ collection, relatedCollection: 'members', onClick }).render();
  const texts = () =>
    [...list.el.querySelectorAll('.listItem')].map((row) => row.textContent.replace(/\s+/g, ' ').trim());

  expect(texts()).toEqual(['Board <b> (2)']);
  members.add({ id: 3 });
  collection.add(press);
  expect(texts()).toEqual(['Board <b> (3)', 'Press (0)']);
  // Neither this nor the reset below makes the list build its rows again, so the new text shows
  // that the row itself listens to its model and its counted collection.
  board.set({ name: 'Committee' });
  members.reset();
  expect(texts()[0]).toBe('Committee (0)');
  list.el.querySelectorAll<HTMLElement>('.listItem')[1]!.click();
  expect(onClick).toHaveBeenCalledExactlyOnceWith(press);
  collection.remove(board);
  expect(texts()).toEqual(['Press (0)']);
});
