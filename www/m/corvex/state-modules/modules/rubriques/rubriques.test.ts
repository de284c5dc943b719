/*
 * Checks the section tree's store module and the section lists against a test platform, looking at
 * both the resulting state and the requests sent. The store is shared and not reset between tests,
 * so they depend on their order: later ones use the top sections and paths that earlier ones
 * loaded. The list of sent requests, in contrast, is emptied before each test.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { startPlatform } from '../../../../../../platform/testing';
import '@/corvex/stores/documents/capitalized-document.store';
import { mainChannel } from '@/message-channels';
import { pinia } from '@/lib/vue';
import store from '@/corvex/state-modules/store';
import { useRubriques } from './rubriques';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform();
});
// Emptied in place, so indexes and whole-list comparisons cover one test's requests only. `void`
// drops the removed entries, since Vitest would take a returned function for a cleanup.
beforeEach(() => void platform.sent.splice(0));
afterAll(() => platform.close());

const state = useRubriques(pinia);

it('the section tree grows as sections open, and knows the way to each', async () => {
  // No entry has the id 0, so the children become the top of the tree instead of being hung below
  // a parent.
  await expect(store.dispatch('rubriques/lazyLoad', { rubriqueId: 0 })).resolves.toHaveLength(12);
  expect(platform.sent[0]!.url).toBe(
    '/rubriques-tree?mod=main&start_rub=0&action=get_json_tree&check=false&count=1&count_type=rub' +
      '&allow_multiple=false&allow_read_only=false&allow_create=1&allow_root=1&selector=1&no_expand=false&depth=1',
  );
  const [energy] = state.tree;
  const [wind] = await store.dispatch('rubriques/lazyLoad', { rubriqueId: energy!.id });
  expect(state.tree[0]!.children![0]).toEqual(wind);
  // The getter returns a function that reads the state when it is called, so it can be fetched
  // once and used for several ids.
  const getNames = store.getters['rubriques/getRubriqueNamesPath'];
  expect(getNames(wind!.id)).toEqual(['Energy', 'Offshore wind']);
  expect(getNames(999)).toBeUndefined();

  // An empty answer is stored as an empty `children` before the error is thrown, and the `finally`
  // still sets the status back to `done`.
  await expect(store.dispatch('rubriques/lazyLoad', { rubriqueId: wind!.id })).rejects.toThrow('no children');
  expect(state.treeStatus).toBe('done');
});

it('sections found by name or id are known with their way from the top, and stay in the tree', async () => {
  const [energy] = state.tree;
  await store.dispatch('rubriques/filterSearch', { filter: 'solar' });
  await store.dispatch('rubriques/pathToRoot', { rubriquesIds: [160] });
  expect(store.getters['rubriques/getRubriqueNamesPath'](102)).toEqual(['Energy', 'Solar power']);
  expect(store.getters['rubriques/getRubriqueNamesPath'](160)).toEqual([
    'Regulation and trade',
    'Trade agreements',
  ]);
  // Identity is compared, not content: if a search replaced a known entry, children loaded later
  // would be hung on an object that the tree doesn't hold.
  expect(state.rubriquesById[energy!.id]).toBe(energy);
});

it('a created section stands below its parent', async () => {
  const request = { rubriqueName: 'Tidal power', parentRubriqueId: 1 };
  await store.dispatch('rubriques/createRubrique', request);
  const created = state.tree[0]!.children!.at(-1)!;
  expect(created).toMatchObject({ name: 'Tidal power', allowWrite: true });

  // One of the same name that was there before is another one.
  const [parentRubriqueId] = state.rubriquesPathIdsById[160]!;
  const alike = { rubriqueName: 'Trade agreements', parentRubriqueId: parentRubriqueId! };
  // Only the first POST fails, so the same request made again goes through and has to yield a new
  // section, not the existing 160.
  await platform.fail({ path: '^/rest/rubriques', method: 'POST', status: 500, times: 1 });
  await expect(store.dispatch('rubriques/createRubrique', alike)).rejects.toMatchObject({ status: 500 });
  await store.dispatch('rubriques/createRubrique', alike);
  expect(state.rubriquesById[parentRubriqueId!]!.children!.at(-1)!.id).not.toBe(160);
});

it('a document that comes back after it was filed elsewhere shows its new sections', async () => {
  const read = () =>
    mainChannel.request('store:capitalized-document:getItem', { id: 1471, withRubrique: true });
  // Reading the document before it is filed makes the later read one of a document that was
  // already fetched; sections from that first answer would fail the test.
  await read();
  const filing = { documentId: 1471, rubriquesIds: [3, 4] };
  await store.dispatch('rubriques/submitDocumentSetRubriques', filing);
  expect((await read()).get('rubriques').pluck('id').map(Number)).toEqual([3, 4]);
});

it('lists of sections ask for the top ones, for children, or for some by their ids', async () => {
  const names = async (request: object) =>
    (await mainChannel.request('store:rubrique:getCollection', request)).map((rubrique) =>
      rubrique.get('name'),
    );
  expect(await names({ parentId: 0 })).toHaveLength(12);
  expect(await names({ parentId: 2 })).toHaveLength(5);
  expect(await names({ ids: [1, 101] })).toEqual(['Energy', 'Offshore wind']);
  // The parent 0 is left out of the query, while 2 is sent as `parent_id` and several ids are
  // joined by commas.
  expect(platform.sent.map(({ url }) => url)).toEqual([
    '/rubriques?with_has_children=true&perPage=null',
    '/rubriques?with_has_children=true&parent_id=2&perPage=null',
    '/rubriques?with_has_children=true&id=1,101&perPage=null',
  ]);
});
