/*
 * Checks the stores of sections, groups and published topics through main channel requests,
 * against one platform that is started as admin and closed after the last test. The bare store
 * imports matter: loading a store is what registers its answers. Platform and loaded models are
 * shared, so what one test creates or moves is still there for the next. The first test has to
 * stay first, as it expects no known section and an empty log of requests.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
import Dashboard from '@/corvex/models/dashboard.model';
import Group from '@/corvex/models/group.model';
import Section from '@/corvex/models/section.model';
import { Collection, restUrl } from '@/lib/mvc';
import { callServer } from '@/lib/server';
import { mainChannel } from '@/message-channels';
import './group.store';
import './published-topic.store';
import './section.store';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform('admin');
});
afterAll(() => platform.close());

const getSections = () => mainChannel.request('store:section:getCollection');

it('sections come with their groups, and these with their topics, one instance of each', async () => {
  // This answer comes without a promise and looks among loaded sections alone. The log below
  // proves it: the list is the one request that was sent.
  expect(mainChannel.request('store:section:getItem', { id: 1 })).toBeUndefined();
  const sections = await getSections();
  expect(platform.sent.map(({ url }) => url)).toEqual(['/sections?with_dashboards=true']);
  const section = sections.first()!;
  expect(mainChannel.request('store:section:getItem', { id: 1 })).toBe(section);

  const group = section.get('groups').first()!;
  expect(group.get('section')).toBe(section);
  expect(group.get('imageCropPath')).toContain('qiv_id=section-energy-0');
  // Sections hold groups and groups hold topics, so two levels are flattened. The result has one
  // entry for each topic, and a dashboard with two topics stands in it twice.
  const dashboards = sections
    .map((item) =>
      item.get('groups').map((one) => one.get('publishedTopics').map((topic) => topic.get('dashboard')!)),
    )
    .flat(2);
  const followed = dashboards.filter((dashboard) => dashboard.get('isFollowed'));
  const counted = sections.reduce((sum, item) => sum + item.get('followedItemsNb')!, 0);
  expect(followed.length).toBe(counted);
  // Without this, the comparison above would also pass with nothing followed, as 0 equals 0.
  expect(counted).toBeGreaterThan(0);
  // Two topics lead to the same dashboard, which must be one object, or a change made through one
  // topic would be missed by the other.
  const twice = dashboards.find((dashboard) => dashboard.get('publishedTopics').length === 2)!;
  expect(Dashboard.find(twice.id!)).toBe(twice);

  // What comes with them shows, too.
  expect(sections.isShown()).toBe(false);
  // A listener on an inner list is enough for the outer one to count as shown.
  group.get('publishedTopics').on('update', () => {});
  expect(sections.isShown()).toBe(true);
});

it('a moved section stands in its new place when the list is read again', async () => {
  const sections = await getSections();
  const [, second, third] = sections.models as [Section, Section, Section];
  const data = { orderIndex: third.get('orderIndex') - 3 };
  await mainChannel.request('store:section:update', { model: third, data });
  // With `useCache: false` the server is asked again, so the order comes from its answer and not
  // from a remembered list.
  const again = await mainChannel.request('store:section:getCollection', { useCache: false });
  // The first section keeps index 0; the other two have changed places at 1 and 2.
  expect(again.models.slice(1, 3)).toEqual([third, second]);
});

it('a created section joins its list, and leaves it with its groups when it is deleted', async () => {
  const sections = await getSections();
  const refused = vi.fn();
  // The blank name is refused by the server. The promise rejects whatever the error callback does,
  // hence the empty catch at the end.
  mainChannel
    .request('store:section:create', {
      model: new Section(),
      collection: sections,
      data: { name: ' ' },
      error(_object, response, event) {
        // Marks the failure as dealt with, so that it isn't reported to everybody.
        event.preventDefault();
        refused(response.responseJSON!.violations![0]!.propertyPath);
      },
    })
    .catch(() => {});
  await vi.waitFor(() => expect(refused).toHaveBeenCalledWith('name'));

  const created = await mainChannel.request('store:section:create', {
    collection: sections,
    data: { name: 'Watch list' },
  });
  expect(sections.last()).toBe(created);
  const data = { name: 'Rivals', section: created.id };
  const { id } = await mainChannel.request('store:group:create', { data });
  // The group has to be known before the section is deleted, or its absence afterwards would prove
  // nothing.
  expect(mainChannel.request('store:group:getItem', { id })).toBeDefined();
  // The store notes the section's groups before it sends the request, and ends them once the
  // deletion has succeeded.
  await mainChannel.request('store:section:delete', { id: created.id });
  expect(sections.includes(created)).toBe(false);
  expect(mainChannel.request('store:group:getItem', { id })).toBeUndefined();
});

it('what a colleague has deleted already leaves its list when it is deleted again', async () => {
  const sections = await getSections();
  const created = await mainChannel.request('store:section:create', {
    collection: sections,
    data: { name: 'Gone' },
  });
  // This call goes past the store, as a colleague's would, so the list here doesn't learn of it.
  await callServer({ url: restUrl(`/sections/${created.id}`), method: 'DELETE' });
  expect(sections.includes(created)).toBe(true);
  // The server no longer has the section, but for a DELETE that counts as success, and the list is
  // put right.
  await mainChannel.request('store:section:delete', { id: created.id });
  expect(sections.includes(created)).toBe(false);
});

it('a section is deleted after a question, which shows its name as it was typed', async () => {
  const name = '<b>Watch</b> list';
  const section = await mainChannel.request('store:section:create', { data: { name } });
  document.body.innerHTML = '<main></main>';
  section.onClickDelete();
  // The dialog appears some time after the click, so up to five seconds are allowed.
  await vi.waitFor(() => expect(document.querySelector('.dialog_confirm button')).not.toBeNull(), 5000);
  // A `b` element here would mean that the name was inserted as markup instead of text.
  expect(document.querySelector('.dialog_content b')).toBeNull();
  document.querySelector<HTMLElement>('.dialog_confirm button')!.click();
  await vi.waitFor(() => expect(Section.find(section.id)).toBeUndefined());
});

it('a topic is shown in a group once, and a group stands in its section where it was put', async () => {
  const [section] = (await getSections()).models;
  const [first, second] = section!.get('groups').models;
  // The first of two groups moves behind the second, so the list read next has them reversed.
  await mainChannel.request('store:group:update', { model: first, data: { orderIndex: 3 } });
  const groups = await mainChannel.request('store:group:getCollection', { sectionId: section!.id });
  expect(groups.models).toEqual([second, first]);

  const topics = second!.get('publishedTopics');
  const count = topics.length;
  // Finds a dashboard that the section lists have loaded; no request is made for it.
  const missing = Dashboard.find(60)!;
  // The result isn't awaited here; the growing list below shows that the topic was created.
  void second!.publishAction(missing.id!);
  await vi.waitFor(() => expect(topics).toHaveLength(count + 1));
  expect(missing.isInGroup(second!)).toBe(true);
  // The same dashboard in the same group is refused, and the list must not keep a topic for it:
  // the length stays at `count + 1`.
  const again = { dashboard: missing.id, group: second!.id, orderIndex: 1 };
  const request = mainChannel.request('store:published-topic:create', { data: again, collection: topics });
  await expect(request).rejects.toBeDefined();
  expect(topics).toHaveLength(count + 1);

  const deleted = vi.fn();
  topics.on('dashboardDeleted', deleted);
  // Leaving some other list isn't a deletion, so the topics stay silent until the dashboard's own
  // `destroy` event.
  new Collection<Dashboard>([missing]).remove(missing);
  expect(deleted).not.toHaveBeenCalled();
  missing.trigger('destroy', missing);
  expect(deleted).toHaveBeenCalledOnce();
});

it('a group without a picture shows one from stock', () => {
  const group = Group.findOrCreate({ id: 'plain', displayThumbnail: '/chosen.png' });
  expect(group.get('thumbnail')).toBe('/chosen.png');
  // The pattern takes a single digit: `stock/4.svg` matches, `stock/12.svg` doesn't.
  expect(group.get('imageCropPath')).toMatch(/stock\/\d\.svg$/);
});
