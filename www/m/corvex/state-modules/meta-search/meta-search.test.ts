/*
 * Exercises the search store and its filters against a test platform, with the real stores
 * answering on the channels. One store instance serves all the tests, so those that use it open a
 * search of their own before they check it. They look at the store's state, at the requests that
 * the platform recorded and at the navigations collected here. Routing is replaced by simple
 * replies, which build an address from the parameters of a search.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Consts } from '@/consts';
import { startPlatform } from '../../../../../platform/testing';
import '@/corvex/stores/hashtag.store';
import '@/corvex/stores/meta-search.store';
import '@/corvex/stores/rubrique.store';
import '@/corvex/stores/user.store';
import '@/corvex/stores/user-request.store';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { PageableCollection } from '@/lib/mvc';
import { addUrlParams, parseQueryString } from '@/lib/helpers-urls';
import { mainChannel, ventChannel } from '@/message-channels';
import store from '@/corvex/state-modules/store';
import concept from './filters/concept.filter';
import domain from './filters/domain.filter';
import language from './filters/language.filter';
import source from './filters/source.filter';
import { filterNamesOf } from './filters-bank';
import { useFiltersBank, useMetaSearch } from './meta-search';
import { useUserRequests } from './user-requests';

let platform: Awaited<ReturnType<typeof startPlatform>>;
let search: ReturnType<typeof useMetaSearch>;
const navigations: object[] = [];

beforeAll(async () => {
  platform = await startPlatform();
  // `searchTabs` looks for the entity type among the keys of this graph, so without its entry the
  // `entities` tab would not exist and `searchTab` would fall back to `docs`.
  const graph = Object.fromEntries(Object.values(Consts).map((type) => [String(type), {}]));
  mainChannel.reply('states:getRoutingDefinitionGraph', () => graph);
  // The whole configuration goes into the address, so two searches with different route data have
  // different URLs.
  mainChannel.reply('controller:buildUrlForState', (_type, _id, cfg) => `/search${addUrlParams(cfg!)}`);
  // Nothing navigates here; the requests are only collected, so a test can see what `updateRoute`
  // asked for.
  ventChannel.on(Events.STATES_NAVIGATE, (request) => navigations.push(request));
  const filters = 'truth author hashtag section concept relevance status'.split(' ');
  App.qivConfig = {
    rights: { userRights: { onto: { view: true } } },
    metasearch: {
      datasources: { press: { label: 'Press' } },
      filters: { documents: Object.fromEntries(filters.map((name) => [name, true])) },
    },
  };
  // The page's code comes before the configuration, which its state begins with.
  search = useMetaSearch();
});
afterAll(() => platform.close());
// Emptied in place, as the listener keeps pushing to this same array.
beforeEach(() => {
  navigations.length = 0;
});

/**
 * Filters anew at each call, since the platform adds to its list while a test runs.
 */
const requests = () => platform.sent.filter(({ url }) => url.startsWith('/capitalized-documents?'));

/** Opens a search as the page does. */
function open(params: Parameters<typeof search.initFromRouting>[0]): void {
  // `reset` within this call also cancels a delayed search that an earlier test may have left.
  search.initFromRouting(params);
  // While `shownAs` is unset, `needsNewAddress` answers false and no navigation would be asked
  // for.
  search.shownAs = Consts.TYPE_META_SEARCH;
}

it('the address of a search opens the same search again', () => {
  const archiveConf = { sliderValue: 'advanced', from: '1700000000', to: '' };
  open({
    filters: { query: 'a&b,c', section: ['12'], type: 'Entity', idx: 'press' },
    archiveConf,
    page: 'entities',
  });
  // `idx` outranks `type` in `reset`: `press` becomes the search type, and as a data source it
  // gives the indexed document type although the filters said `Entity`.
  const { routeData, searchModelType } = search;
  expect([searchModelType, search.searchTab]).toEqual([Consts.TYPE_INDEXED_DOCUMENT, 'entities']);
  const address = addUrlParams(routeData);
  // An empty search comes between, so what is compared next can stem from the address alone.
  open({});
  expect(search.filters).toEqual({});
  open(parseQueryString(address) as never);
  expect(search.routeData).toEqual(routeData);
  expect(addUrlParams(search.routeData)).toBe(address);

  // Several values are joined by commas in the address, so the quoted phrase with its own comma
  // must come back as one value, beside `solar`, and not as two halves.
  const filters = { query: ['"Paris, Texas"', 'solar'], author: ['24', '25'] };
  open({ filters });
  open(parseQueryString(addUrlParams(search.routeData)) as never);
  expect(search.filters).toEqual(filters);
});

it('filters go to the server under the names and in the form that it knows', () => {
  open({ filters: { type: 'CapitalizedDocument' } });
  const add = (type: string, ...values: (string | number)[]) =>
    search.updateSearchParams({ addFilter: values.map((value) => ({ type, value })) });
  // The string `'3'` equals the number 3 as a filter value, so the request holds 3 once.
  add('relevance', 3, 4, '3');
  add('section', 12);
  // One filter feeds three request keys: the id `7` goes to `hashtagIds`, the single tag to
  // `hashtag`, and the expression with `OR` to `query`.
  add('hashtag', '7', '#solar', '#tide OR #wave');
  // `WIND` differs from `Wind` by case alone and isn't added again.
  add('query', 'Wind', 'WIND');
  // Concepts are sent as query words too. `storeFilters` merges them without duplicates, so this
  // `Wind` joins the one above and just `Sun` is new.
  add('concept.ontology.subjects', 'Wind', 'Sun');
  // A name without a known filter is passed on unchanged.
  add('unknown', 'x');
  expect(search.storeFilters).toEqual({
    pertinence: [3, 4],
    rubrique: [12],
    hashtagIds: ['7'],
    hashtag: ['#solar'],
    query: ['#tide OR #wave', 'Wind', 'Sun'],
    unknown: ['x'],
    type: 'CapitalizedDocument',
    idx: 'CapitalizedDocument',
  });
  // Both changes find their value whatever its case. `wind` removes `Wind`, and the new hashtag
  // takes the place of the old one, between `7` and the expression.
  search.updateSearchParams({
    removeFilter: [{ type: 'query', value: 'wind' }],
    replaceFilter: [{ type: 'hashtag', initialValue: '#SOLAR', newValue: '#wind' }],
  });
  // Removing the last value removes the filter's key as well, instead of leaving an empty list.
  expect(search.filters).not.toHaveProperty('query');
  expect(search.filters.hashtag).toEqual(['7', '#wind', '#tide OR #wave']);
});

it('searches once for a burst of changes, and writes the address before it asks', async () => {
  open({ filters: { type: 'CapitalizedDocument' }, archiveConf: { sliderValue: 'all' } });
  // Just these two timers are faked: they drive the search delay by hand.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Requests of earlier tests stay in the platform's list, so the number is compared with this
  // one.
  const before = requests().length;
  // Each change restarts the delay of 1500 ms. The second comes at 1000 and its wait would end at
  // 2500, so nothing has happened at 2000; the 600 ms further down lead to 2600 and start one
  // search.
  for (const value of ['solar', 'power']) {
    search.updateSearchParams({ addFilter: [{ type: 'query', value }] });
    vi.advanceTimersByTime(1000);
  }
  expect(navigations).toEqual([]);
  vi.advanceTimersByTime(600);
  vi.useRealTimers();
  // Checked without waiting: `searchResults` asks for the navigation before it first awaits
  // anything.
  expect(navigations).toMatchObject([
    { componentContext: true, cfg: { filters: { query: ['solar', 'power'] } } },
  ]);
  // Opening sets the key to 0, and it rises when results are put in place, so this waits for the
  // answer.
  await vi.waitFor(() => expect(search.searchRenderKey).toBeGreaterThan(0));
  expect(requests()).toHaveLength(before + 1);
  expect(requests().at(-1)!.url).toContain('q[]=solar&q[]=power');
  // The saved request must hold the new address, although the browser was only asked to navigate
  // to it.
  expect(search.currentUserRequest?.get('config')?.portal_route).toContain('filters[query]=solar%2Cpower');
  expect(search.getTotalResults()).toBeGreaterThan(0);
  expect(search.currentUserRequest?.get('name')).toBe('solar power');
  expect(Object.keys(useFiltersBank().getVisibleFiltersBank)).toEqual(
    expect.arrayContaining(['author', 'concept.ontology.subjects']),
  );
  expect(useFiltersBank().getVisibleFiltersBank).not.toHaveProperty('query');
});

it('shows the answer to the latest search, and says when there is none', async () => {
  open({ filters: { type: 'CapitalizedDocument', query: 'solar' } });
  // Left running on purpose. The change of type raises the search count, so the answer to this
  // search must be dropped whenever it arrives.
  const slow = search.searchResults();
  await search.changeSearchType(Consts.TYPE_DASHBOARD);
  await slow;
  await vi.waitFor(() => expect(search.searchResultsFirstLoading).toBe(false));
  expect(search.searchResultsCollection.url()).toContain('/dashboards');
  // A change of type keeps the words of the query and nothing else; the type itself isn't kept
  // among the filters.
  expect(search.filters).toEqual({ query: ['solar'] });

  // Held to show that a failed search leaves the former results in place.
  const { searchResultsCollection } = search;
  await platform.fail({ path: '^/rest/dashboards', status: 500 });
  // The returned promise doesn't reject when the request fails; the store notes the failure in its
  // state.
  await search.searchResults();
  expect(search).toMatchObject({ searchFailed: true, failureReason: '', searchResultsLoading: false });
  expect(search.searchResultsCollection).toBe(searchResultsCollection);
  // With this status the platform's message reaches the store as the reason, while the failure
  // above left the reason empty.
  await platform.fail({ path: '^/rest/dashboards', status: 400 });
  await search.searchResults();
  expect(search.failureReason).toBe('This failure was ordered.');
});

it('who comes back to a page of results that has gone meanwhile sees the last one', async () => {
  // The noted paging is taken up only during a move through the history, and only if the noted URL
  // is that of the search.
  mainChannel.reply('states:isNavigatingThroughHistory', () => true);
  const solar = { filters: { type: 'CapitalizedDocument', query: 'solar' } };
  // Opened first to learn the URL that the history entry has to carry.
  open(solar);
  window.history.replaceState(
    { results: { url: search.url, paging: { currentPage: 99, pageSize: 10 } } },
    '',
  );
  // This second opening reads the entry. Page 99 lies beyond the last page, so `searchResults`
  // goes on to fetch the last one before it shows the results.
  open(solar);
  await search.searchResults();
  const { state, length } = search.searchResultsCollection as PageableCollection;
  expect([state.currentPage, length > 0]).toEqual([state.lastPage, true]);
  // The reply and the history entry would otherwise affect the searches that later tests open.
  mainChannel.stopReplying('states:isNavigatingThroughHistory');
  window.history.replaceState(null, '');
});

it('marks each word of the query, and offers other values beside a chosen one', async () => {
  // The prefix `title:`, the operator and the quotes must all be gone from the highlights, and the
  // phrase is marked as two words.
  open({ filters: { type: 'CapitalizedDocument', query: 'title:solar AND "wind power"', author: '24' } });
  await search.searchResults();
  expect(search.highlights).toEqual(['solar', 'wind', 'power']);
  // Set directly rather than by an action, so no delayed search is started beside the one that is
  // awaited.
  search.filters = { author: ['24'] };
  await search.searchResults();
  expect(search.getStatValuesByFilter('author').length).toBeGreaterThan(1);

  // Results that were captured or deleted are no longer counted once the page has been read again.
  search.searchStats = {};
  // Reading a page triggers `sync` on the collection, and its handler fills the statistics that
  // were emptied just before.
  await search.searchResultsCollection.getPage(1);
  expect(search.getStatValuesByFilter('author').length).toBeGreaterThan(1);
});

it('the period is that of the address, then of the saved search, which covers all times if it names none', () => {
  const period = () => [search.archiveModeValues, search.archiveModeValuesValidate];
  open({ filters: { type: 'CapitalizedDocument' }, archiveConf: { sliderValue: 'sixMonth' } });
  expect(period()).toMatchObject(Array(2).fill({ sliderValue: 'sixMonth' }));
  // The saved search has filters but no period. No asked period is passed either, so the store
  // applies the saved one without comparing, and an empty period reads as `all`.
  search.setSearchResults(new PageableCollection([], { extra: { userRequest: { id: 999, filters: {} } } }));
  expect(period()).toMatchObject(Array(2).fill({ sliderValue: 'all' }));
});

it('a period for one search alone ends with it, unless the user chooses one there', () => {
  const filters = { type: 'CapitalizedDocument' };
  const once = { filters, archiveConf: { sliderValue: 'all' }, periodOnce: true };
  const period = () => search.archiveModeValues.sliderValue;
  open({ filters, archiveConf: { sliderValue: 'sixMonth' } });
  // Opened twice because the second time must not take the passing `all` for the usual period;
  // `usualPeriod` still holds `sixMonth` from the first.
  open(once);
  open(once);
  expect(period()).toBe('all');
  // Without a period of its own, the search falls back to the usual one.
  open({ filters });
  expect(period()).toBe('sixMonth');
  open(once);
  // A period chosen by the user clears `usualPeriod`, so the next search keeps `twoYear` and
  // doesn't return to `sixMonth`.
  search.updateSearchParams({ archiveMode: { sliderValue: 'twoYear' } });
  open({ filters });
  expect(period()).toBe('twoYear');
});

it.each([
  [Consts.TYPE_CAPITALIZED_DOCUMENT, 'myContrib truth author query'],
  [Consts.TYPE_ENTITY, 'query'],
  [Consts.TYPE_ROI_SOURCE, 'author hashtag language section scenario source status doctype query'],
  ['', 'query'],
])('"%s" has the filters that it allows and the platform chose', (type, names) => {
  const { qivConfig } = App;
  // `foo` is chosen but is no known filter, and `hashtag` is turned off; neither appears for
  // documents. The source type lists `hashtag` all the same, as this choice doesn't govern it.
  const documents = { truth: true, author: true, foo: true, hashtag: false };
  App.qivConfig = { metasearch: { filters: { documents } } };
  expect(filterNamesOf(type).join(' ')).toBe(names);
  // Other tests share this configuration, so it is put back.
  App.qivConfig = qivConfig;
});

it('says in words what a saved search looks for, and lets no markup through', async () => {
  // The expected sentences contain translation keys, not translated words.
  await i18next.init({ lng: 'en' });
  const requests = useUserRequests();
  const user = (await mainChannel.request('store:user:getCollection')).first()!;
  // Covers what is left out and how values are joined: words are linked by `AND`, authors by `OR`.
  // Author 0 reads as "none", whereas section 0, the status `all` and the period `all` add
  // nothing.
  const filters = {
    search: 'solar,<b>wind</b>',
    'filter.author': `${user.id},0`,
    status: 'all',
    'filter.rubrique': '0,101',
    archiveConf: { sliderValue: 'all' },
  };
  // Has to finish first: the sentence is built synchronously from the names that this loads.
  await store.dispatch('userRequests/fetchDataForUserRequest', filters);
  expect(requests.getFiltersInBooleanLanguage(filters)).toBe(
    `(solar AND &lt;b&gt;wind&lt;/b&gt;) AND (${user.get('presentationName')} OR main:search-filters.none) AND Offshore wind`,
  );
  // No record has the id 9999, so each kind has its own text for what is gone. `#solar` is its own
  // label and needs no record.
  const deleted = { 'filter.rubrique': '9999', 'filter.hashtag': '9999,#solar', 'filter.source': '9999' };
  await store.dispatch('userRequests/fetchDataForUserRequest', deleted);
  const gone = (kind: string) => `main:search-filters.unavailable.${kind}`;
  expect(requests.getFiltersInBooleanLanguage(deleted)).toBe(
    `${gone('section')} AND (${gone('hashtag')} OR #solar) AND ${gone('source')}`,
  );
  // With `true` the answer is markup with icons; the `s` flag lets the pattern run across line
  // breaks.
  expect(String(requests.getFiltersInBooleanLanguage({ pertinence: '3' }, true))).toMatch(
    /icon-star".*<\/i>3<\/span>/s,
  );
});

it.each([concept.create('ontology'), domain, language, source])(
  'the filter "$name" finds its options whatever the case of what is typed',
  ({ optionsFromStats }) => {
    // The keys double as labels, except for the language filter, which names the language itself.
    const entries = ['fr', 'de'].map((key) => ({ key, label: key, count: 1 }));
    // The second text differs by case and by a trailing space, and must still find exactly one
    // option.
    for (const text of ['fr', 'FR ']) expect(optionsFromStats!(entries, text)).toHaveLength(1);
  },
);

it.each([domain, source])('the filter "$name" names the documents that have none', async (bank) => {
  await i18next.init({ lng: 'en' });
  const none = 'main:search-filters.none';
  // The count comes with an empty label, so the name must follow from the key 0.
  expect(bank.optionsFromStats([{ key: 0, label: '', count: 2 }])).toMatchObject([{ value: 0, label: none }]);
  expect(bank.getFilterLabel(0)).toBe(none);
});
