/*
 * Checks a range of smaller stores against one platform started as `editor`: the addresses they
 * ask for, the page sizes and bodies they send, and what the models hold after an answer.
 * Importing a store registers its answers on the main channel, so the bare imports are needed
 * although no name is taken from them. Most checks look at the recorded requests, which are
 * emptied before each test, while changes made on the platform last until the end.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
import Companies from '@/corvex/collections/companies.coll';
import CompanyMarketNews from '@/corvex/collections/company-market-news.coll';
import HashtagGroup from '@/corvex/models/hashtag-group.model';
import { Consts } from '@/consts';
import { mainChannel } from '@/message-channels';
import './address-book-group.store';
import './analyze.store';
import './basket.store';
import './bouquet.store';
import './company.store';
import './dashboard.store';
import './group.store';
import './hashtag-group.store';
import './hashtag.store';
import './kdb.store';
import './newsletter-template.store';
import './newsletter.store';
import './rule.store';
import './scenario.store';
import './search-analytics.store';
import './section.store';
import './source.store';
import './tag-value.store';
import './tag.store';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform('editor');
});
// `splice(0)` empties the shared array in place, and `void` drops the removed entries so that the
// hook returns nothing.
beforeEach(() => void platform.sent.splice(0));
afterAll(() => platform.close());

const sent = () => platform.sent.map(({ method, url }) => `${method} ${url}`);

it('small lists are asked for with what they are restricted to', async () => {
  // Each entry pairs a request with the exact address it must lead to. Names change on the way:
  // `tag_id: 2` becomes `tag=2`, `ids: [4, 9]` becomes `id=4,9` and `query` becomes `q`. The
  // requests are wrapped in functions so that they run one by one in the loop.
  const lists: [() => PromiseLike<{ length: number }>, string][] = [
    [() => mainChannel.request('store:tag:getCollection'), '/tags'],
    [
      () => mainChannel.request('store:tag-value:getCollection', { tag_id: 2, with_tags: true }),
      '/tag-values?tag=2&with_tags=true',
    ],
    [() => mainChannel.request('store:bouquet:getCollection', { ids: [4, 9] }), '/bouquets?id=4,9'],
    [() => mainChannel.request('store:scenario:getCollection', { query: 'patent' }), '/scenarios?q=patent'],
    [
      () => mainChannel.request('store:alias:getCollection', { query: 'carbon' }),
      '/kdb/alias?q=carbon&mod=srch',
    ],
    [
      () =>
        mainChannel.request('store:list:getCollection', {
          query: 'hydrogen',
          module: Consts.MODULE_COLL,
          searchInTerms: true,
        }),
      '/kdb/lists?q=hydrogen&mod=coll&search_terms=true&page=1&perPage=25',
    ],
  ];
  for (const [ask, url] of lists) {
    expect((await ask()).length).toBeGreaterThan(0);
    // The last request belongs to this entry because the loop waits for each answer before it asks
    // again.
    expect(platform.sent.at(-1)!.url).toBe(url);
  }
});

it('a list comes whole when all of it is asked for, or named by its ids', async () => {
  // The ids run from '1' to '22', as strings.
  const ids = Array.from({ length: 22 }, (_, at) => String(at + 1));
  // The second value is the page size expected in the address. Some lists are asked for with
  // `null`, others with 5000.
  const lists: [() => PromiseLike<{ length: number }>, string][] = [
    [() => mainChannel.request('store:hashtag:getCollection', { all: true }), 'null'],
    [() => mainChannel.request('store:newsletter:getCollection', { all: true }), '5000'],
    [() => mainChannel.request('store:dashboard:getCollection', { all: true, owners: 'all' }), '5000'],
    [() => mainChannel.request('store:hashtag:getCollection', { id: ids }), 'null'],
    [() => mainChannel.request('store:source:getCollection', { data: { source_ids: ids } }), 'null'],
  ];
  for (const [ask, size] of lists) {
    const { length } = await ask();
    const { url } = platform.sent.at(-1)!;
    // `get` would return the value null for a missing parameter, so the text 'null' proves that
    // `perPage=null` was really sent. The address is passed along to show which entry failed.
    expect(new URLSearchParams(url.split('?')[1]).get('perPage'), url).toBe(size);
    // Just the addresses that name the ids contain `=1,2,`. There the answer must hold all 22 of
    // them, not a first page.
    if (url.includes('=1,2,')) expect(length).toBe(ids.length);
  }
});

it('companies are looked for here, then at the outside provider', async () => {
  // The ampersand in the query must arrive as `%26`, or the server would take the rest for another
  // parameter.
  const ask = (forceFetch: boolean) =>
    mainChannel.request('store:company:getCollection', { query: 'ne & co', forceFetch });
  await ask(false);
  await ask(true);
  expect(sent()).toEqual([
    'GET /companies?q=ne%20%26%20co&page=1&perPage=25',
    'GET /companies?q=ne%20%26%20co&force_fetch=true&page=1&perPage=25',
  ]);
  const company = await mainChannel.request('store:company:getItem', { id: 41 });
  expect(company.get('viadeo_url')).toBe('');
  const news = new CompanyMarketNews([], { id: 41, companyId: 41 });
  await news.fetch();
  // A news item builds its address below its company, here 41.
  expect(news.first()!.url()).toBe(`/rest/companies/41/news/${news.first()!.id}`);

  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // The id 0 is falsy but still a restriction, so it must appear as `dashboard-ids=0`.
  const companies = new Companies([], { query: 'x', filters: { dashboard: 0 } });
  // The address is built twice on purpose: both results must be equal, and the warning may come
  // just once.
  expect([companies.url(), companies.url()]).toEqual(Array(2).fill('/rest/companies?q=x&dashboard-ids=0'));
  expect(warn).toHaveBeenCalledTimes(1);
});

it('a term list gets its hashtags, and says at which level it is looked for', async () => {
  // The list is taken from whatever the platform holds first, and its own id and value are used in
  // the changes below.
  const [list] = (await mainChannel.request('store:list:getCollection', {})).models;
  const change = { ida: list!.id!, listName: list!.get('value'), mod: Consts.MODULE_COLL };
  await mainChannel.request('store:list:updateAutoHashtag', {
    data: { hashtagsIds: [3], idas: [list!.id!], listsNames: [list!.get('value')], mod: 'coll' },
  });
  await mainChannel.request('store:list:toggleListActivation', { data: { ...change, active: true } });
  await mainChannel.request('store:list:changeDetectionLevel', { data: { ...change, detectionLevel: 2 } });
  // The lists are read afresh, and the checks then use the `list` from the start: the new values
  // have to reach that same model.
  await mainChannel.request('store:list:getCollection', { useCache: false });
  // The level was sent as 2 and is expected as 1 on the model, so the two numbers aren't
  // interchangeable.
  expect([list!.get('status'), list!.get('detectionLevel')]).toEqual([true, 1]);
  // The id was sent as the number 3 and comes back as text.
  expect(list!.get('hashtags').pluck('id')).toEqual(['3']);
});

it('only the name of a hashtag group is saved', async () => {
  // The model already has a count of 4 and the data brings 9, yet neither may be sent.
  const model = HashtagGroup.findOrCreate({ id: 2, hashtagsCount: 4 });
  await mainChannel.request('store:hashtag-group:update', {
    model,
    data: { name: 'Power', hashtagsCount: 9 },
  });
  // The body is compared as text, so one extra field would fail the test.
  expect(platform.sent[0]!.body).toBe('{"name":"Power"}');
});

it('a search for hashtags groups them, and says whether its text is one', async () => {
  const search = (query: string) => mainChannel.request('store:hashtag:searchHashtagsAndGroups', { query });
  const found = await search('wind');
  // Finding groups isn't enough for the flag: 'wind' is no hashtag itself, while 'Patent' is.
  expect(found.get('hashtagAlreadyExists')).toBe(false);
  const exact = await search('Patent');
  expect(exact.get('hashtagAlreadyExists')).toBe(true);
  const match = exact.get('collection').first()!;
  // `toBe` asks for the same object: a hashtag and the match it is listed under must share one
  // group, not two equal ones.
  expect(match.get('hashtags')[0]!.get('group')).toBe(match.get('group'));
  const usage = await mainChannel.request('store:hashtag:usage', { id: match.get('hashtags')[0]!.id! });
  expect(usage.hashtagDocsSources).toBeGreaterThan(0);
  const shared = await mainChannel.request('store:analyze:updateSharedUsers', { id: 1, users: [1, 2] });
  // The user ids go out as numbers and are expected back as strings.
  expect(shared).toEqual({ users: ['1', '2'] });
});
