/*
 * Sends searches and related requests over the main channel to one platform, then compares the
 * requests it received with the answers. The bare imports matter for their side effect: they
 * register the stores that answer. The tests share the platform, its log `sent` and the global
 * `App.qivConfig`, so a test that changes the configuration puts it back, and the log is read
 * directly after the request it is about.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
import App from '@/app';
import UserRequest from '@/corvex/models/user-request.model';
import { Consts } from '@/consts';
import { mainChannel } from '@/message-channels';
import './image-search.store';
import './orbelle.store';
import './search-analytics-widget.store';
import './search-analytics.store';
import './user-request.store';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform();
});
afterAll(() => platform.close());

/**
 * The cache is off so that each search reaches the platform; `options` comes last and may turn it
 * on again.
 */
const search = (filters: object, options: object = {}) =>
  mainChannel.request('store:meta-search:getSearchResults', { filters, useCache: false, ...options });
/**
 * Parses the address of the latest request, so it has to be called before anything else is sent.
 * The values come back decoded.
 */
const query = () => new URLSearchParams(platform.sent.at(-1)!.url.split('?')[1]);

it('a search of any type answers the list of that type', async () => {
  const texts = {
    [Consts.TYPE_CAPITALIZED_DOCUMENT]: 'hydrogen',
    [Consts.TYPE_INDEXED_DOCUMENT]: 'hydrogen',
    [Consts.TYPE_DASHBOARD]: 'hydrogen',
    [Consts.TYPE_ENTITY]: 'hydrogen',
    [Consts.TYPE_NEWSLETTER]: 'briefing',
    [Consts.TYPE_WIDGET]: 'companies',
  };
  for (const [type, text] of Object.entries(texts)) {
    const results = await search({ type, query: [text] }, { limit: 4 });
    // The type is part of the comparison so that a failure shows which one of the loop it was.
    expect([type, results.length > 0 && results.length <= 4]).toEqual([type, true]);
    expect(results.every((model) => model instanceof App.Models[type]!)).toBe(true);
  }
  // Newsletters aren't documents, so `*`, `?` and `%` are dropped and the parts joined by a space:
  // "*hydro?gen%" and "R&D" become "hydrogen R&D".
  await search({ type: Consts.TYPE_NEWSLETTER, query: ['*hydro?gen%', 'R&D'] });
  expect(query().get('q')).toBe('hydrogen R&D');
  await search({ type: Consts.TYPE_COMPANY, forceFetch: true });
  expect(query().get('force_fetch')).toBe('true');
});

it('the server remembers a search, and finds only what is new when it is asked again', async () => {
  const results = await search({ query: ['hydrogen'] }, { archiveConf: { sliderValue: 'all', from: '' } });
  const { extra } = results.options as { extra: { userRequest: { id: string }; stats: object } };
  expect(extra.stats).toHaveProperty('concepts');
  // The answer brings the remembered search as plain data; this turns it into the model that the
  // later steps compare with.
  const saved = UserRequest.findOrCreate(extra.userRequest);
  expect([saved.get('name'), saved._hasPreviousResults()]).toEqual(['hydrogen', false]);

  const known = await mainChannel.request('store:user-request:getItem', { id: 6 });
  const { 'filter.hashtag': hashtag } = known.get('filters') as { 'filter.hashtag': string[] };
  // Repeats the filter of the stored request 6, so the total can be held against the number of new
  // documents known for it.
  const news = await search({ hashtag }, { requestId: 6, forceNewDocs: true });
  expect(news.state.totalRecords).toBe(known.get('newDocumentsCount'));

  await mainChannel.request('store:user-request:updatePin', { id: saved.id, state: true });
  await mainChannel.request('store:user-request:updateAlert', { id: saved.id, state: true });
  // The two requests were awaited one after the other, which fixes their order in the log.
  expect(platform.sent.slice(-2).map(({ method, url }) => [method, url])).toEqual([
    ['PATCH', `/search/requests/${saved.id}/favorite`],
    ['PATCH', `/search/requests/${saved.id}/alert`],
  ]);
  // The list holds the very instance found above, not a copy, so the alert that was set by id
  // shows on `saved` too.
  const all = await mainChannel.request('store:user-request:getCollection');
  expect(all.get(saved.id!)).toBe(saved);
  expect(saved.get('isAlert')).toBe(true);
});

it('the run before the latest is the previous one', () => {
  const runs = [40, 3, 7].map((resultCount, day) => ({ date: `2026-03-0${day + 1}T10:20:00`, resultCount }));
  // Spreading the array gives a record with the keys 0, 1, 2 in place of a list.
  const request = (count: number) => new UserRequest({ results: { ...runs.slice(0, count) } as never });
  const read = (count: number) => {
    const asked = request(count);
    return [asked._hasPreviousResults(), asked._getQueryTime(), asked._getPreviousQueryNbRes()];
  };
  // One run has a time but nothing before it. With two runs (40, 3) the previous count is 40; with
  // all three (40, 3, 7) it is 3.
  expect([0, 1, 2, 3].map(read)).toEqual([
    [false, false, false],
    [false, '10:20', false],
    [true, '10:20', 40],
    [true, '10:20', 3],
  ]);
});

it('sending a search by mail tells the one who asks alone of a failure', async () => {
  const reported = vi.fn();
  mainChannel.on('controller:handleHTTPGlobalErrors', reported);
  const send = (id: number) =>
    mainChannel.request('store:user-request:sendByEmail', { data: { id, mode: 'single' } });
  await send(6);
  expect(platform.sent.at(-1)!.url).toBe('/search/requests/6/sendByEmail?mode=single');
  // The failure reaches the caller as a rejected promise, while the listener for global errors
  // must stay silent.
  await expect(send(1)).rejects.toMatchObject({ status: 404 });
  expect(reported).not.toHaveBeenCalled();
});

it('results are sorted as last time, except by relevance without a query', () => {
  const sort = (...asked: [string, string?]) =>
    mainChannel.request('store:meta-search:getCurrentSort', ...asked);
  expect(sort('Entity')).toEqual({ key: 'weight', direction: 1 });
  // The direction is stored as text here, and the answer below must hold a number.
  App.qivConfig = { metasearch: { currentSort: { Entity: { key: 'weight', direction: '-1' } } } };
  // An empty text still counts as a query, so sorting by weight is kept; the request after it
  // passes none and gets the date.
  expect(sort('Entity', '')).toEqual({ key: 'weight', direction: -1 });
  expect(mainChannel.request('store:orbelle:getCurrentSort', 'Entity')).toEqual({
    key: 'dateArticle',
    direction: 1,
  });
  // The configuration is global and would otherwise change the sorting in later tests.
  App.qivConfig = {};
});

it('a search is counted by its properties', async () => {
  const ask = (options: object) => mainChannel.request('store:search-analytics:getSearchResults', options);
  const buckets = await ask({ filters: { section: 1, query: 'hydrogen' }, groupBy: ['hashtag', 'language'] });
  expect(Object.fromEntries(query())).toMatchObject({
    groupBy: 'hashtag,language',
    'filter.rubrique': '1',
    status: 'all',
  });
  // Buckets arrive with the largest count first.
  const [first, second] = buckets.models;
  expect(first!.get('count')).toBeGreaterThanOrEqual(second!.get('count'));
  expect(first!.get('hashtag')).toBeTruthy();

  const count = platform.sent.length;
  // Nothing is sent and the list stays empty, yet it can already build its address.
  const prepared = await ask({ filters: { query: 'x' }, doNotTriggerSearch: true });
  expect([platform.sent.length, prepared.length]).toEqual([count, 0]);
  expect(prepared.url()).toContain('groupBy=');
});

it('layouts of statistics are kept with their views', async () => {
  const templates = await mainChannel.request('store:search-analytics-template:getCollection');
  const view = templates.first()!.get('views').first()!;
  // View and template refer to each other by instance.
  expect(view.get('analytic')).toBe(templates.first());
  const config = { pivotOptions: { showUI: true } };
  await mainChannel.request('store:search-analytics-widget:update', { id: view.id!, config });
  // Only the changed field is sent, and the view at hand takes it over.
  expect([platform.sent.at(-1)!.body, view.get('config')]).toEqual([JSON.stringify({ config }), config]);
  const created = await mainChannel.request('store:search-analytics-widget:create', { data: { config } });
  expect(created.isNew()).toBe(false);
});

it('every picture is searched for anew', async () => {
  const find = (image: string) => mainChannel.request('store:image-search:facial', { image });
  const [one, other] = [await find('/a.png?x=1&y'), await find('/b.png')];
  expect(other).not.toBe(one);
  // An `&` inside the picture's address is encoded as `%26`, so splitting the body at `&` yields
  // the whole `image` field.
  expect(platform.sent.slice(-2).map(({ method, url, body }) => [method, url, body.split('&')[0]])).toEqual([
    ['POST', '/img_reco/search', 'image=%2Fa.png%3Fx%3D1%26y'],
    ['POST', '/img_reco/search', 'image=%2Fb.png'],
  ]);
  const found = await mainChannel.request('store:image-search:tineye', { data: { url: '/a.png' } });
  expect(found).toHaveProperty('results.0.backlinks');
});
