/*
 * Drives the stores of entities, relations and dashboards through the message channels against a
 * test platform, then checks both the requests that went out and the state left in the models. One
 * platform, started as admin, serves the whole run. The hooks empty its log of requests before
 * each test but don't undo what an earlier test saved, followed or deleted, so several tests
 * compare with the state they find. Failures and delays are planted with `platform.fail` ahead of
 * the request that is to meet them, and work that goes on after an answer is awaited with
 * `vi.waitFor`.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
// Loaded when somebody follows an entity, which takes a moment the first time.
import '@/corvex/helpers/helpers-actions';
import '@/corvex/commands/entity-commands';
import Entities from '@/corvex/collections/entities.coll';
import EntityLinkType from '@/corvex/models/entity-link-type.model';
import EntityRelation from '@/corvex/models/entity-relation.model';
import Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { mainChannel, ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import './dashboard.store';
import './entity.store';

// Vitest lifts this above the imports, so the stores load with the mock in place. The answer is
// yes at once, and `onClickDelete` goes on without a dialog.
vi.mock('@/corvex/helpers/model-dialogs', () => ({
  mayDelete: () => Promise.resolve(true),
}));

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform('admin');
});
// Positions such as `sent()[1]` count from the start of a test, so the log has to be empty by
// then.
beforeEach(() => void platform.sent.splice(0));
afterAll(() => platform.close());

/**
 * The log has its paths without the `/rest` that `url()` puts before them.
 */
const sent = () => platform.sent.map(({ method, url }) => `${method} ${url}`);
const organizations = () =>
  mainChannel.request('store:entity:getCollection', {
    filters: { entityType: 'Organization' },
    pageSize: '3',
    sortKey: '-lastModif',
  });

it('an entity list asks for what its filters say', () => {
  // Each pair holds options and the query they give. A category of `null` is sent as 0, a list
  // repeats its name with "[]", and "&" inside a value becomes "%26" so that it doesn't split the
  // parameter. A name that already begins with "filter_" gets no second prefix, and `false` is
  // sent too.
  const queries: [ConstructorParameters<typeof Entities>[1], string][] = [
    [{}, ''],
    [{ filters: { query: '', entityCategory: null } }, '?filter_entityCategory=0'],
    [{ filters: { query: ['R&D lab', 'x'] } }, '?q[]=R%26D%20lab&q[]=x'],
    [
      { filters: { filter_myEntities: false }, use_graphDatabase: true },
      '?use_graphDatabase=true&filter_myEntities=false',
    ],
    [
      { filters: { hashtag: 'wind', hashtagIds: [3, 4] } },
      '?filter_hashtag[]=wind&filter_hashtag_ids[]=3&filter_hashtag_ids[]=4',
    ],
  ];
  for (const [options, query] of queries)
    expect(new Entities([], options).url()).toBe(`/rest/entities${query}`);
});

it('an entity is made from a dashboard until it is saved', async () => {
  const entity = new Entity({ title: 'Tidal farms', entityType: 'Concept' });
  entity.set('sourceDashboardId', 5);
  expect(entity.url()).toBe('/rest/entities/createFromDashboard/5');
  const created = await mainChannel.request('store:entity:create', { model: entity });
  expect(sent()).toEqual(['POST /entities/createFromDashboard/5']);
  expect(platform.sent[0]!.body).not.toContain('sourceDashboardId');
  // The source dashboard no longer steers the address once the entity is saved; otherwise later
  // requests would go to the creation path again.
  expect(created.url()).toBe(`/rest/entities/${created.id}`);
  expect(created.get('dashboards')).toHaveLength(1);

  // The same title and type as the entity just created, so this creation is refused.
  const refused = vi.fn();
  await mainChannel
    .request('store:entity:create', {
      data: { title: 'Tidal farms', entityType: 'Concept', postIt: 'x' },
      properties: { title: true, entityType: true },
      error(_object, response, event) {
        event.preventDefault();
        refused(response.responseJSON!.title);
      },
    })
    .catch(() => {});
  await vi.waitFor(() => expect(refused).toHaveBeenCalledWith('existingEntity'));
  // Only what `properties` names is sent: `postIt` was in the data and is left out.
  expect(JSON.parse(platform.sent[1]!.body)).toEqual({ title: 'Tidal farms', entityType: 'Concept' });
});

it('entities come with their pages in order, by id as by name, one instance of each', async () => {
  const list = await organizations();
  expect(list).toHaveLength(3);
  const [one, two] = list.map((entity) => entity.get('lastModif'));
  expect(one).toBeGreaterThan(two!);

  const includes = { with_graphEntities: true, neighboors_deep: 2 };
  const name = 'Helvarion Energy';
  const entity = await mainChannel.request('store:entity:getItemByName', { title: name, includes });
  // The list was request 0, so the reading by name is request 1.
  expect(sent()[1]).toBe(
    'GET /entities/by-name/Helvarion%20Energy?with_graphEntities=true&neighboors_deep=2',
  );
  expect(entity.get('entityGraph')!.nodes[0]!.data).toMatchObject({ label: name, level: 0 });
  // An empty object is truthy, so `itemOf` still sets it as the includes, and the request goes out
  // without a query.
  const again = await mainChannel.request('store:entity:getItem', { id: entity.id!, includes: {} });
  expect(again).toBe(entity);
  expect(sent()[2]).toBe(`GET /entities/${entity.id}`);
  const pages = entity.get('dashboards');
  expect(pages.pluck('name')).toEqual(['Overview', 'News']);
  // Pages are sorted by position: with 7 the first one moves behind the other, without being read
  // again.
  pages.first()!.set('position', 7);
  expect(pages.pluck('name')).toEqual(['News', 'Overview']);
});

it('following an entity tells the others, and a failure is told to the user', async () => {
  const entity = (await organizations()).first()!;
  const before = entity.get('isFollowed');
  const changed = vi.fn();
  const told = vi.spyOn(SnackBarModule(), 'success');
  ventChannel.on(Events.TOGGLE_FOLLOWED, changed);
  const operation = before ? 'store:entity:unfollow' : 'store:entity:follow';
  // The area's answer is only held back, not refused, so the entity's own state changes well
  // before its area is followed.
  await platform.fail({ path: '/area', delay: 200 });
  entity.toggleFollow();
  // Pressed again while the first change is under way, this one is dropped. If it counted, the
  // state would turn back and the event would come twice.
  entity.toggleFollow();
  await vi.waitFor(() => expect(entity.get('isFollowed')).toBe(!before));
  // Its area follows by itself, and holds nothing that the user presses next.
  const next = document.body.appendChild(document.createElement('button'));
  // Watches the button pressed next: following the area in the background must not change its
  // attributes.
  const touched = vi.fn();
  new MutationObserver(touched).observe(next, { attributes: true });
  next.click();
  await vi.waitFor(() => expect(sent().at(-1)).toMatch(/^PATCH \/dashboards\/\d+\/follow/), 4000);
  expect(sent()[0]).toBe(`PUT /entities/${entity.id}/${before ? 'unfollow' : 'follow'}`);
  expect(sent()[1]).toBe(`GET /entities/${entity.id}/area?create=true`);
  expect(changed).toHaveBeenCalledTimes(1);
  const notice = t(`main:entity.actions.${before ? 'unfollow' : 'follow'}ActionCallback`);
  // One notice for both steps: the area's following adds none of its own.
  await vi.waitFor(() => expect(told.mock.calls).toEqual([[notice]]), 4000);
  expect(touched).not.toHaveBeenCalled();

  const reported = vi.fn();
  mainChannel.on('controller:handleHTTPGlobalErrors', reported);
  await platform.fail({ path: 'follow', status: 500 });
  await expect(mainChannel.request(operation, { model: entity })).rejects.toBe(entity);
  // The failure is reported once, and `TOGGLE_FOLLOWED` stays at the one call from before, since
  // it is triggered only when the change succeeds.
  expect([reported.mock.calls.length, changed.mock.calls.length]).toEqual([1, 1]);
  mainChannel.off('controller:handleHTTPGlobalErrors');
});

it('an entity whose area can’t be followed isn’t followed either', async () => {
  const entity = (await organizations()).first()!;
  const before = entity.get('isFollowed');
  const reported = vi.fn();
  mainChannel.on('controller:handleHTTPGlobalErrors', reported);
  // The pattern is bound to dashboards, so the entity's own request passes and only the area's
  // fails.
  await platform.fail({ path: '^/rest/dashboards/.*follow', method: 'PATCH', status: 500 });
  await mainChannel.request(before ? 'store:entity:unfollow' : 'store:entity:follow', { model: entity });
  // The request is answered before the area's outcome is known, so the entity shows the new state
  // first and goes back when the area has failed.
  expect(entity.get('isFollowed')).toBe(!before);
  await vi.waitFor(() => expect(entity.get('isFollowed')).toBe(before), 4000);
  expect(reported).toHaveBeenCalledTimes(1);
  mainChannel.off('controller:handleHTTPGlobalErrors');
});

it('a reader follows an entity that has no area, which he may not create', async () => {
  await platform.signIn('reader');
  const entity = (await organizations()).find((item) => !item.get('isFollowed'))!;
  const told = vi.spyOn(SnackBarModule(), 'error');
  await mainChannel.request('store:entity:follow', { model: entity });
  await vi.waitFor(() => expect(sent().at(-1)).toMatch(/\/area/));
  // That nothing more is sent can't be awaited, so the test gives a further request 300 ms to
  // appear. Neither a change to the area nor a taking back of the entity's may follow.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(sent().at(-1)).toMatch(/\/area/);
  expect(told).not.toHaveBeenCalled();
  // The platform is shared, so the tests after this one need the admin back.
  await platform.signIn('admin');
});

it('an entity leaves its list and its page only once the server has deleted it', async () => {
  const list = await organizations();
  const entity = list.last()!;
  const heard: string[] = [];
  for (const name of [Events.SHOW_LOADER, Events.HIDE_LOADER, Events.STATES_GO_BACK]) {
    ventChannel.on(name, () => void heard.push(name));
  }
  list.on('realRemove', () => void heard.push('removed'));
  // The first deletion uses up this failure, so the second one goes through.
  await platform.fail({ path: `entities/${entity.id}`, status: 500 });
  entity.onClickDelete();
  await vi.waitFor(() => expect(heard).toEqual([Events.SHOW_LOADER, Events.HIDE_LOADER]));
  expect(list.last()).toBe(entity);
  heard.splice(0);
  // The page is left before the entity leaves its list, and both come after the loader is hidden.
  const order = [Events.SHOW_LOADER, Events.HIDE_LOADER, Events.STATES_GO_BACK, 'removed'];
  await vi.waitFor(() => {
    // Until the first try has ended whole, another one is dropped.
    if (heard.length === 0) entity.onClickDelete();
    expect(heard).toEqual(order);
  });
  expect(list.includes(entity)).toBe(false);
});

it('relations and their types are kept by requests of their own', async () => {
  const [one, other] = (await organizations()).models as [Entity, Entity];
  const relation = new EntityRelation({ sourceEntity: one.id, linkedEntity: other.id, label: 'supplies' });
  await mainChannel.request('store:entity-relation:create', { model: relation });
  relation.set('label', 'advises');
  await mainChannel.request('store:entity-relation:update', { model: relation });
  const read = await mainChannel.request('store:entity-relation:getItem', { id: relation.id! });
  expect(read).toMatchObject({ label: 'advises' });
  await mainChannel.request('store:entity-relation:deleteBoth', { id: relation.get('key')! });
  const type = new EntityLinkType({ title: 'advises', fromType: 'Person', toType: 'Organization' });
  await mainChannel.request('store:entityLinkType:create', { model: type });
  const { key } = relation.attributes;
  // The last five leave out the reading of the list. The reading used `id` and is expected under
  // `key`: for a relation they are the same value.
  expect(sent().slice(-5)).toEqual([
    'POST /entity-relations',
    `POST /entity-relations/${key}`,
    `GET /entity-link/${key}`,
    `DELETE /entity-relations/both/${key}`,
    'POST /entity-link-types',
  ]);
  expect(platform.sent.every(({ headers }) => headers.mode === APP_NAME)).toBe(true);
  // Ids that aren't a list give `undefined` instead of a promise; the cast gets the wrong type
  // past the compiler.
  expect(mainChannel.request('store:entityLinkTypes:delete', { ids: 4 as never })).toBeUndefined();

  const told = vi.fn();
  ventChannel.on(Events.ERROR_HTTP_CUSTOM, told);
  // For a failure with this code, the title in the answer's body is what the user is told.
  await platform.fail({ path: 'types-tree', status: 500, body: { code: 'ARANGO_FOXX_ERROR', title: 'Old' } });
  await mainChannel.request('store:entity:getTypesTree', {}).catch(() => {});
  await vi.waitFor(() => expect(told.mock.calls[0]![0]).toMatchObject({ message: 'Old' }));
  const tree = await mainChannel.request('store:entity:getTypesTree', {});
  expect(tree.get('Organization')!.get('children')!.length).toBeGreaterThan(3);
});

it('the values of custom fields are kept with the entity whose page shows them', async () => {
  const { id } = await mainChannel.request('store:entity:getItemByName', { title: 'Nordalis Power' });
  const page = Entity.find(id)!.get('dashboards').first()!;
  // Without the cache each call asks the server again, so the second one shows what was really
  // stored.
  const read = () =>
    mainChannel.request('store:dashboard:getItem', {
      id: page.id!,
      withWidgets: true,
      widgetWithContent: true,
      useCache: false,
    });
  const widget = (await read()).get('widgets').find((one) => one.get('type') === 'EntityCustomfieldsWidget')!;
  const { metadata } = widget.get('data') as { metadata: { number: object } };
  const [field] = Object.keys(metadata.number);
  const data = { data: { number: { [field!]: { data: [{ val: 12, desc: 'now' }] } } } };
  // The address takes the id of the model given, here the widget's and not the entity's.
  await mainChannel.request('store:entity:updateCustomFields', { model: widget, data });
  await read();
  // `widget` comes from the first reading and is checked after the second, which has to fill the
  // same instance. The values are new, while the fields' descriptions stay.
  expect(widget.get('data')).toMatchObject({ ...data, metadata });

  // Without `replace` the field is added, so "Sites" comes after the "Employees" that was there.
  const added = await mainChannel.request('store:entity:updateCustomFieldsMeta', {
    id: 'Organization',
    data: { label: 'Sites', customFieldType: 'number', unit: 'integer' },
  });
  const labels = Object.values(added['hydra:member'][0]!.customType.number!).map(({ label }) => label);
  expect(labels).toEqual(['Employees', 'Sites']);
});
