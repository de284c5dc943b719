/*
 * Tries the bar's panels, marks and buttons against a faked navigation. The variable path holds
 * the states from the outermost to the current one, and the stubs read it at each request, so a
 * test moves about by pushing onto it or replacing it. show() puts the bar into a main element,
 * and toggle() drives its panels over the event channel. An opening is awaited with untilOpen,
 * while a closing is checked at once.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Consts, type TypeName } from '@/consts';
import Sections from '@/corvex/collections/sections.coll';
import User from '@/corvex/models/user.model';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { Model, Region } from '@/lib/mvc';
import type { ContextEntry } from '@/lib/navigation/context';
import { mainChannel, metasearchChannel, ventChannel } from '@/message-channels';
import MySpaceHomeView from './views/explorer-navbar-dropdown-myspace-home.view';
import ExplorerNavbarView from './views/explorer-navbar.view';

const topic = (id: number, dashboard: object) => ({ id, dashboard });
/**
 * Topics 1 and 4 share this dashboard across two sections, which gives the test of the followed
 * topics its duplicate.
 */
const grids = { id: 1, name: 'Grids', isFollowed: true };
const SECTIONS = [
  {
    id: 1,
    name: 'Energy',
    groups: [
      { id: 1, name: 'Renewables', publishedTopics: [topic(1, grids), topic(2, { id: 2, name: 'Wind' })] },
      { id: 2, name: 'Storage', publishedTopics: [topic(3, { id: 3, name: 'Cells', isFollowed: true })] },
    ],
  },
  {
    id: 2,
    name: 'Mobility',
    groups: [{ id: 3, name: 'Cars', publishedTopics: [topic(4, grids)] }],
  },
];

let path: { type: TypeName; data?: unknown }[];
let navbar: ExplorerNavbarView;

beforeEach(async () => {
  await i18next.init({ lng: 'en', ns: ['harrowby', 'main'] });
  // A new array each time, since some tests push onto it.
  path = [{ type: Consts.TYPE_SECTIONS_ALL }];
  const find = (type: TypeName) => path.find((entry) => entry.type === type) as ContextEntry | undefined;
  // Each string in Consts gets a bare definition, so that a look-up by any of these states finds
  // one.
  const states = Object.values(Consts).filter((value) => typeof value === 'string');
  mainChannel
    .reply('states:getRoutingDefinitionGraph', () =>
      Object.fromEntries(states.map((type) => [type, { type }])),
    )
    .reply('states:getCurrentContext', () => path.at(-1) as ContextEntry | undefined)
    .reply('states:getContextFromType', find)
    .reply('states:isInContextOf', (type) => find(type) !== undefined)
    .reply('states:getHomeState', () => Consts.TYPE_SECTIONS_ALL)
    .reply('states:getNavbarLabel', () => 'energy')
    .reply('states:getNavbarSubLabel', () => '')
    .reply('store:notification:getUnreadCount', () => Promise.resolve(0) as never);
});
afterEach(() => {
  // The navbar is still unset when a test that never calls show() runs alone.
  navbar?.destroy();
  // App is shared by the tests, so rights or settings left here would reach the next one.
  App.qivConfig = {};
  vi.useRealTimers();
});

function show(): void {
  const place = document.body.appendChild(document.createElement('main'));
  navbar = new ExplorerNavbarView({
    sections: new Sections(SECTIONS),
    user: new User({ name: 'Anna' }),
    mySpaceMode: Consts.MY_SPACE_MODE_TOP,
  });
  new Region({ el: place }).show(navbar);
}

const panel = () => navbar.el.querySelector<HTMLElement>('.explorer-navbar__panel')!;
const tab = (name: string) => navbar.el.querySelector<HTMLElement>(`.navbar-${name} button`)!;
/**
 * Without a state the event turns the panel over; with one it says how the panel should be.
 */
const toggle = (...payload: [type?: string, state?: boolean]) =>
  ventChannel.trigger(Events.TOGGLE_NAVBAR_DROPDOWN, ...payload);
const isOpen = () => !panel().hidden;
const untilOpen = () => vi.waitFor(() => expect(isOpen()).toBe(true));

it('a panel opens and closes as it is asked, and goes when the user turns to something else', async () => {
  show();
  toggle('followed-topics');
  await untilOpen();
  expect(tab('myspace-button').getAttribute('aria-expanded')).toBe('true');
  // True leaves an open panel open, the bare call then closes it, and false leaves a closed one
  // closed.
  toggle('followed-topics', true);
  await untilOpen();
  toggle('followed-topics');
  expect(isOpen()).toBe(false);
  toggle('followed-topics', false);
  expect(isOpen()).toBe(false);

  toggle('profile', true);
  await untilOpen();
  // Both elements lie outside the bar, but a click on the button with this class leaves the panel
  // open, while one on the paragraph closes it.
  document.body.insertAdjacentHTML('beforeend', '<button class="button-my-space-mode"></button><p></p>');
  document.querySelector<HTMLElement>('.button-my-space-mode')!.click();
  expect(isOpen()).toBe(true);
  document.querySelector<HTMLElement>('p')!.click();
  expect(isOpen()).toBe(false);
  expect(navbar.el.querySelector('.icon-rotate-180-counterclock')).toBeNull();
});

it('what can be done with a place stays one button until another place shows', () => {
  const type = Consts.TYPE_DASHBOARD;
  const iconAction = { icon: 'eye', callback: 'toggleFollow' };
  // This reply takes the place of the one from beforeEach, whose definitions have no action.
  mainChannel.reply('states:getRoutingDefinitionGraph', () => ({ [type]: { type, iconAction } }) as never);
  path.push({ type, data: new Model({ id: 1 }) });
  show();
  const button = () => navbar.el.querySelector('.explorer-navbar__icon-action button');
  const first = button();
  ventChannel.trigger(Events.STATES_AFTER_STATE_ACTION);
  // Without this check two missing buttons would pass for the same one. The comparisons are by
  // identity, so a button that was built again for the same place would fail.
  expect(first).not.toBeNull();
  expect(button()).toBe(first);
  path.push({ type, data: new Model({ id: 2 }) });
  ventChannel.trigger(Events.STATES_AFTER_STATE_ACTION);
  expect(button()).not.toBe(first);
});

it('a panel waits two seconds for the pointer to come back', async () => {
  show();
  toggle('profile', true);
  await untilOpen();
  // The clock is faked only now, so that the opening has run on the real one.
  vi.useFakeTimers();
  const move = (type: string) => navbar.el.dispatchEvent(new MouseEvent(type, { bubbles: true }));
  move('mouseout');
  // At 1900 ms the panel still waits. The pointer's return has to cancel the wait, or the next
  // 5000 ms would close it; the second time the full 2000 ms pass.
  vi.advanceTimersByTime(1900);
  move('mouseover');
  vi.advanceTimersByTime(5000);
  expect(isOpen()).toBe(true);
  move('mouseout');
  vi.advanceTimersByTime(2000);
  expect(isOpen()).toBe(false);
});

it('the panel of the user’s space lists each followed topic once, every time', async () => {
  show();
  // The second round asks for a panel that is already open; rows added to the old ones instead of
  // replacing them would show up here.
  for (let time = 0; time < 2; time++) {
    toggle('followed-topics', true);
    await untilOpen();
    const texts = [...panel().querySelectorAll('.my-space-section :is(h3, button)')].map(({ textContent }) =>
      textContent.replace(/\s+/g, ' ').trim(),
    );
    // Renewables holds two topics but counts 1, as Wind isn't followed. Mobility is absent because
    // its only topic has the dashboard that Energy already lists.
    expect(texts).toEqual(['Energy', 'Renewables 1', 'Grids', 'Storage 1', 'Cells']);
  }
});

it('the user’s pages are those that he may see', () => {
  const pages = () => {
    const { el } = new MySpaceHomeView().render();
    // Only what follows the last dot is compared, so the front part of a dotted key doesn't
    // matter.
    return [...el.querySelectorAll('li')].map((item) => item.textContent.trim().split('.').at(-1));
  };
  const everybody = ['my-followed-topics', 'my-followed-newsletters', 'my-topics', 'my-baskets'];
  expect(pages()).toEqual(everybody);
  // The two rights together add two pages, which have to stand in their places in the order and
  // not at the end.
  App.qivConfig = { rights: { userRights: { onto: { view: true }, diff: { add: true } } } };
  expect(pages()).toEqual([
    'my-followed-topics',
    'my-followed-newsletters',
    'my-entities',
    'my-topics',
    'my-contributions',
    'my-baskets',
  ]);
});

// The second and third rows differ only in isFollowed: a followed topic belongs to the user's
// space even when it is reached through its group.
it.each<[string, typeof path, string]>([
  ['a group', [{ type: 'Group' }], 'onboard-dropdown'],
  ['a topic of a group', [{ type: 'Group' }, { type: 'Dashboard', data: new Model({}) }], 'onboard-dropdown'],
  [
    'a followed topic of a group',
    [{ type: 'Group' }, { type: 'Dashboard', data: new Model({ isFollowed: true }) }],
    'myspace-button',
  ],
  ['one of the user’s pages', [{ type: 'MyTopics' }], 'myspace-button'],
])('the bar marks the tab of %s', (_place, states, name) => {
  // Set before show(), so that the bar finds these states when it first appears.
  path = states;
  show();
  const marked = navbar.el.querySelectorAll('.navbar-dropdown-menu-selected');
  // The whole list is compared, so a second marked tab would fail too.
  expect([...marked]).toEqual([tab(name)]);
});

it('on a phone an icon leads to the last search, or back to its filters', () => {
  vi.spyOn(App, 'isMobileSize').mockReturnValue(true);
  // Replaced by an empty function, so that the call is counted and nothing is restored.
  const restore = vi.spyOn(App, 'restorePreviousSearchContext').mockImplementation(() => {});
  const filters = vi.fn();
  metasearchChannel.on(Consts.MS_TOGGLE_RESULT_LIST, filters);
  show();
  const icon = navbar.el.querySelector<HTMLElement>('.explorer-navbar__search-icon')!;
  const isShown = () => !icon.classList.contains('hidden');
  // The home page has a search of its own, if the platform wants it so.
  expect(isShown()).toBe(false);
  App.qivConfig = { metasearch: { global: { homepage: false } } };
  // Assigning the settings sends no event, so the bar is told by hand to look again.
  navbar.updateViewWithContext();
  expect(isShown()).toBe(true);
  icon.click();
  expect(restore).toHaveBeenCalledOnce();
  // The bar isn't told of this change: the click itself has to look up the current state. In the
  // search it sends false on the search channel, and the count of restores stays at one.
  path = [{ type: Consts.TYPE_META_SEARCH }];
  icon.click();
  expect(restore).toHaveBeenCalledOnce();
  expect(filters).toHaveBeenCalledExactlyOnceWith(false);
});
