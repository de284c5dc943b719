/*
 * Runs the dialog's content as a user would: it opens with an earlier choice, searches, chooses
 * what was found and confirms. The result must join what was restored with what was added.
 */
import { expect, it, vi } from 'vitest';
import { nextTick } from 'vue';
import { Region } from '@/lib/mvc';
import type { ConceptChoice } from './concept-choice';
import ConceptSelectionView from './conceptSelection.view';

const data = [
  { id: 1, label: 'Oslo', category: 'place', count: 2 },
  { id: 2, label: 'Évora', category: 'place', count: 5 },
  { id: 3, label: 'Acme', category: 'company', count: 9 },
  { id: 4, label: 'Ada', category: 'person', count: 1 },
];

it('restores the choice, and hands over concepts and batches by category', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const onSuccess = vi.fn<(choice: ConceptChoice) => void>();
  const view = new ConceptSelectionView({
    data,
    initSelected: [{ ...data[0]! }],
    initCat: ['place'],
    tops: ['top_|_company_|_7'],
    onSuccess,
  });
  const close = vi.fn();
  view.parentDialog = { close };
  new Region({ el: document.body }).show(view);

  // "evo" has to find "Évora", whatever the case and the accent.
  Object.assign(view.el.querySelector('[type="search"]')!, { value: 'evo' }).dispatchEvent(
    new Event('input'),
  );
  await nextTick();
  view.el.querySelector<HTMLElement>('thead input')!.click();
  view.onSubmit();

  const { category, selectedMap } = onSuccess.mock.calls[0]![0];
  expect([category, close.mock.calls.length]).toEqual([['company', 'place'], 1]);
  // The 7 comes from `tops`. For "place", which has no batch, `dataNbLot` is the smaller of 10 and
  // its 2 records.
  expect(selectedMap).toEqual({
    company: { dataLot: true, dataNbLot: 7, concepts: [] },
    place: { dataLot: false, dataNbLot: 2, concepts: [data[0], data[1]] },
  });
});
