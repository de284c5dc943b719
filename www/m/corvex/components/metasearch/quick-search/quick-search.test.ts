/*
 * Drives the quick search on a started test platform, from a typed text to rows, navigations and
 * filters, and checks the helpers for hashtags, entries and labels directly. `path` plays the
 * contexts that the routing knows, and `navigations` collects what was asked of it; both are
 * emptied before each test, which also gets a new box in a new body.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../../platform/testing';
import App from '@/app';
import { Consts } from '@/consts';
import Dashboard from '@/corvex/models/dashboard.model';
import '@/corvex/stores/dashboard.store';
import '@/corvex/stores/documents/capitalized-document.store';
import '@/corvex/stores/hashtag.store';
import '@/corvex/stores/newsletter.store';
import '@/corvex/stores/widget.store';
import { Events } from '@/events';
import { Region } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { parseQueryAndHashtags } from './query-parts';
import { pruneEntries } from './quick-search-results.view';
import { formatLabel } from './quick-search-scope-container.view';
import QuickSearchView from './quick-search.view';

const { SEARCH_CONTEXT_ALL, TYPE_CAPITALIZED_DOCUMENT, TYPE_DASHBOARD, TYPE_INDEXED_DOCUMENT } = Consts;

let platform: Awaited<ReturnType<typeof startPlatform>>;
let path: { type: string; data?: unknown; cfg?: object }[] = [];
const navigations: { route: string[]; cfg?: { filters: object } }[] = [];

beforeAll(async () => {
  platform = await startPlatform();
  const graph = Object.fromEntries([TYPE_CAPITALIZED_DOCUMENT, TYPE_DASHBOARD].map((type) => [type, {}]));
  mainChannel.reply('states:getRoutingDefinitionGraph', () => graph);
  // The reply looks into `path` when it is called, so a test moves to another page by assigning a
  // new array.
  mainChannel.reply(
    'states:getContextFromType',
    (type) => path.find((entry) => entry.type === type) as never,
  );
  ventChannel.on(Events.STATES_NAVIGATE, (request) => navigations.push(request as never));
});
afterAll(() => platform.close());

let box: QuickSearchView;
/**
 * Looked up on each use, because the box is another one in each test.
 */
const input = () => box.el.querySelector<HTMLInputElement>('.meta-search-input')!;
/**
 * Takes the first menu item whose text starts with the name; when there is none, the click throws
 * and the test fails.
 */
const choose = (name: string) =>
  [...box.el.querySelectorAll<HTMLElement>('.quick-search-scopes .listItem')]
    .find(({ textContent }) => textContent.trim().startsWith(name))!
    .click();

function enter(text: string): void {
  input().value = text;
  // The box listens on its root element, so the event has to bubble to get there.
  input().dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
}

beforeEach(() => {
  navigations.length = 0;
  path = [];
  // Has to be set before the box is shown, since the scope menu reads the data sources while it
  // renders.
  App.qivConfig = { metasearch: { datasources: { press: { label: 'Press' } } } };
  document.body.innerHTML = '<div id="bar"></div>';
  box = new QuickSearchView();
  new Region({ el: '#bar' }).show(box);
});

it('searches everything below the box, and opens what is found there', async () => {
  enter('energy');
  await vi.waitFor(() => expect(box.el.querySelectorAll('.search-result').length).toBeGreaterThan(4));
  // The bar goes only when all groups have settled, so from here on the results are complete.
  await vi.waitFor(() => expect(box.el.querySelector<HTMLElement>('.js-progress')!.hidden).toBe(true));
  expect(platform.sent.some(({ url }) => url.includes('store_query'))).toBe(false);
  // Takes "12" out of a heading such as "Documents (12)". A heading without a count has no match,
  // and the line throws.
  const counted = /\((\d+)\)/.exec(box.el.querySelector('.quick-search-group__title')!.textContent)![1];
  box.el.querySelector<HTMLElement>('.js-more')!.click();
  // `pop` also empties the list, so that the check further down finds the navigation of the row
  // alone.
  expect(navigations.pop()).toMatchObject({ cfg: { archiveConf: { sliderValue: 'all' }, periodOnce: true } });
  expect(Number(counted)).toBeGreaterThan(4);
  enter('energy');
  await vi.waitFor(() => expect(box.el.querySelectorAll('.search-result').length).toBeGreaterThan(4));
  box.el.querySelector<HTMLElement>('.search-result')!.click();
  expect(navigations).toMatchObject([{ route: [TYPE_CAPITALIZED_DOCUMENT], absolute: true }]);
  // The click on a row has closed the drop-down and removed its rows.
  expect([box.opened, box.el.querySelector('.search-result')]).toEqual([false, null]);
});

it('a scope that is chosen without a text waits for one', () => {
  choose('Press');
  expect(navigations).toEqual([]);
  expect(box.el.querySelector('.js-scope-label')!.textContent).toBe('Press');
  enter('wind');
  expect(navigations.at(-1)!.cfg!.filters).toEqual({
    type: TYPE_INDEXED_DOCUMENT,
    idx: 'press',
    query: ['wind'],
  });
});

it('lets the server read hashtags first, and offers a search that it can read', async () => {
  const open = vi.spyOn(SnackBarModule(), 'open').mockReturnValue(undefined as never);
  const search = (text: string) => {
    input().value = text;
    box.triggerSearch(TYPE_CAPITALIZED_DOCUMENT);
  };
  // A single character is refused before the server is asked, so the one navigation awaited below
  // belongs to "#solar".
  search('#');
  search('#solar');
  await vi.waitFor(() => expect(navigations).toHaveLength(1));
  search('acme #solar');
  await vi.waitFor(() => expect(open).toHaveBeenCalled());
  // The refused text has opened nothing: the count is still that of the search before.
  expect(navigations).toHaveLength(1);
  // Plays the click in the snack bar. The blank before the hashtag stays with the text, hence
  // 'acme '.
  open.mock.calls[0]![2]!.onClickAction!();
  expect(navigations.at(-1)!.cfg!.filters).toMatchObject({ query: ['acme ', '#solar'] });
});

it('searches within the topic that is shown, and nowhere else without one', () => {
  const data = new Dashboard({ id: 71, name: 'market WATCH europe', rubriques: ['101'] });
  path = [{ type: TYPE_DASHBOARD, data }];
  const arrive = (type: string) =>
    ventChannel.trigger(Events.STATES_UPDATE_AFTER_NAVIGATE, { type } as never);
  // Until the navigation is announced, the menu item can't be clicked and doesn't bear the name of
  // the topic.
  arrive(TYPE_DASHBOARD);
  choose('Market Watch...');
  expect(box.el.querySelector('.js-scope-label')!.textContent).toBe('Market Watch...');
  // The method is private, hence the cast. Its second argument holds the filters, which the checks
  // below read.
  const search = vi.spyOn(
    box as never as { buildSearchResultsList(): Promise<void> },
    'buildSearchResultsList',
  );
  enter('x');
  expect(search.mock.calls[0]![1 as never]).toMatchObject({
    dashboard: '71',
    rubrique: '101',
    queryContext: 'current',
  });
  path = [];
  arrive(Consts.TYPE_GROUP);
  enter('x');
  // Compares the whole object, so a `dashboard` or `rubrique` left over from the topic would fail
  // here.
  expect(search.mock.lastCall![1 as never]).toEqual({ query: 'x', queryContext: SEARCH_CONTEXT_ALL });
});

it('on a phone the field leads to the search page, and what was written before it was turned can be cleared', () => {
  // The box is already drawn, so its field isn't disabled, just as when a phone is turned.
  vi.spyOn(App, 'isMobileSize').mockReturnValue(true);
  input().value = 'energy';
  const press = (part: string) => box.el.querySelector<HTMLElement>(part)!.click();
  // The cross lies within the field, so this click reaches the handler of the field as well, which
  // must not navigate.
  press('.js-clear');
  expect([input().value, navigations]).toEqual(['', []]);
  press('.meta-search__field');
  expect(navigations).toHaveLength(1);
});

// In "#foo #bar-2" the blank ends the first hashtag and goes to the text, which is then one blank.
// In "#r&d" the "&" ends the hashtag, and "d" no longer belongs to it.
it.each([
  ['acme #foo news', ['acme  news', '#foo']],
  ['#foo #bar-2', [' ', '#foo OR #bar-2']],
  ['#r&d', ['&d', '#r']],
])('"%s" is a text and hashtags', (query, parts) => {
  expect(parseQueryAndHashtags(query)).toEqual(parts);
});

it('shows the groups that a topic can have', () => {
  const entry = (key: string, idx?: string) => ({ key, idx, url: '', type: 'search-type' as const });
  const entries = [TYPE_CAPITALIZED_DOCUMENT, TYPE_DASHBOARD, Consts.TYPE_WIDGET].map((key) => entry(key));
  const all = [...entries, entry(TYPE_INDEXED_DOCUMENT, 'press')];
  const keys = (filters: object) =>
    pruneEntries(all, { query: '', queryContext: null, ...filters }).map(({ key }) => key);
  expect(keys({})).toHaveLength(4);
  // A topic without sections leaves neither documents nor indexes, and topics aren't offered
  // within a topic.
  expect(keys({ dashboard: '1' })).toEqual([Consts.TYPE_WIDGET]);
  expect(keys({ dashboard: '1', rubrique: '2' })).toEqual([TYPE_CAPITALIZED_DOCUMENT, Consts.TYPE_WIDGET]);
  expect(formatLabel('market')).toBe('Market');
});
