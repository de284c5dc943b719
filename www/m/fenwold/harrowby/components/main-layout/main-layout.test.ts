/*
 * Mounts the whole layout in one region and drives it through ventChannel, while canned replies on
 * mainChannel stand for the stores and the navigation state. Three kinds of event are recorded in
 * the shared list sent, which the tests compare with what a mode, a click or a failed request
 * should cause. Tests that use open() begin after the first navigation, with that list emptied.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Consts } from '@/consts';
import Sections from '@/corvex/collections/sections.coll';
import User from '@/corvex/models/user.model';
import { Events, type EventName } from '@/events';
import { noHtml } from '@/lib/html';
import { i18next } from '@/lib/i18n';
import { $, Region, View } from '@/lib/mvc';
import type { DisplayModes } from '@/lib/navigation/requests';
import { mainChannel, ventChannel } from '@/message-channels';
import graph from '@/fenwold/harrowby/state_definition';
import HomeLayout from './views/main-layout.view';

const page = new Region({ el: document.body.appendChild(document.createElement('div')) });
let sent: [EventName, ...unknown[]][];

beforeEach(async () => {
  await i18next.init({ lng: 'en', ns: ['harrowby', 'main'] });
  sent = [];
  mainChannel
    .reply('store:user:getCurrent', (() => Promise.resolve(new User())) as never)
    .reply('store:section:getCollection', (() => Promise.resolve(new Sections())) as never)
    .reply('store:notification:getUnreadCount', () => Promise.resolve(0) as never)
    .reply('states:getRoutingDefinitionGraph', () => graph)
    .reply('states:getRoutePathContext', () => [])
    .reply('states:getRoutePathHistory', () => [])
    .reply('states:getNavbarSubLabel', () => '')
    .reply('states:getCurrentContext', () => undefined);
  for (const name of [
    Events.STATES_NAVIGATE,
    Events.SIDEBAR_TOGGLE,
    Events.TOGGLE_NAVBAR_DROPDOWN,
  ] as const) {
    // A payload is spread after the name, so an event without arguments is recorded as a list of
    // one.
    ventChannel.on(name, (...payload: unknown[]) => sent.push([name, ...payload]));
  }
});
// Without the second step the recorders of earlier tests would stay, and each event would enter
// the list several times.
afterEach(() => {
  page.empty();
  ventChannel.off(null, null, undefined);
});

async function open(modes: DisplayModes = {}): Promise<HomeLayout> {
  // This has to be answered before the start event, because showBreadcrumb asks for it while that
  // event is handled.
  mainChannel.reply('states:isInIframeMode', () => modes.iframeMode === true);
  const layout = new HomeLayout();
  page.show(layout);
  ventChannel.trigger(Events.APP_START_MAIN_LAYOUT, { route: [Consts.TYPE_GROUP], ...modes });
  // The navigation follows only once the request for the sections has settled, so it can't be
  // expected right after the trigger.
  await vi.waitFor(() =>
    expect(sent).toContainEqual([Events.STATES_NAVIGATE, { route: [Consts.TYPE_GROUP], ...modes }]),
  );
  // Lets timers that are already due run, such as the one hideAppLoader sets, before the record is
  // cleared.
  await new Promise((resolve) => setTimeout(resolve));
  sent = [];
  return layout;
}

/**
 * The breadcrumb's container is in the template in every mode, so only a child of it counts as a
 * menu.
 */
const MENUS = {
  bar: '.explorer-navbar__tabs',
  'bar of a window': '.explorer-navbar--popup',
  'side menu': '.portal-sidebar',
  breadcrumb: '.home-layout__breadcrumb > *',
};
/**
 * Names come out in the order of MENUS, and the expected lists have to keep to it.
 */
const menus = () =>
  Object.entries(MENUS).flatMap(([name, place]) => (document.querySelector(place) ? [name] : []));

it.each<[DisplayModes, string[]]>([
  [{}, ['bar', 'side menu', 'breadcrumb']],
  [{ printMode: true }, []],
  [{ iframeMode: true }, ['breadcrumb']],
  [{ popupMode: true }, ['bar of a window']],
])('a page opened as %j has its menus and no others', async (modes, expected) => {
  await open(modes);
  expect(menus()).toEqual(expected);
});

it('shows that it waits until there is a first page', () => {
  // A promise that never settles holds showMenubar before it sets menuParams, so neither a
  // navigation nor the view of a failed start can end the waiting.
  mainChannel.reply('store:section:getCollection', (() => new Promise(() => {})) as never);
  const layout = new HomeLayout();
  page.show(layout);
  ventChannel.trigger(Events.APP_START_MAIN_LAYOUT, { route: [Consts.TYPE_GROUP] });
  const sign = layout.el.querySelector<HTMLElement>('[role="progressbar"]')!;
  expect(sign.hidden).toBe(false);
  ventChannel.trigger(Events.STATES_DISPLAY_INNER_LAYOUT_MAIN_VIEW, new View({ template: () => noHtml }));
  expect(sign.hidden).toBe(true);
});

it('leads to a section on the page without leaving it, and to others by the home page', async () => {
  const layout = await open();
  const section = layout.el.appendChild(document.createElement('section'));
  section.id = 'section-5';
  const scroll = vi.spyOn(window, 'scrollTo').mockImplementation(() => {});
  const route = [Consts.TYPE_SECTIONS_ALL];
  // Section 5 is on the page, so one scroll and the closing of the panel are all that happens.
  // Section 6 is not, so its anchor goes to the home page; 0 counts as no id and gives
  // #main-content.
  ventChannel.trigger(Events.STATES_NAVIGATE_SECTIONS, 5);
  expect([sent, scroll.mock.calls.length]).toEqual([[[Events.TOGGLE_NAVBAR_DROPDOWN]], 1]);
  ventChannel.trigger(Events.STATES_NAVIGATE_SECTIONS, 6);
  ventChannel.trigger(Events.STATES_NAVIGATE_SECTIONS, 0);
  expect(sent.filter(([name]) => name === Events.STATES_NAVIGATE)).toEqual([
    [Events.STATES_NAVIGATE, { route, cfg: { anchor: '#section-6' } }],
    [Events.STATES_NAVIGATE, { route, cfg: { anchor: '#main-content' } }],
  ]);
});

it('moves the menus of my space between the bar and the side menu', async () => {
  // The request for saving stays pending, so the menus have to move without waiting for an answer;
  // each change of mode saves once.
  const save = vi.spyOn($, 'ajax').mockReturnValue($.Deferred() as never);
  const layout = await open();
  const hasButton = () => layout.getRegion('sidebarToggleButtonRegion').hasView();
  const { classList } = layout.el;
  ventChannel.trigger(Events.TOGGLE_MY_SPACE_MODE, Consts.MY_SPACE_MODE_SIDEBAR);
  await vi.waitFor(() => expect(hasButton()).toBe(true));
  expect(classList.contains('home-layout--sidebar-opened')).toBe(true);
  ventChannel.trigger(Events.TOGGLE_MY_SPACE_MODE, Consts.MY_SPACE_MODE_TOP);
  expect([hasButton(), save.mock.calls.length]).toEqual([false, 2]);
  // The layout itself sends the side menu only true; the false at the end comes from another
  // listener when the panel opens.
  expect(sent).toEqual([
    [Events.TOGGLE_NAVBAR_DROPDOWN, 'followed-topics', false],
    [Events.SIDEBAR_TOGGLE, true],
    [Events.TOGGLE_NAVBAR_DROPDOWN, 'followed-topics', true],
    [Events.SIDEBAR_TOGGLE, false],
  ]);
});

it('opens the page without menus that it cannot fill, and fills them later', async () => {
  // The first request fails and the second succeeds. The rejection is caught because open() asks
  // for the sections in the same turn.
  const answers = [Promise.reject(new Error('down')), Promise.resolve(new Sections())];
  const ask = vi.fn(() => answers.shift());
  mainChannel.reply('store:section:getCollection', ask as never);
  await open();
  const context = { type: Consts.TYPE_GROUP, currentContext: { cfg: {} } } as never;
  // The first navigation after the failure calls showMenubar(true), which asks past the cache at
  // once.
  ventChannel.trigger(Events.STATES_UPDATE_AFTER_NAVIGATE, context);
  expect(ask).toHaveBeenLastCalledWith(expect.objectContaining({ useCache: false }));
  await new Promise((resolve) => setTimeout(resolve));
  // A refresh returns before the step that navigates, so the page that is open stays as it is.
  expect(sent).toEqual([]);
});
