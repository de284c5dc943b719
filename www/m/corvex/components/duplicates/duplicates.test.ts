/*
 * Exercises the handling of duplicates against a started test platform: the shared state, the
 * rules on rights and scores, the merge dialog and the names on chips. One document with an exact
 * duplicate is picked at the start and serves the tests that need real data. The state lives in
 * one store that outlasts a single test, so tests that depend on its content load or initialise it
 * first. Mounted components are destroyed after each test.
 */
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { h, type Component } from 'vue';
import { startPlatform } from '../../../../../platform/testing';
import { Consts } from '@/consts';
import CapitalizedDocumentDuplicate from '@/corvex/models/documents/capitalized-document-duplicate.model';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type { DocumentPermissions } from '@/corvex/models/documents/document.model';
import { useDuplicate } from '@/corvex/state-modules/modules/documents/duplicate';
import store from '@/corvex/state-modules/store';
import '@/corvex/stores/documents/capitalized-document.store';
import '@/corvex/stores/hashtag.store';
import '@/corvex/stores/rubrique.store';
import '@/corvex/stores/source.store';
import { createComponent, pinia, type ComponentHandle } from '@/lib/vue';
import { mainChannel } from '@/message-channels';
import { loadDuplicates } from './load';
import MergeActionDialog from './MergeActionDialog.vue';
import MergeItem from './MergeItem.vue';
import { operationsFor, scoreColor, similarityOf } from './pairs';

let platform: Awaited<ReturnType<typeof startPlatform>>;
let original: CapitalizedDocument;
const state = useDuplicate(pinia);

beforeAll(async () => {
  platform = await startPlatform();
  // Asked without an id, unlike in the later tests, in order to find a document that has a
  // duplicate of the pure type at all. Its master becomes the document under test.
  const all = await mainChannel.request('store:capitalized-document-duplicate:getCollection');
  original = all
    .find((pair) => pair.get('duplicateType') === Consts.DUPLICATE_TYPE_PURE)!
    .get('article_master');
});
afterAll(() => platform.close());

let handle: ComponentHandle | undefined;
/**
 * The place is attached to the page because the tests search the whole document, and the handle is
 * kept for the cleanup after the test.
 */
const mount = (component: Component, props: Record<string, unknown>) => {
  const place = document.body.appendChild(document.createElement('div'));
  handle = createComponent(component, props);
  handle.mount(place);
  return place;
};
afterEach(() => {
  handle?.destroy();
  // Also removes what a component has put elsewhere in the body, which the next test's queries
  // would otherwise find.
  document.body.replaceChildren();
});

it('keeps what the reader decides about each duplicate, until another document is shown', async () => {
  await loadDuplicates(original);
  const [pair] = state.allByType[Consts.DUPLICATE_TYPE_PURE] as Parameters<typeof similarityOf>;
  expect(state.getOperation(pair)).toBe('none');
  // The later decision replaces the earlier one, so 'delete' remains. The call without an id that
  // follows must leave no entry.
  for (const operation of ['merge', 'delete'] as const) state.setOperation({ id: pair.id, operation });
  state.setOperation({ id: undefined, operation: 'merge' });
  expect(state.operations).toEqual({ [pair.id!]: 'delete' });

  await store.dispatch('duplicate/updateUrlList', { id: original.id!, urlList: ['https://a.example', ''] });
  // The empty address is dropped, and the remaining one carries its position in the list.
  expect(state.allByType[Consts.DUPLICATE_TYPE_URL]).toEqual([{ url: 'https://a.example', index: 0 }]);

  // Deliberately not awaited: another document is shown while the save is under way. When the
  // answer arrives, it must not replace the new document's addresses.
  const save = state.updateUrlList({ id: original.id!, urlList: ['https://late.example'] });
  const documentModel = new CapitalizedDocument({ id: 1 });
  state.init({ documentModel, documentScore: 0, duplicates: {}, urlList: ['https://b.example'] });
  await save;
  expect([state.operations, state.getUrlList()]).toEqual([{}, ['https://b.example']]);
});

it('offers only what the reader may do', () => {
  const withRights = (permissions: DocumentPermissions) => new CapitalizedDocument({ permissions });
  // In this order: may edit the listed document, may have a duplicate decided upon, may merely
  // view.
  const [mine, slave, other] = [{ edit: true }, { editduplicateslave: true }, { view: true }].map(withRights);
  const { DUPLICATE_TYPE_PURE: pure, DUPLICATE_TYPE_MIRROR: mirror } = Consts;
  // Both rights are needed, so the last two cases, which lack one each, offer nothing. The mirror
  // type differs from the pure one only by the missing 'merge'.
  expect([
    operationsFor(mine, slave!, pure),
    operationsFor(mine, slave!, mirror),
    operationsFor(other, slave!, pure),
    operationsFor(mine, other!, pure),
  ]).toEqual([['none', 'merge', 'delete'], ['none', 'delete'], [], []]);
});

it('tells how alike documents are', () => {
  // The limits belong to the lower colour: 50 is still yellow and 80 still orange, while 50.5 and
  // 80.5 move on to the next.
  expect([0, 50, 50.5, 80, 80.5].map(scoreColor)).toEqual([
    '#8ad18d',
    '#fabf2d',
    '#f28d1a',
    '#f28d1a',
    '#d32f2e',
  ]);
  // The level is truncated before it is compared, so 100.5 counts as 100 and is shown, whereas 101
  // gives an empty text.
  const texts = [100, 100.5, 101].map((level) => similarityOf(new CapitalizedDocumentDuplicate({ level })));
  expect(texts).toEqual(['100 %', '100.5 %', '']);
});

it('merges with the values that the reader has left', async () => {
  const confirmed = vi.fn();
  const { article_master: one, article_duplicate: other } = (
    await mainChannel.request('store:capitalized-document-duplicate:getCollection', { id: original.id! })
  ).first()!.attributes;
  const serverOptions = { keep: one.id!, merge: [other.id!], delete: [] };
  let dialog!: { show(): void };
  // Captures the dialog's instance, through which the test calls `show` from outside as a parent
  // component would.
  const ref = (instance: unknown) => (dialog = instance as typeof dialog);
  mount({ render: () => h(MergeActionDialog, { ref, serverOptions, onConfirmMergeAction: confirmed }) }, {});
  // A function rather than a stored element, so that each use finds the button that is in the page
  // at that moment.
  const save = () => [...document.querySelectorAll<HTMLButtonElement>('.mdc-dialog__actions button')].at(-1)!;
  // Arranged before the dialog is shown, so that its first reading fails. The button in the alert
  // then reads again, this time with success.
  await platform.fail({ path: '/prepare-merge', status: 500 });
  dialog.show();
  await vi.waitFor(() => expect(document.querySelector('.merge-dialog [role="alert"]')).not.toBeNull());
  expect(save().disabled).toBe(true);
  document.querySelector<HTMLElement>('.merge-dialog [role="alert"] button')!.click();
  // The hashtags, of which the two have some in common
  const icons = () =>
    document.querySelectorAll<HTMLElement>('.merge-form > :first-child .q-chip__icon--remove');
  // More than one hashtag is needed, so that some are left after one has been removed.
  await vi.waitFor(() => expect(icons().length).toBeGreaterThan(1));
  const count = icons().length;
  icons()[0]!.click();
  // Of two statuses, one has to go.
  document.querySelector<HTMLElement>('.merge-form__hint ~ * .q-chip__icon--remove')?.click();
  // Saving stays disabled while a field that takes a single value still has two, so this also
  // waits for the status to be settled.
  await vi.waitFor(() => expect(save().disabled).toBe(false));
  save().click();
  const [[sent]] = confirmed.mock.calls as [
    [typeof serverOptions & { mergeFields: Record<string, unknown[]> }],
  ];
  expect(sent).toMatchObject(serverOptions);
  expect(sent.mergeFields.hashtag).toHaveLength(count - 1);
  expect(sent.mergeFields.status).toHaveLength(1);
  // The server may have refused it: what was left out stays so, until the reader gives it up.
  for (const expected of [count - 1, count]) {
    // Waits until the dialog has closed; otherwise the icons of the previous showing could satisfy
    // the next check. The first round expects the removed hashtag to be still missing after
    // saving, the second expects it back after cancelling.
    await vi.waitFor(() => expect(icons().length).toBe(0));
    dialog.show();
    await vi.waitFor(() => expect(icons().length).toBe(expected));
    document.querySelector<HTMLElement>('.mdc-dialog__actions button')!.click();
  }
});

it('loses none of two addresses that are added at once', async () => {
  const state = useDuplicate(pinia);
  await loadDuplicates(original);
  const urls = ['https://one.example/', 'https://two.example/'];
  // Both changes start before either has been saved. Each passes a function of the current list;
  // if both worked on the same old list, the later save would drop the other's address.
  await Promise.all(
    urls.map((url) => state.changeUrlList({ id: original.id!, change: (all) => [...all, url] })),
  );
  expect(state.getUrlList().slice(-2)).toEqual(urls);
});

// The patterns demand a name where the value is an id. '30||0' holds source 30 and no scenario, so
// one name without a bar is expected; a key without a filter shows its value unchanged.
it.each([
  ['hashtag', '2', /^#\p{L}/u],
  ['section', '2', /^\p{L}/u],
  ['sourcesAndScenarios', '30||0', /^\p{L}[^|]+$/u],
  ['unknown', 'as it is', /^as it is$/],
])('names the %s %s as the search does', async (filterKey, filterValue, expected) => {
  const place = mount(MergeItem, { filterKey, filterValue });
  await vi.waitFor(() => expect(place.querySelector('.ellipsis')?.textContent).toMatch(expected));
});
