/*
 * Checks how sources are listed, edited, saved and handled in bulk, mostly by comparing the
 * requests that reach a test platform started as editor. Requests go through the main channel,
 * which the bare store imports fill with answers. The log of requests is emptied before each test,
 * while loaded models and remembered answers stay.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
import Sources, { type SourceFilters } from '@/corvex/collections/sources.coll';
import SourceType from '@/corvex/models/source-type.model';
import Source from '@/corvex/models/source.model';
import { Events } from '@/events';
import { mainChannel } from '@/message-channels';
import './source.store';
import './sources/source-category.store';
import './sources/source-type.store';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform('editor');
});
// Empties the array in place, so the platform goes on writing to the same one.
beforeEach(() => void platform.sent.splice(0));
afterAll(() => platform.close());

const sent = () => platform.sent.map(({ method, url }) => `${method} ${url}`);

it('a list of sources asks under the names that the server gives to its filters', () => {
  // The names shift by one: `subtype` is sent as `type`, and `type` as `mode`. The category
  // becomes `parent`, with the subtype in its place when there is no category. Commas between ids
  // stay as they are, but `R&D` needs its `&` escaped.
  const queries: [SourceFilters | undefined, string][] = [
    [undefined, ''],
    [{ subtype: 'rss' }, '?type=rss&parent=rss'],
    [{ type: 'mode', subtype: 'rss', category: 'news' }, '?mode=mode&type=rss&parent=news'],
    [{ server: 12 }, '?server_id=12'],
    [{ server: { id: 3, name: 'Main' } }, '?server_id=3&server_name=Main'],
    [{ source_ids: [4, 9], q: 'R&D' }, '?ids=4,9&q=R%26D'],
  ];
  for (const [data, query] of queries) expect(new Sources([], { data }).url()).toBe(`/rest/sources/${query}`);
  expect(new Source({ id: 8 }).url()).toBe('/rest/sources/8');
});

it('a source tells its type in the words of its server, once the tree is read', async () => {
  const sources = await mainChannel.request('store:source:getCollection', { data: { status: 'enabled' } });
  expect(sent()).toEqual(['GET /sources/?status=enabled&page=1&perPage=15']);
  const source = sources.find((one) => one.get('mode').key === 'press')!;
  // Before the tree is read, the key has to serve as label and there is no icon.
  expect(source.get('mode')).toEqual({ label: 'press', key: 'press', icon: '' });
  const tree = mainChannel.request('store:source:getTree');
  // Even with `useCache: false` this joins the request under way, so list and tree make two
  // requests, not three.
  void mainChannel.request('store:source:getTree', { useCache: false });
  expect((await tree).count).toBeGreaterThan(sources.length);
  expect(sent()).toHaveLength(2);
  // The source was loaded before the tree, and still takes on the label and icon that it brought.
  expect(source.get('mode')).toMatchObject({
    label: 'Newspaper',
    icon: expect.stringContaining('press.svg'),
  });
  // A server that the tree doesn't name gives undefined, not an error.
  expect(mainChannel.request('store:source:getDetail', { serverId: 99, mode: 'press' })).toBeUndefined();
});

it('a source is edited with the settings of its type, and saved where it lives', async () => {
  const form = await mainChannel.request('store:source:getForm', { id: 1 });
  expect(form.get('sourceType')).toBeInstanceOf(SourceType);
  // Settings of the type become fields of the source itself, under lower-case names; the cast is
  // needed because the model's type doesn't list them.
  expect(form.get('frequency' as 'name')).toBeTypeOf('number');

  const model = new Source();
  const data = { name: 'Tide Times', mode: 'rss', serverId: -1, 'login.user': 'me' };
  const save = () => mainChannel.request('store:source:createOrUpdate', { model, data });
  // The source itself gets saved and just the second step, the sync, fails.
  await platform.fail({ path: 'sync', status: 500 });
  const reported = vi.fn();
  mainChannel.on('controller:handleHTTPGlobalErrors', reported);
  // Callers get the model with a failure, not the response.
  await expect(save()).rejects.toBe(model);
  // Saving takes two steps, but the user is told once.
  expect(reported).toHaveBeenCalledTimes(1);
  mainChannel.off('controller:handleHTTPGlobalErrors');
  const { id } = await save();
  // The first attempt left the new id on the model as `remoteId`, so the second try is a PATCH of
  // that source and no second POST.
  expect(sent().slice(-4)).toEqual([
    'POST /sources/',
    `GET /sources/server/-1/sync?remoteId=${id}`,
    `PATCH /sources/${id}`,
    `GET /sources/server/-1/sync?remoteId=${id}`,
  ]);
  // The entry before the last is the PATCH; the dotted name `login.user` has become a nested
  // object in it.
  expect(JSON.parse(platform.sent.at(-2)!.body)).toMatchObject({ login: { user: 'me' } });
});

it('selected sources are switched, read anew and deleted together', async () => {
  const { models } = await mainChannel.request('store:source:getCollection', {
    data: { source_ids: [3, 5] },
  });
  // A selection keeps a record by `cid`, whereas the reset below passes a plain array: the store
  // takes the ids from either.
  const selected = Object.fromEntries(models.map((model) => [model.cid, model]));
  expect(await mainChannel.request(Events.SOURCE_TOGGLE, { model: selected, status: false })).toEqual({
    error: 0,
  });
  // This is sent as a form, not as JSON; `%5B%5D` is the escaped `[]` that marks a repeated field.
  expect(platform.sent.at(-1)!.body).toBe('status=false&ids%5B%5D=3&ids%5B%5D=5');
  expect(await mainChannel.request(Events.SOURCE_RESET, models)).toBe(2);
  expect(await mainChannel.request(Events.SOURCE_DELETE, selected)).toBe(2);
  const count = platform.sent.length;
  // Without sources the answer is a plain value, 0 or undefined, and nothing is sent.
  expect(mainChannel.request(Events.SOURCE_RESET, [])).toBe(0);
  expect(mainChannel.request(Events.SOURCE_TOGGLE, { status: true })).toBeUndefined();
  expect(platform.sent).toHaveLength(count);
});

it('the catalogue holds the general category first, the others’ last, and the types on offer', async () => {
  // The plain request doesn't load the categories; until `initCollection` has run there is no list
  // to give.
  expect(mainChannel.request('store:source-category:getCollection')).toBeUndefined();
  const [categories, types] = await Promise.all([
    mainChannel.request('store:source-category:initCollection'),
    mainChannel.request('store:source-type:initCollection'),
  ]);
  const ids = categories.pluck('id');
  expect([ids[0], ids.at(-1)]).toEqual(['general', 'other']);
  expect(mainChannel.request('store:source-category:getCollection')).toBe(categories);
  expect(types.pluck('id')).not.toContain('script');
  const type = mainChannel.request('store:source-type:getItem', { id: 'rss' });
  // Type and category come from separate requests, yet the type must point to the very object that
  // the category store holds.
  expect(type.get('category')).toBe(mainChannel.request('store:source-category:getItem', { id: 'general' }));
  expect(type.get('color')).toBe('#ffffff');
  expect(type.get('title')).toBe('sources:source-type.default.title');
});
