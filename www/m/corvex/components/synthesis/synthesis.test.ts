/*
 * Checks the annex list of a document, and the view that offers syntheses to add, against a test
 * platform that runs for the whole file. One synthesis is loaded before the tests and shared by
 * the first two, so the order matters: the first removes its second annex for good, while the next
 * one relies on the first annex, which stays. Each test mounts its views in the page's body, which
 * is emptied afterwards.
 */
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../platform/testing';
import AddSynthesisView from '@/corvex/components/document-viewer-generic/views/add-synthesis.view';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import '@/corvex/stores/documents/capitalized-document.store';
import { Region } from '@/lib/mvc';
import { docToolbarChannel, mainChannel, ventChannel } from '@/message-channels';
import AnnexeList from './views/synthesis.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
let synthesis: CapitalizedDocument;
beforeAll(async () => {
  platform = await startPlatform();
  const found = await mainChannel.request('store:capitalized-document:getCollection', {
    filters: { doctype: 'syn' },
  });
  synthesis = await mainChannel.request('store:capitalized-document:getItem', { id: found.first()!.id! });
});
afterAll(() => platform.close());
afterEach(() => document.body.replaceChildren());

/**
 * Mounts the list through a region in the real document rather than just rendering it. Further
 * options are spread last, so a test can override the model's own annexes.
 */
function show(model: CapitalizedDocument, options: object = {}) {
  const view = new AnnexeList({ model, annexes: model.get('annexes'), ...options });
  new Region({ el: document.body.appendChild(document.createElement('main')) }).show(view);
  return view;
}
/**
 * Reads the first cell of each row, the one that holds the number of the annex.
 */
const rows = ({ el }: AnnexeList) =>
  [...el.querySelectorAll('tbody tr')].map((row) => row.firstElementChild!.textContent.trim());
const button = ({ el }: AnnexeList, action: string) =>
  el.querySelectorAll<HTMLElement>(`[data-action="${action}"]`);

it('takes a document out of a synthesis, unless the platform refuses', async () => {
  const view = show(synthesis);
  const changed = vi.fn();
  ventChannel.on('synthesisChange', changed);
  const [first, second, third, ...others] = synthesis.get('annexes')!;
  expect(rows(view)).toHaveLength(others.length + 3);

  // The failure hits one request only: the same click a few lines further down succeeds.
  await platform.fail({ path: 'ajax.php', status: 500 });
  button(view, 'delete')[1]!.click();
  await vi.waitFor(() => expect(document.querySelector('.snack-bar--error')).not.toBeNull());
  // A refused removal must leave the count as it was and tell nobody.
  expect([synthesis.get('nbAnnexes'), changed.mock.calls]).toEqual([others.length + 3, []]);

  button(view, 'delete')[1]!.click();
  await vi.waitFor(() => expect(changed).toHaveBeenCalledWith(synthesis.id));
  expect(synthesis.get('annexes')).toEqual([first, third, ...others]);
  // The remaining rows are numbered anew, so what was third now reads 2.
  expect([rows(view)[1], synthesis.get('nbAnnexes')]).toEqual(['2', others.length + 2]);
  const again = await mainChannel.request('store:capitalized-document:getItem', {
    id: second!.id,
    useCache: false,
  });
  // Reads the other end of the link past the cache, which shows that the platform has parted the
  // two as well.
  expect(again.get('annexes')!.map(({ id }) => id)).not.toContain(synthesis.id);
});

it('asks the toolbar to add a document that can be edited', async () => {
  const article = await mainChannel.request('store:capitalized-document:getItem', {
    id: synthesis.get('annexes')![0]!.id,
  });
  const asked = vi.fn();
  docToolbarChannel.on('synthesis:addSynthesis', asked);
  show(article).el.querySelector<HTMLElement>('.js-attach button')!.click();
  expect(asked).toHaveBeenCalledWith(article.id);
  // A synthesis gets no button, even if it can be edited, nor does an article once the global of
  // the phone app exists.
  expect(show(synthesis).el.querySelector('.js-attach button')).toBeNull();
  vi.stubGlobal('cordova', {});
  expect(show(article).el.querySelector('.js-attach button')).toBeNull();
  vi.unstubAllGlobals();

  const documentViewer = { rubrique: '3', addSynthese: vi.fn() };
  const classic = show(article, { documentViewer, docTitle: 'Title' });
  expect(classic.el.className).toContain('hidden');
  // The title is changed after the view was made, to show that the model's current title wins over
  // the given docTitle.
  article.set({ title: 'Corrected' });
  classic.addSynthesis();
  expect(documentViewer.addSynthese).toHaveBeenCalledWith(article.id, '3', 'Corrected');
});

it('offers the syntheses that the document isn’t in yet', () => {
  const synthese = Array.from({ length: 10 }, (_, id) => ({ id, title: `<${id}>` }));
  const list = (excludeMySynthesis: number[]) =>
    new AddSynthesisView({ f_doc: 1, synthese, excludeMySynthesis }).render();
  // Ten syntheses less one excluded leave nine options, and the first of them, 1, is selected.
  const some = list([0]);
  expect([some.getSelected(), some.el.querySelector('select')!.size, some.$('option').length]).toEqual([
    '1',
    9,
    9,
  ]);
  // Three are left here, yet the select keeps a height of four rows.
  expect(list([0, 1, 2, 3, 4, 5, 6]).el.querySelector('select')!.size).toBe(4);
  const none = list(synthese.map(({ id }) => id));
  expect([none.getSelected(), none.$('select').length]).toEqual([undefined, 0]);
});
