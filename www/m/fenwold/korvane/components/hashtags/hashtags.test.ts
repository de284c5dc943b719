/*
 * Runs the hashtag views and actions against a test platform that is started once, so what one
 * test changes or sends is still there for the next. Views are shown inside a form on the page,
 * and after each test their region is destroyed and App.qivConfig emptied. Tests of the
 * administration screen set the rights first and wait for its rows, then click, type or call
 * HashtagActions. The outcome is read from the DOM, the screen's collections and the requests
 * noted in platform.sent; a few tests call plain functions directly.
 */
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../../platform/testing';
import App from '@/app';
import Hashtag from '@/corvex/models/hashtag.model';
import * as classic from '@/lib/classic';
import { i18next } from '@/lib/i18n';
import { Region, type AnyView } from '@/lib/mvc';
import HashtagActions from './hashtag-actions';
import { getNewPageNumber } from './paging';
import { fewestChanged } from './views/admin-hashtag-merge.view';
import AdminHashtagsView from './views/admin-hashtags.view';
import HashtagListView from './views/hashtag-list.view';
import HashtagMultiselectView from './views/hashtag-multiselect.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
let region: Region | undefined;
beforeAll(async () => {
  await i18next.init({ lng: 'en', ns: ['main', 'korvane'] });
  platform = await startPlatform('admin');
});
afterAll(() => platform.close());
afterEach(() => {
  region?.destroy();
  App.qivConfig = {};
});

/**
 * waitFor repeats the callback until it no longer throws, so the callback must contain an
 * expectation; a falsy result alone would end the waiting.
 */
const until = <T>(test: () => T) => vi.waitFor(test, { timeout: 10_000 });

function show<V extends AnyView>(view: V): V {
  // A form, so that FormData can read the hidden fields of the multi-select.
  region = new Region({ el: document.body.appendChild(document.createElement('form')) });
  region.show(view);
  return view;
}

async function showScreen(rights: Record<string, boolean>): Promise<AdminHashtagsView> {
  App.setKORVANEContext(true);
  App.qivConfig = { rights: { userRights: { hashtag: rights } } };
  const screen = show(new AdminHashtagsView());
  await until(() => expect(screen.el.querySelector('tbody input')).toBeTruthy());
  return screen;
}

// The pages are worked out from the rows that are left: 41 less 1 fill exactly two pages, and 81
// less 45 leave 36, again two. The only row leaving gives zero pages, which is raised to page 1.
it.each([
  [41, 3, 1, 2],
  [45, 3, 5, 2],
  [45, 1, 1, 1],
  [1, 1, 1, 1],
  [81, 5, 45, 2],
])('of %i hashtags on page %i, %i leaving show page %i', (totalRecords, currentPage, leaving, page) => {
  expect(getNewPageNumber({ totalRecords, currentPage, pageSize: 20 }, leaving)).toBe(page);
});

it('a merge changes at least the documents of all hashtags but the most used', () => {
  // The most used hashtag is left out of the sum: 60 and 50 make 110 without the 300, and of two
  // equal ones a single 70 remains.
  expect([fewestChanged([60, 300, 50]), fewestChanged([70, 70])]).toEqual([110, 70]);
});

it.each([
  [{ add: true }, ['add-hashtag']],
  [
    { admin: true },
    ['add-hashtag', 'merge-hashtags', 'delete-hashtags', 'edit-hashtag-group', 'delete-hashtag-group'],
  ],
])('the rights %j give their buttons', async (rights, types) => {
  const { el } = await showScreen(rights);
  expect([...el.querySelectorAll('button[id^=btn-]')].map(({ id }) => id)).toEqual(
    types.map((type) => `btn-hashtags-list-${type}`),
  );
});

it('whoever comes back finds his search, or his page, again', async () => {
  const context = { params: 'mod=hashtag' };
  const setContextParams = (params: string) => Object.assign(context, { params });
  // The same context object serves all three screens, so what one writes into its parameters is
  // what the next one reads.
  vi.spyOn(classic, 'getClassicController').mockReturnValue({
    getView: () => ({ getCurrentContext: () => context, setContextParams }),
  } as never);
  const first = await showScreen({});
  await first.rows.getPage(2);
  const secondPage = first.rows.pluck('value');
  region!.destroy();
  const second = await showScreen({});
  expect([second.rows.state.currentPage, second.rows.pluck('value')]).toEqual([2, secondPage]);
  const field = () => document.querySelector<HTMLInputElement>('input[type=search]')!;
  field().value = 'air';
  field().dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  // The search must have reached the parameters before the screen is destroyed, or the third
  // screen would have nothing to restore.
  await until(() => expect(context.params).toContain('q=air'));
  const found = second.rows.pluck('value');
  region!.destroy();
  const third = await showScreen({});
  await until(() => expect(field().value).toBe('air'));
  expect(third.rows.pluck('value')).toEqual(found);
  vi.restoreAllMocks();
});

it('a hashtag loses its group by the empty text', async () => {
  const screen = await showScreen({});
  const hashtag = screen.rows.find((row) => row.has('group'))!;
  screen.selection.select(hashtag);
  await new HashtagActions(screen).setGroupForSelectedHashtags('');
  // The platform keeps the requests of earlier tests too, so the last PATCH is the one meant.
  const sent = platform.sent.findLast(({ method }) => method === 'PATCH')!;
  expect(JSON.parse(sent.body)).toEqual({ value: hashtag.get('value'), group: '' });
  expect([hashtag.get('group'), screen.selection.length]).toEqual([null, 0]);
});

it('the multi-select keeps a hidden field for each hashtag, and a label stands for its group', async () => {
  // Each chosen value has a pair of fields, and the id 7 is repeated in each pair.
  const { el } = show(new HashtagMultiselectView({ selected: [3, 8], hashtagId: 7 }));
  const fields = (name: string) => new FormData(el.closest('form')!).getAll(name);
  expect([fields('tag_values[]'), fields('tag_ids[]')]).toEqual([
    ['3', '8'],
    ['7', '7'],
  ]);
  const input = await until(() => {
    expect(el.querySelector('[role=combobox]')).toBeTruthy();
    return el.querySelector('input')!;
  });
  input.value = 'er';
  input.dispatchEvent(new Event('input'));
  // The hashtags without a group come first, under a key that sorts before any name.
  await until(() => expect(el.querySelector('.hashtag-group')?.getAttribute('data-group')).toBe(' !'));
  const label = el.querySelector<HTMLElement>('[data-group="Buildings and cities"]')!;
  // One hashtag of the group makes three fields. Its label then adds only what is still unchosen,
  // making four, and a second click on it takes both away again, while the list stays open.
  label.closest('li')!.nextElementSibling!.querySelector('span')!.click();
  expect(fields('tag_ids[]')).toHaveLength(3);
  label.click();
  expect([fields('tag_values[]').length, fields('tag_ids[]').length]).toEqual([4, 4]);
  label.click();
  expect([fields('tag_values[]'), input.ariaExpanded]).toEqual([['3', '8'], 'true']);
});

it('the hashtags that a classic page hands over show without a request, and known ones keep their value', () => {
  App.qivConfig = { tags: { hasHashtags: true } };
  Hashtag.findOrCreate({ id: 9001, value: 'known' });
  const tags = [
    { _id: 9001, _value: 'stale' },
    { _id: 9002, _value: 'fresh' },
  ];
  // Compared with the count before, since earlier tests have sent requests of their own.
  const before = platform.sent.length;
  const { el } = show(new HashtagListView({ documentId: 9000, displayTag: true, canView: true, tags }));
  expect(el.textContent).toMatch(/known.*fresh/s);
  expect(platform.sent).toHaveLength(before);
});

it('deleting the last page goes to the one before; a hashtag that could not be deleted stays selected', async () => {
  const screen = await showScreen({ delete: true });
  const { rows, selection } = screen;
  await rows.getLastPage();
  const { currentPage } = rows.state;
  const stubborn = rows.models[0]!;
  // The button can be clicked at once, because this deletion opens its dialog without asking the
  // server for the usage first.
  const deleteSelection = () => {
    new HashtagActions(screen).deleteHashtagsAction();
    document.querySelector<HTMLElement>('.dialog_confirm button')!.click();
  };
  selection.select(rows.models);
  await platform.fail({ path: `/hashtags/${stubborn.id}$`, method: 'DELETE', status: 500 });
  deleteSelection();
  // Full pages and one more row: of the last page only the hashtag that was refused is left, so
  // the page number stays. Once that one goes too, the page is empty and the one before shows,
  // with its 20 rows.
  await until(() => expect(rows.state.totalRecords! % 20).toBe(1));
  expect([selection.models, rows.state.currentPage]).toEqual([[stubborn], currentPage]);
  deleteSelection();
  await until(() => expect(rows).toHaveLength(20));
  expect([selection.length, rows.state.currentPage]).toEqual([0, currentPage - 1]);
});

it('on a platform without hashtags, the tags of a classic page show with their definitions', () => {
  // The configuration is empty here, without hasHashtags, so the definition's name is expected in
  // front of the value.
  const tags = [{ _id: 9003, _value: 'nickel', _tag: { _name: 'Metal' } }];
  const { el } = show(new HashtagListView({ documentId: 9004, displayTag: true, canView: true, tags }));
  expect(el.textContent).toContain('Metal:nickel');
});
