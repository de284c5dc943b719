/*
 * Drives the dashboard, widget and explorer stores through the main channel, as pages do, against
 * a platform started for these tests. The stores are imported for their side effect: loading one
 * registers its answers on the channel. `platform.sent` logs the requests, and most checks compare
 * its last entry or its length. The log is emptied before each test, but the platform keeps
 * running, so what one test saves is still there for the next.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
import DashboardsShorts from '@/corvex/collections/dashboards-shorts.coll';
import Dashboards from '@/corvex/collections/dashboards.coll';
import Dashboard from '@/corvex/models/dashboard.model';
import { mainChannel } from '@/message-channels';
import './dashboard.store';
import type { getWidgetById } from './explorer.store';
import './explorer.store';
import './user.store';
import './widget.store';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform();
});
// `splice(0)` empties the array in place, so the platform goes on writing to the same one that the
// tests read.
beforeEach(() => void platform.sent.splice(0));
afterAll(() => platform.close());

/** Method, address and body of the last request. */
function last() {
  // A request without a body gives two elements, one with a body three. Calling this before
  // anything was sent throws.
  const { method, url, body } = platform.sent.at(-1)!;
  return [method, url, ...(body ? [JSON.parse(body) as unknown] : [])];
}

it('a dashboard’s address asks for what its flags say', () => {
  const dashboard = new Dashboard({ withOwners: true, computeFollow: false });
  // Flags that are false are written out, not dropped. Without an id the address is that of the
  // whole list; the id set below adds `/5`.
  expect(dashboard.url()).toBe('/rest/dashboards?with_owners=true&compute_follow=false&perPage=null');
  dashboard.set('id', 5);
  expect(dashboard.url({ export: true })).toContain('/dashboards/5/export?');
  expect(dashboard.url({ action: 'follow' })).toContain('/dashboards/5/follow?');

  expect(new Dashboards().url()).toBe('/rest/dashboards');
  const searched = new Dashboards([], {
    filters: { query: ['a&b', 'c'] },
    withEntities: false,
    withGroups: true,
  });
  // A list of search words becomes one `q[]` for each, encoded singly, so the `&` inside `a&b`
  // can't begin a new parameter.
  expect(searched.url()).toBe('/rest/dashboards?q[]=a%26b&q[]=c&with_entities=false&with_groups=true');
});

it('all topics can be had by their names alone, to choose one that isn’t one’s own', async () => {
  const [own, all] = [new Dashboards(), new DashboardsShorts()];
  await Promise.all([own.fetch(), all.fetch()]);
  // Logged addresses lack the `/rest` that `url()` puts in front. The two fetches run side by
  // side, so the check looks through the whole log and not at its end.
  expect(platform.sent.map(({ url }) => url)).toContain(`/dashboards?mode=${APP_NAME}&short`);
  expect(all.length).toBeGreaterThan(own.length);
});

it('a topic comes with its widgets and can be arranged, copied and shared', async () => {
  const [topic] = (await mainChannel.request('store:dashboard:getCollection')).models;
  const { id } = topic!;
  // The answer isn't used: the widgets must turn up in `topic`, the object that the list gave,
  // because a model is shared by its id.
  await mainChannel.request('store:dashboard:getItem', { id: id!, withWidgets: true });
  const [first, second] = topic!.get('widgets').models;
  expect(first!.get('dashboard')).toBe(topic);

  // The two widgets swap places: the first goes to 1, the second to 0.
  const data = [
    { widgetId: first!.id!, vord: 1, col: 0 },
    { widgetId: second!.id!, vord: 0, col: 0 },
  ];
  await mainChannel.request('store:dashboard:changeWidgetsPosition', { model: topic, data });
  expect(last()).toEqual(['PATCH', `/dashboards/${id}/change-widgets-position`, data]);
  await mainChannel.request('store:widget:getItem', { id: first!.id! });
  expect(first!.get('configurationAttributes')).toMatchObject({ vord: 1 });

  const copy = await mainChannel.request('store:dashboard:duplicate', {
    data: { fromDashboard: id, user_ids: 2, positions: '0,1' },
  });
  expect(copy.id).not.toBe(id);
  expect(copy.get('name')).toBe(`${topic!.get('name')} (copy)`);
  // `share` takes the id from `fromDashboard`, so no model is passed, and yet the new owner must
  // show in the `topic` held here.
  await mainChannel.request('store:dashboard:share', { data: { fromDashboard: id!, user_ids: '1,3' } });
  expect(topic!.isAnOwner('1')).toBe(true);
});

it('a topic is followed by its id, and an entity’s area through the entity', async () => {
  const followed = await mainChannel.request('store:dashboard:setFollow', 60, true, '4,5');
  expect(last()[2]).toEqual({ isFollowed: true, newsletters: '4,5' });
  expect(followed.get('isFollowed')).toBe(true);
  const failed = vi.fn();
  mainChannel.request('store:dashboard:setFollow', 9999, true).fail(failed);
  // The request isn't awaited, so `failed` may not have run yet. Until it has, `calls[0]?.[1]` is
  // undefined and `waitFor` tries again.
  await vi.waitFor(() => expect(failed.mock.calls[0]?.[1]).toMatchObject({ status: 404 }));

  const areas = await mainChannel.request('store:dashboard:getCollection', {
    owners: 'all',
    published: 'entities',
  });
  const area = areas.find((dashboard) => dashboard.isEntityArea())!;
  const entityId = area.get('parentId')!;
  const same = await mainChannel.request('store:dashboard:findOrCreateEntityArea', { entityId });
  expect(same).toBe(area);
  // With creation turned off, an entity that has no area still gets an answer and no failure: an
  // area without an id, which `isNew` tells from a saved one.
  const none = await mainChannel.request('store:dashboard:findOrCreateEntityArea', {
    entityId: 1,
    createDashboardIfNotFound: false,
  });
  expect([none.isNew(), none.isEntityArea()]).toEqual([true, true]);
});

it('widgets are made from the catalogue, copied and configured', async () => {
  const request = () => mainChannel.request('store:widget:getWidgetList');
  // The failure set up here is used up by the first request. The next two, made at once, must
  // succeed and share one list, so a failed answer may not be remembered.
  await platform.fail({ path: 'ajax.php', status: 500 });
  await expect(request()).rejects.toBeDefined();
  const [groups, again] = await Promise.all([request(), request()]);
  expect(again).toBe(groups);
  const definition = groups.first()!.get('widgets').first()!;
  expect(definition.get('identifier')).toBe('diff.recent');

  const dashboard = (await mainChannel.request('store:dashboard:getCollection')).first()!;
  const data = { vord: 0, col: 1, identifier: 'space.myfreetext', userId: 2, area: dashboard.id };
  const collection = dashboard.get('widgets');
  const ordered = { model: definition, collection, data };
  const widget = await mainChannel.request('store:widget:create', ordered);
  expect(widget.get('configurationAttributes')).toMatchObject({ vord: 0, col: 1 });
  expect(collection.includes(widget)).toBe(true);
  expect(widget.get('type')).toBe('FreeTextWidget');

  const model = widget;
  await mainChannel.request('store:widget:update-config', { model, data: { item_content: '<p>New</p>' } });
  expect(widget.get('item_content' as never)).toBe('<p>New</p>');
  await mainChannel.request('store:widget:update', { model, data: { _CF_item_name: 'Our view' } });
  expect(widget.get('name')).toBe('Our view');
  // The update ends with a GET, since the content has to be computed anew after the change; that
  // is what `alreadyUpdated` tells.
  expect(last()).toEqual(['GET', `/widgets/${widget.id}?compute_content=true&with_content=true`]);
  expect(widget.alreadyUpdated).toBe(true);
  // It is saved all the same: its place in the page reads it again.
  await platform.fail({ path: '^/rest/widgets/', method: 'GET', status: 500 });
  // The PUT goes through and the GET after it fails. The update must still resolve, with the flag
  // at false so that the widget gets read later.
  await mainChannel.request('store:widget:update', { model, data: { _CF_item_name: 'Our view' } });
  expect(widget.alreadyUpdated).toBe(false);

  const copy = (await mainChannel.request('store:widget:duplicate', {
    id: widget.id,
    toDashboard: dashboard.id,
  }))!;
  expect(last()[1]).toBe(
    `/widgets/copy?fromWidget=${widget.id}&toDashboard=${dashboard.id}&with_content=true`,
  );
  expect(copy.get('name')).toBe('Our view');
  // Without an id there is nothing to copy: the answer is undefined at once, not a promise.
  expect(mainChannel.request('store:widget:duplicate', {})).toBeUndefined();
});

it('a link of a chart leads to the documents that it counts', async () => {
  const { id } = (await mainChannel.request('store:dashboard:getCollection')).first()!;
  const options = { id: id!, withWidgets: true, widgetWithContent: true, useCache: false };
  const dashboard = await mainChannel.request('store:dashboard:getItem', options);
  const chart = dashboard.get('widgets').find((widget) => widget.get('identifier') === 'nlyz.volume')!;
  const { categories, series } = chart.get('data') as { categories: number[]; series: { data: number[] }[] };
  const counts = series[0]!.data;
  // With counts of 2, 7 and 3 this is 1: the link is looked up under `categories[1]` and must lead
  // to 7 documents. Of equal counts the first is taken.
  const highest = counts.indexOf(Math.max(...counts));
  const links = chart.get('clickLinks' as never) as string[][];
  const documents = await mainChannel.request('store:widget:getDocList', {
    docListParams: links[0]![categories[highest]!]!,
    highlights: ['R&D'],
  });
  expect(documents).toHaveLength(counts[highest]!);
  expect(documents.first()!.get('title')).toBeTruthy();
  expect(platform.sent.at(-1)).toMatchObject({ method: 'POST', url: '/widgets/doclist' });
  // The body is form data, so the `&` of `R&D` has to be encoded or it would end the value.
  expect(platform.sent.at(-1)!.body).toMatch(/&action=detail&.*&highlights=R%26D/);

  const read = dashboard.get('widgets').first()!.get('documents');
  await read.getFirstPage({ state: { filter_state: 'validated' } });
  expect(platform.sent.at(-1)!.url).toMatch(/^\/widgets\/\d+\/documents\?state=validated&page=1/);
});

it('a widget is found by its id, and asked for again after a failure', async () => {
  const find = (request: Parameters<typeof getWidgetById>[0]) =>
    mainChannel.request('store:explorer:getWidgetById', request);
  // Without an id the promise is rejected with no reason, and nothing is sent.
  await expect(find(undefined)).rejects.toBeUndefined();
  expect(platform.sent).toHaveLength(0);

  const reported = vi.fn();
  mainChannel.on('controller:handleHTTPGlobalErrors', reported);
  await platform.fail({ path: '/widgets/200', status: 500 });
  await expect(find(200)).rejects.toBeDefined();
  expect(reported).toHaveBeenCalledOnce();
  const widget = await find({ id: 200 });
  expect(widget.get('name')).toBeTruthy();
  await find('200');
  // One request failed and one succeeded. The last call adds none: '200' finds the widget that `{
  // id: 200 }` brought, so ids match whether they are text or numbers.
  expect(platform.sent).toHaveLength(2);
});
