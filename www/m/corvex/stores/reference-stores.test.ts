import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
import AddressBookGroups from '@/corvex/collections/address-book-groups.coll';
import Baskets from '@/corvex/collections/baskets.coll';
import Companies from '@/corvex/collections/companies.coll';
import CompanyMarketNews from '@/corvex/collections/company-market-news.coll';
import Groups from '@/corvex/collections/groups.coll';
import NewsletterTemplates from '@/corvex/collections/newsletter-templates.coll';
import HashtagGroups from '@/corvex/collections/hashtag-groups.coll';
import Rules from '@/corvex/collections/rules.coll';
import Templates from '@/corvex/collections/search-analytics/analytics-template.coll';
import Sections from '@/corvex/collections/sections.coll';
import HashtagGroup from '@/corvex/models/hashtag-group.model';
import { Consts } from '@/consts';
import { Model, restUrl, type AnyCollection, type AnyModel } from '@/lib/mvc';
import { change } from '@/lib/server';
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
beforeEach(() => void platform.sent.splice(0));
afterAll(() => platform.close());

const sent = () => platform.sent.map(({ method, url }) => `${method} ${url}`);

it('small lists are asked for with what they are restricted to', async () => {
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
    expect(platform.sent.at(-1)!.url).toBe(url);
  }
});

it('a list comes whole when all of it is asked for, or named by its ids', async () => {
  const ids = Array.from({ length: 22 }, (_, at) => String(at + 1));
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
    expect(new URLSearchParams(url.split('?')[1]).get('perPage'), url).toBe(size);
    if (url.includes('=1,2,')) expect(length).toBe(ids.length);
  }
});

it('companies are looked for here, then at the outside provider', async () => {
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
  expect(news.first()!.url()).toBe(`/rest/companies/41/news/${news.first()!.id}`);

  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const companies = new Companies([], { query: 'x', filters: { dashboard: 0 } });
  expect([companies.url(), companies.url()]).toEqual(Array(2).fill('/rest/companies?q=x&dashboard-ids=0'));
  expect(warn).toHaveBeenCalledTimes(1);
});

it('a term list gets its hashtags, and says at which level it is looked for', async () => {
  const [list] = (await mainChannel.request('store:list:getCollection', {})).models;
  const change = { ida: list!.id!, listName: list!.get('value'), mod: Consts.MODULE_COLL };
  await mainChannel.request('store:list:updateAutoHashtag', {
    data: { hashtagsIds: [3], idas: [list!.id!], listsNames: [list!.get('value')], mod: 'coll' },
  });
  await mainChannel.request('store:list:toggleListActivation', { data: { ...change, active: true } });
  await mainChannel.request('store:list:changeDetectionLevel', { data: { ...change, detectionLevel: 2 } });
  await mainChannel.request('store:list:getCollection', { useCache: false });
  expect([list!.get('status'), list!.get('detectionLevel')]).toEqual([true, 1]);
  expect(list!.get('hashtags').pluck('id')).toEqual(['3']);
});

it('only the name of a hashtag group is saved', async () => {
  const model = HashtagGroup.findOrCreate({ id: 2, hashtagsCount: 4 });
  await mainChannel.request('store:hashtag-group:update', {
    model,
    data: { name: 'Power', hashtagsCount: 9 },
  });
  expect(platform.sent[0]!.body).toBe('{"name":"Power"}');
});

it('a search for hashtags groups them, and says whether its text is one', async () => {
  const search = (query: string) => mainChannel.request('store:hashtag:searchHashtagsAndGroups', { query });
  const found = await search('wind');
  expect(found.get('hashtagAlreadyExists')).toBe(false);
  const exact = await search('Patent');
  expect(exact.get('hashtagAlreadyExists')).toBe(true);
  const match = exact.get('collection').first()!;
  expect(match.get('hashtags')[0]!.get('group')).toBe(match.get('group'));
  const usage = await mainChannel.request('store:hashtag:usage', { id: match.get('hashtags')[0]!.id! });
  expect(usage.hashtagDocsSources).toBeGreaterThan(0);
  const shared = await mainChannel.request('store:analyze:updateSharedUsers', { id: 1, users: [1, 2] });
  expect(shared).toEqual({ users: ['1', '2'] });
});

const quiet = (_object: unknown, _response: unknown, event: Event) => event.preventDefault();
const rule = { operator: 1, scenario: '3', actions: [{ action: 'change_status', parameter: 'valid' }] };

it.each([
  ['baskets', 'store:basket:create', new Baskets(), {}],
  ['sections', 'store:section:create', new Sections(), {}],
  ['groups', 'store:group:create', new Groups(), { section: 2 }],
  ['hashtag-groups', 'store:hashtag-group:create', new HashtagGroups(), {}],
  ['addressbook-groups', 'store:address-book-group:create', new AddressBookGroups(), {}],
  ['rules', 'store:rule:create', new Rules([], { scenarioId: 3 }), rule],
  ['newsletter-templates', 'store:newsletter-template:create', new NewsletterTemplates(), {}],
  ['search/analytics', 'store:search-analytics-template:create', new Templates(), {}],
] as const)(
  '%s aren’t made twice when an answer was lost on its way back',
  async (path, name, list, more) => {
    await platform.signIn('admin');
    const collection = list as AnyCollection;
    const create = (model: AnyModel, title: string) =>
      (mainChannel.request as (operation: string, request: object) => PromiseLike<AnyModel>)(name, {
        model,
        collection,
        data: { name: title, ...more },
        error: quiet,
      });
    const lose = async (model: AnyModel, title: string) => {
      await platform.fail({ path: `^/rest/${path}`, method: 'POST', status: 500, times: 1 });
      await expect(create(model, title)).rejects.toBeDefined();
    };
    // This is what the server has made of it.
    const arrive = async (title: string) => {
      const arrived = await change<{ '@id': string }>(restUrl(`/${path}`), {
        json: { name: title, ...more },
      });
      return arrived['@id'];
    };
    await lose(new Model(), 'Tides');
    const arrived = await arrive('Tides');
    const idOf = ({ id }: AnyModel) => `/rest/${path}/${id}`;
    expect(idOf(await create(new Model(), 'Tides'))).toBe(arrived);
    expect(collection.models.filter((item) => item.get('name') === 'Tides')).toHaveLength(1);

    // The user has corrected it before he tried again.
    const form = new Model();
    await lose(form, 'Wnds');
    const second = await arrive('Wnds');
    const corrected = await create(form, 'Winds');
    expect([idOf(corrected), corrected.get('name')]).toEqual([second, 'Winds']);
    // Whoever wants another one gets it, and so does whoever sends what hasn't arrived.
    await lose(form, 'Waves');
    const third = await create(form, 'Waves');
    expect([arrived, second]).not.toContain(idOf(third));
  },
);

it('a rule that was refused isn’t taken for one of its name in another scenario', async () => {
  const create = (data: { name: string; scenario: string }) =>
    mainChannel.request('store:rule:create', {
      collection: new Rules(),
      data: { ...rule, ...data },
      error: quiet,
    });
  const data = { name: 'Keep', scenario: '2' };
  const { '@id': other } = await change<{ '@id': string }>(restUrl('/rules'), { json: { ...rule, ...data } });
  await platform.fail({ path: '^/rest/rules', method: 'POST', status: 500, times: 1 });
  await expect(create({ ...data, scenario: '3' })).rejects.toBeDefined();
  expect(`/rest/rules/${(await create({ ...data, scenario: '3' })).id}`).not.toBe(other);
});
