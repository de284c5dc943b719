/*
 * Drives the controller singleton against a started test platform and reads the result from two
 * places: the searches it sends and the filters it stores. The classic page's requestContent is
 * mocked, so a search ends as a plain object in a shared list that is emptied before each test. A
 * test normally calls show first, then adds or removes filters and compares. The controller itself
 * lives on from test to test, and show gives it new stored filters and new chips.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { Qiv } from '@classic/page/controller';
import App from '@/app';
import '@/corvex/stores/bouquet.store';
import '@/corvex/stores/rubrique.store';
import '@/corvex/stores/scenario.store';
import '@/corvex/stores/source.store';
import { getConfig } from '@/lib/helpers/helpers';
import { startPlatform } from '../../../../../../platform/testing';
import DiffChipsSelector from '@/fenwold/korvane/components/diff-chips-selector/diff-chips-selector.view';
import advancedSearch from './diff.advanced-search';
import controller from './diff.controller';
import query from './diff.query';
import { readStoredFilters, type StoredFilters } from './filters';

let platform: Awaited<ReturnType<typeof startPlatform>>;
let chips: DiffChipsSelector;
let searches: Record<string, string>[];

beforeAll(async () => void (platform = await startPlatform()));
afterAll(() => platform.close());
beforeEach(() => {
  searches = [];
  window.Qiv = Qiv;
  Qiv.updateConfig({ CURRENT_MODULE: 'diff' });
  vi.spyOn(Qiv.getView(), 'requestContent').mockImplementation((text) => {
    // Of a repeated key only the last value survives here.
    searches.push(Object.fromEntries(new URLSearchParams(text)));
  });
});
afterEach(() => {
  vi.useRealTimers();
  chips?.destroy();
});

/** Shows the chips of a stored search; the answer waits until they are there. */
function show(stored: StoredFilters = {}): Promise<unknown> {
  App.qivConfig.diff = { diff_search_filters: JSON.stringify(stored) };
  // The spy may still hold calls from an earlier test; uncleared, the wait below would end before
  // these chips are there.
  const loaded = vi.spyOn(controller, 'onChipsViewLoaded').mockClear();
  chips = new DiffChipsSelector();
  document.body.replaceChildren(chips.render().el);
  return vi.waitFor(() => expect(loaded).toHaveBeenCalled());
}

const link = (value: string) => controller.addSearchFilter({ type: 'statusDoctypePagination', value });

it('goes back to the first page with every filter but a page', async () => {
  await show();
  link('nb_docs=50&pg=2');
  link('cx_filter=title&order_by=asc');
  // A key that pagination doesn't know yields no filter, so addSearchFilter returns early: four
  // calls, three searches.
  link('unknown=1');
  // Zero is a valid value, as only null and undefined are refused. It means the root, whose chip
  // stays hidden.
  controller.addSearchFilter({ type: 'section', value: 0, label: 'All' });
  expect(searches).toMatchObject([
    { nb_docs: '50', pg: '2', cx_status: 'all', req: '' },
    { nb_docs: '50', pg: '1', cx_filter: 'title', order_by: 'asc' },
    { id_rubrique: '0' },
  ]);
  expect([getConfig('diff.diff_current_rub'), chips.el.querySelector('.mdc-chip:not([hidden])')]).toEqual([
    0,
    null,
  ]);
});

it('takes the words along that stand in the search box, but not to another page', async () => {
  await show();
  document.body.insertAdjacentHTML('beforeend', '<input class="js-diff-input-search">');
  const box = document.querySelector('input.js-diff-input-search') as HTMLInputElement;
  box.value = ' solar ';
  // A query with pg counts as paging, so addTypedWords is skipped and the box keeps its text,
  // spaces included.
  link('pg=2');
  expect(box.value).toBe(' solar ');
  controller.addAdvancedSearchFilter('sfield=title');
  controller.addSearchFilter({ type: 'section', value: 2, label: 'Mobility' });
  expect(searches.map(({ req }) => req)).toEqual(['', 'solar', 'solar']);
  expect([box.value, readStoredFilters().query]).toEqual(['', ['solar']]);
});

it('keeps an author while pages turn, and forgets him when the menu names none', async () => {
  await show();
  // The last query has both doc_type and cx_status and so counts as the menu; without an author in
  // it, expandListQuery sets the stored 7 to 0.
  for (const text of ['doc_type=0&cx_status=all&cx_author=7', 'pg=2', 'doc_type=0&cx_status=all']) link(text);
  expect(searches.map(({ cx_author }) => cx_author)).toEqual(['7', '7', undefined]);
});

it('waits with the search after a removal for whoever is about to write', async () => {
  await show({ status: 'prop,publie' });
  vi.useFakeTimers();
  controller.removeSearchFilter({ type: 'status', value: 'prop' });
  document.body.insertAdjacentHTML('beforeend', '<div class="rich-text"><textarea></textarea></div>');
  const text = document.querySelector('textarea')!;
  text.focus();
  // Three pauses of 2000 ms pass, and each finds the focus in an editor and starts the next.
  vi.advanceTimersByTime(6000);
  expect(searches).toEqual([]);
  text.parentElement!.className = 'inplace-editor';
  vi.advanceTimersByTime(2000);
  expect(searches).toEqual([]);
  // It may stay open when its save was refused.
  text.blur();
  vi.advanceTimersByTime(2000);
  expect(searches).toMatchObject([{ cx_status: 'publie' }]);
});

it('searches once after several removals, and not when the user has left', async () => {
  await show({ status: 'prop,publie', source: [12, '12', 15, ''] });
  vi.useFakeTimers();
  controller.removeSearchFilter({ type: 'status', value: 'prop' });
  vi.advanceTimersByTime(1500);
  // The id may be held as number or string, so the chip's own value is looked up and passed on.
  const value = chips.getChipsValueByType('source').find((id) => String(id) === '12')!;
  controller.removeSearchFilter({ type: 'source', value });
  // The second removal, at 1500 ms, restarted the pause, so the search is due at 3500 ms and not
  // at 2000.
  vi.advanceTimersByTime(1999);
  // Storage changes with the removal itself; only the search waits. Both spellings of 12 and the
  // empty entry are gone.
  expect([searches, readStoredFilters()]).toEqual([[], { status: 'publie', source: [15], pg: 1 }]);
  vi.advanceTimersByTime(1);
  expect(searches).toMatchObject([{ cx_status: 'publie', source: '15' }]);

  controller.removeSearchFilter({ type: 'status', value: 'publie' });
  // Without chips in sight the timer ends with no search, yet the removal stays stored, and no
  // status left is written as "all".
  chips.destroy();
  vi.advanceTimersByTime(2000);
  expect([searches.length, readStoredFilters().status]).toEqual([1, 'all']);
});

it('keeps the stored filters in a search that comes before their names, or without them', async () => {
  // When the stored filters change during the wait for names, getSearchFiltersFromPref calls
  // namedFilters again, so one failure might not be enough.
  await platform.fail({ path: '^/rest/scenarios', status: 500, times: 2 });
  const loaded = show({ section: 1, scenario: [3], bookmark: [9999], query: ['solar', ''] });
  // The chips aren't loaded yet, so triggerSearch only notes this search and onChipsViewLoaded
  // sends it.
  controller.addSearchFilter({ type: 'section', value: '2', label: 'Mobility' });
  await loaded;
  expect(searches).toMatchObject([{ id_rubrique: '2', scenario: '3', req: 'solar', action: 'search' }]);
  expect(searches[0]).not.toHaveProperty('_CF_select_bouquet');
});

it('opens a named document with one search only', async () => {
  await show();
  controller.setArticleIdToOpen(7);
  controller.triggerSearch();
  controller.triggerSearch();
  // getSearchParams empties the id once it has used it.
  expect(searches.map(({ id_art_old }) => id_art_old)).toEqual(['7', undefined]);
});

it('searches in all chosen bouquets', async () => {
  await show({ bookmark: [1, 2] });
  controller.triggerSearch();
  // Both bouquets share one key, so the recorded object shows just the 2.
  expect(searches[0]).toMatchObject({ '_CF_select_bouquet[]': '2', action: 'search' });
});

it('takes the whole of the advanced form, in the place of the former one', async () => {
  await show({ lang: 'fr', bookmark: [2] });
  controller.addAdvancedSearchFilter(
    '_CF_select_bouquet=1&chk_truth=1&_CF_preuve=0&_CF_pertinence=2&other=1',
  );
  await vi.waitFor(() => expect(searches).toHaveLength(1));
  expect(searches[0]).toMatchObject({ _CF_select_bouquet: '1', _CF_preuve: '0', action: 'search' });
  expect(advancedSearch.currentValuesToUrl(readStoredFilters())).toBe('&chk_truth=1&_CF_preuve=0&bookmark=1');
  // Without bouquets there are no names to fetch, and the search goes out synchronously.
  controller.addAdvancedSearchFilter('chk_truth=1');
  expect(searches[1]).not.toHaveProperty('action');
});

it('keeps the advanced form for a user who has gone on before the names of its bouquets came', async () => {
  await show();
  controller.addAdvancedSearchFilter('_CF_select_bouquet=1,2&domain=example.org');
  // With the chips out of the document, the arriving bouquets must not start a search; the fields
  // go to putOff instead.
  document.body.replaceChildren();
  await vi.waitFor(() =>
    expect(advancedSearch.putOff).toEqual({ _CF_select_bouquet: '1,2', domain: 'example.org' }),
  );
  expect(searches).toEqual([]);
});

it('ends the filter of a rating whole when its chip goes', async () => {
  await show({ _CF_preuve: '1', chk_truth: '1' });
  controller.removeSearchFilter({ type: '_CF_preuve', value: '1', monoSelection: true });
  // Adding a filter searches at once, which spares the test the pause after the removal.
  controller.addSearchFilter({ type: 'hashtagQuery', value: '#solar' });
  expect(searches[0]).not.toHaveProperty('chk_truth');
  expect(readStoredFilters()).not.toHaveProperty('chk_truth');
});

it.each([
  [['alpha', 'beta'], [], 'alpha beta'],
  [[''], ['#x'], ',#x'],
  [['alpha', 'beta'], ['#x'], '(alpha beta) ,#x'],
])('writes the words %j and the hashtags %j as "%s"', (words, hashtags, text) => {
  // Brackets appear only when words and hashtags meet; an empty word counts as none.
  expect(query.getSearchQueryValue(words, hashtags)).toBe(text);
});
