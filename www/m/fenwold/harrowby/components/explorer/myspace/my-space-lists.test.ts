/*
 * Checks the two topic lists of the user's space, rendered alone with channel replies in place of
 * the router. The first test follows the cards while the models change, the second what happens on
 * opening and once the loader is hidden. Translations answer their key, so texts are compared as
 * keys.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import Dashboards from '@/corvex/collections/dashboards.coll';
import PublishedTopics from '@/corvex/collections/published-topics.coll';
import Dashboard from '@/corvex/models/dashboard.model';
import PublishedTopic from '@/corvex/models/published-topic.model';
import '@/corvex/models/entity.model';
import '@/corvex/models/group.model';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { mainChannel, ventChannel } from '@/message-channels';
import FollowedListView from './followed-list.view';
import MyTopicListView from './my-topic-list.view';

vi.mock('@/lib/i18n', () => ({ t: (key: string) => key }));

let isComingBack = false;
beforeEach(() => {
  const type = Consts.TYPE_DASHBOARD;
  mainChannel.reply('states:getRoutingDefinitionGraph', () => ({ [type]: { type } }));
  mainChannel.reply('controller:getUrlTo', () => '/');
  mainChannel.reply('states:isNavigatingThroughHistory', () => isComingBack);
});
// The channel outlives a test: a spy left on it would hear the navigations of the next case too.
afterEach(() => ventChannel.off(Events.STATES_NAVIGATE));

const namesIn = (el: Element) => [...el.querySelectorAll('h3')].map(({ textContent }) => textContent);

it('a followed topic has one card, as long as it is followed and exists', () => {
  const [wind, sun, rain] = ['Wind', 'Sun', 'Rain'].map(
    (name, index) => new Dashboard({ id: index + 1, name, isFollowed: index < 2 }),
  );
  const company = new Dashboard({
    id: 9,
    identifier: 'area_entity',
    entity: { id: 1, title: 'Company', isFollowed: true },
  });
  // Wind stands here three times, and the last publication has no page. Of the five that differ,
  // Rain isn't followed yet, and the company's page gets no card here although its entity is
  // followed.
  const pages = [wind, wind, sun, rain, company, wind, null];
  const collection = new PublishedTopics(
    pages.map((dashboard, index) => new PublishedTopic({ id: index + 1, dashboard })),
  );
  const { el } = new FollowedListView({ collection }).render();
  expect(namesIn(el)).toEqual(['Sun', 'Wind']);
  rain!.set({ isFollowed: true });
  expect(namesIn(el)).toEqual(['Rain', 'Sun', 'Wind']);
  rain!.set({ isFollowed: false });
  wind!.trigger('destroy', wind);
  sun!.set({ isFollowed: false });
  expect(el.querySelector('.explorer-empty')!.textContent).toBe('harrowby:explorer.no-follow');
  // The list filters into a collection of its own, so the seven publications handed in are still
  // there.
  expect(collection).toHaveLength(pages.length);
});

// "0" parses to 0 and "none" to NaN, and neither is above 0. The id 14 leads to a navigation only
// when the user isn't coming back.
it.each([
  ['0', false, undefined],
  ['none', false, undefined],
  [14, true, undefined],
  [14, false, 14],
])('with the last topic %s, coming back %s, my topics open %s', (last, back, opened) => {
  App.qivConfig = { global: { myLastDashboard: last } };
  isComingBack = back;
  const navigate = vi.fn();
  ventChannel.on(Events.STATES_NAVIGATE, navigate);
  const collection = new Dashboards(['solar', 'Wind', 'Rain'].map((name) => new Dashboard({ name })));
  const { el } = new MyTopicListView({ collection }).render();
  expect(navigate.mock.calls[0]?.[0].ids.Dashboard).toBe(opened);
  expect(el.hidden).toBe(opened !== undefined);
  // That topic may have gone.
  ventChannel.trigger(Events.HIDE_LOADER);
  expect(el.hidden).toBe(false);
  // Case doesn't count in the order: by character codes "solar" would come last.
  expect(namesIn(el)).toEqual(['Rain', 'solar', 'Wind']);
});
