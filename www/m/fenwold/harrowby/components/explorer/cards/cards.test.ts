/*
 * Checks the summary text of a group and the card of a dashboard, including its follow badge, its
 * link and its clicks. Translations are replaced by their keys, and the main channel gets plain
 * answers before each test. A test that needs a route fills `states` before it draws its card.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import Dashboard from '@/corvex/models/dashboard.model';
import Group from '@/corvex/models/group.model';
import '@/corvex/models/entity.model';
import { Consts } from '@/consts';
import { Events } from '@/events';
import type { RoutingDefinitionGraph } from '@/lib/navigation/definitions';
import { mainChannel, ventChannel } from '@/message-channels';
import DashboardCardView from './dashboard-card.view';
import { getGroupSummary } from './group-card.view';

vi.mock('@/lib/i18n', () => ({
  // With a count of 3, a key ending in `.numberDashboards` gives "3 numberDashboards". Without a
  // count the join leaves a leading space, which trim removes.
  t: (key: string, { count }: { count?: number } = {}) => [count, key.split('.').at(-1)].join(' ').trim(),
}));

const topic = { name: 'Topic' };
const entity = { identifier: 'area_entity', entity: { title: 'Entity' } };

// A null page counts as nothing: beside one entity it leaves "1 numberEntities", and alone an
// empty text. The default summary appears when there are no published topics at all.
it.each([
  [{ summary: 'Wind and sun' }, 'Wind and sun'],
  [{ pages: [topic, topic, topic, entity] }, '3 numberDashboards / 1 numberEntities'],
  [{ pages: [entity, null] }, '1 numberEntities'],
  [{ pages: [null] }, ''],
  [{}, 'groupDefaultSummary'],
])(
  'a group with %o says "%s"',
  ({ summary = '', pages = [] }: { summary?: string; pages?: unknown[] }, text) => {
    const publishedTopics = pages.map((dashboard) => ({ dashboard }));
    expect(getGroupSummary(new Group({ summary, publishedTopics }))).toBe(text);
  },
);

let states: RoutingDefinitionGraph;
beforeEach(() => {
  // The reply below reads this variable at each request, so a test can assign its own graph later,
  // and none carries over to the next test.
  states = {};
  mainChannel.reply('states:getRoutingDefinitionGraph', () => states);
  mainChannel.reply('states:getCurrentContext', () => undefined);
  // Ids of `{ Dashboard: 8 }` give "/Dashboard/8", which the card's link shows as "#Dashboard/8".
  mainChannel.reply('controller:getUrlTo', (ids) => `/${Object.entries(ids).flat().join('/')}`);
});

it('the page of an entity shows the entity, and follows its changes', () => {
  const model = new Dashboard({
    id: 7,
    identifier: 'area_entity',
    entity: { id: 21, title: 'Helvarion', postIt: 'Wind parks', isFollowed: false },
  });
  const { el } = new DashboardCardView({ model }).render();
  // Looks the elements up again at each call, so it also holds when the card has redrawn them.
  const texts = () =>
    ['name', 'summary'].map((part) => el.querySelector(`.explorer-card__${part}`)!.textContent.trim());
  expect(texts()).toEqual(['Helvarion', 'Wind parks']);
  const badge = () => el.querySelector<HTMLElement>('.js-follow-badge')!.hidden;
  expect([badge(), el.querySelector('.js-follow')!.textContent.trim()]).toEqual([true, 'follow']);
  model.get('entity')!.set({ isFollowed: true });
  expect([badge(), el.querySelector('.js-follow')!.textContent.trim()]).toEqual([false, 'following']);
  model.get('entity')!.set({ title: 'Helvarion Energy' });
  // The event carries the id as a string, although the model holds the number 21. The follow state
  // above changes without such an event.
  ventChannel.trigger(Events.ENTITY_MODIFIED, '21');
  expect(texts()[0]).toBe('Helvarion Energy');
});

it('a card opens its page by a click anywhere', () => {
  const model = new Dashboard({ id: 8, name: 'Solar power' });
  const navigate = vi.fn();
  const clickCallback = vi.fn();
  ventChannel.on(Events.STATES_NAVIGATE, navigate);
  const draw = () => new DashboardCardView({ model, cardOptions: { clickCallback } }).render().el;
  states = { [Consts.TYPE_DASHBOARD]: { type: Consts.TYPE_DASHBOARD } };
  const open = draw();
  expect(open.querySelector('a')!.getAttribute('href')).toBe('#Dashboard/8');
  // A click with Ctrl on a link is left to the browser, so the card must not navigate as well.
  open.querySelector('a')!.dispatchEvent(new MouseEvent('click', { ctrlKey: true, bubbles: true }));
  expect(navigate).not.toHaveBeenCalled();
  open.click();
  expect(navigate.mock.calls[0]![0]).toMatchObject({ route: ['Dashboard'], ids: { Dashboard: 8 } });
  // Once after two clicks: the one with Ctrl doesn't call it either.
  expect(clickCallback).toHaveBeenCalledOnce();
});
