/*
 * Tests the sidebar in pieces and as a whole: the grouping by owner, the choice of a drop target,
 * who sees the filter, and a drag from press to release. The five topics built at the top serve
 * both the grouping and the rendered sidebars, so changing them affects both tests.
 */
import { expect, it, vi } from 'vitest';
import App from '@/app';
import Dashboards from '@/corvex/collections/dashboards.coll';
import Dashboard from '@/corvex/models/dashboard.model';
import '@/corvex/models/entity.model';
import User from '@/corvex/models/user.model';
import { mainChannel } from '@/message-channels';
import DashboardSidebarView from './dashboard-sidebar.view';
import { findTarget, followDragging } from './drop-targets';
import SidebarView, { createSubLists } from './sidebar.view';

let id = 0;
/**
 * The second owner has a login that matches "abc" in another case, and the third has no name, so
 * that the login has to serve as the title and for sorting.
 */
const ana = { id: 1, name: 'Ana', login: 'x' };
const bob = { id: 2, name: 'bob', login: 'ABCdef' };
const nameless = { id: 3, name: '', login: 'zoe' };
const page = (name: string, owners: object[], more: object = {}) =>
  new Dashboard({ id: ++id, name, summary: '', owners, ...more } as object);
/**
 * A search for "Abc" finds Wind by the login of an owner and Solar by its summary. The last page
 * of an entity has no publication, so it is missing even where its name matches.
 */
const dashboards = [
  page('Wind', [bob, ana]),
  page('Solar', [nameless], { summary: 'From the abc of light' }),
  page('Helvarion abc', [ana], { entity: { id: 5 }, publishedTopics: [{ id: 9 }] }),
  page('Nordalis', [bob], { entity: { id: 6 }, publishedTopics: [{ id: 8 }] }),
  page('Unpublished abc', [bob], { entity: { id: 7 } }),
];
const list = (query: string) =>
  createSubLists(dashboards, query).map(
    ({ title, topics }) => `${title}: ${topics.map((topic) => topic.get('name')).join(', ')}`,
  );

it('lists topics with each of their owners, and entities first', () => {
  // The title of the entities comes out empty in this test, which is why their line starts with a
  // colon.
  expect(list('')).toEqual([': Helvarion abc, Nordalis', 'Ana: Wind', 'bob: Wind', 'zoe: Solar']);
  // A login counts for topics, and only the name for entities.
  expect(list('Abc')).toEqual([': Helvarion abc', 'Ana: Wind', 'bob: Wind', 'zoe: Solar']);
  expect(list('nothing')).toEqual([]);
});

it('things are dropped only on what they are for', () => {
  document.body.innerHTML = `
    <section data-type="user" id="user"><p id="header"></p>
      <div data-type="dashboard" data-draggable-on="user,group" id="topic"><b></b></div>
    </section>
    <section data-type="widget" data-draggable-on="dashboard" id="widget"></section>`;
  const find = (selector: string) => document.querySelector<HTMLElement>(selector)!;
  const target = (dragged: string, below: string) => findTarget(find(dragged), find(below))?.id;
  // The widget is only for topics: it finds the one around the inner element, but nothing above
  // the header, where just the user's section lies around it. The topic finds that section from
  // the same place.
  expect(target('#widget', '#topic b')).toBe('topic');
  expect(target('#widget', '#header')).toBeUndefined();
  expect(target('#topic', '#header')).toBe('user');
  expect(target('#widget', '#widget')).toBeUndefined();
});

it('administrators choose whose topics are listed, except where their own are wanted', async () => {
  // This right makes canFilter answer true in the general sidebar; the other one answers false for
  // the same user.
  App.qivConfig = { rights: { userRights: { space: { admin: true } } } };
  const ask = vi.fn((_options: object) => Promise.resolve(new Dashboards(dashboards)));
  mainChannel
    .reply('states:getContextFromType', () => undefined)
    .reply('states:getCurrentContext', () => undefined)
    .reply('store:user:getCurrent', (() => Promise.resolve(User.findOrCreate({ id: 7 }))) as never)
    .reply('store:dashboard:getCollection', ask as never);
  const show = async (Sidebar: typeof SidebarView) => {
    const { el } = new Sidebar().render();
    // Sections appear only after the user and the topics have been fetched, so the test waits for
    // the first one.
    await vi.waitFor(() => expect(el.querySelector('.sideToolbarSection')).not.toBeNull());
    return el.querySelector('.explorer-sidebar__filter > *') !== null;
  };
  expect([await show(SidebarView), await show(DashboardSidebarView)]).toEqual([true, false]);
  // The last request came from the sidebar with the own topics, so its owner is the current user,
  // 7.
  expect(ask).toHaveBeenLastCalledWith(expect.objectContaining({ owners: [7], all: true }));
});

it('what is dropped goes to what is under the finger, also when the page has scrolled under it', () => {
  document.body.innerHTML = `
    <section data-type="user" id="user"></section><section data-type="group" id="group"></section>
    <div><b data-draggable-on="user,group" class="sortable-placeholder"></b></div>`;
  // Mouse events with the names of pointer events are enough here, as the handlers read only the
  // target, the coordinates and ctrlKey.
  const send = (type: string, target: Element = document.body) =>
    target.dispatchEvent(new MouseEvent(type, { bubbles: true, clientY: 9 }));
  const below = vi.fn();
  // The test says itself what lies below the pointer, first the user and then the group.
  document.elementFromPoint = below;
  const onDrop = vi.fn();
  const stop = followDragging({ onRest() {}, onDrop });
  send('pointerdown', document.querySelector('b')!);
  below.mockReturnValue(document.querySelector('#user'));
  send('pointermove');
  below.mockReturnValue(document.querySelector('#group'));
  // No pointermove follows the change, so the scroll alone has to turn the target to the group.
  document.dispatchEvent(new Event('scroll'));
  send('pointerup');
  expect(onDrop).toHaveBeenCalledWith(expect.objectContaining({ target: document.querySelector('#group') }));
  // The listeners are on the window and would outlive the test.
  stop();
});
