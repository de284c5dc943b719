/*
 * Checks, through the two message channels, how the side menu marks its entries, what a click on
 * an entry sends, and when the toggle button reacts to the pointer. The hooks answer the context
 * request from one variable and record what passes on the vent channel, so a test sets the place,
 * acts, and compares the record.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Consts, type TypeName } from '@/consts';
import Sections from '@/corvex/collections/sections.coll';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { Model } from '@/lib/mvc';
import type { NavigationResult } from '@/lib/navigation/requests';
import { mainChannel, ventChannel } from '@/message-channels';
import { createSectionEntries } from '@/fenwold/harrowby/components/menu-entries/section-entries';
import ExploreMenuView from './views/explore.view';
import FavoriteMenuItemView from './views/favorite.view';
import SideBarToggleButtonView from './views/sidebar-toggle-button.view';

const heard: unknown[][] = [];
/**
 * The place that the stubbed request reports; a test sets it before it renders an entry.
 */
let shown: TypeName;
beforeEach(async () => {
  await i18next.init({ lng: 'en', ns: ['harrowby'] });
  mainChannel.reply('states:isInContextOf', (type) => type === shown);
  // Each record starts with the event's name, followed by its arguments.
  ventChannel.on('all' as never, ((...message: unknown[]) => heard.push(message)) as never);
});
afterEach(() => {
  ventChannel.off();
  // Emptied in place, since the recorder pushes to this same array.
  heard.length = 0;
  vi.useRealTimers();
});

it('the entries are marked while the user is there; the sections stay as they are', () => {
  shown = Consts.TYPE_SECTIONS_ALL;
  const sections = new Sections([{ id: 1, name: 'Energy' }]);
  const explore = new ExploreMenuView({ collection: createSectionEntries(sections) }).render();
  const model = new Model({ name: 'My topics', type: Consts.TYPE_MY_TOPICS, icon: 'eye', selected: false });
  const page = new FavoriteMenuItemView({ model }).render();
  const marks = () =>
    [...explore.el.children, page.el].map((entry) => entry.classList.contains('sidebar-sub-group-selected'));
  // Two explore entries, home and Energy, come before the page. Energy stays false, because
  // entries other than home skip the marking.
  expect(marks()).toEqual([true, false, false]);
  shown = Consts.TYPE_MY_TOPICS;
  ventChannel.trigger(Events.STATES_UPDATE_AFTER_NAVIGATE, {} as NavigationResult);
  expect(marks()).toEqual([false, false, true]);
  expect(sections.at(0)!.has('selected' as never)).toBe(false);

  // Drops the navigation event sent above, so that only the click's messages are compared.
  heard.length = 0;
  page.el.click();
  expect(heard).toEqual([
    [Events.SIDEBAR_TOGGLE],
    [Events.STATES_NAVIGATE_VIA_MAIN_MENU, Consts.TYPE_MY_TOPICS],
  ]);
  page.destroy();
  explore.destroy();
});

it('a menu that was closed stays closed when the pointer is left on the button below it', () => {
  vi.useFakeTimers();
  const { el } = new SideBarToggleButtonView().render();
  // The button's rest of 500 ms counts from its creation; 1000 ms puts the pointer well past it.
  vi.advanceTimersByTime(1000);
  const enter = () =>
    el.dispatchEvent(
      Object.assign(new MouseEvent('pointerover', { bubbles: true }), { pointerType: 'mouse' }),
    );
  enter();
  expect(heard).toEqual([[Events.SIDEBAR_TOGGLE]]);
  // The closing is itself the second message, and it starts the rest anew: the pointer's next
  // entry adds nothing until time has moved on.
  ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
  enter();
  expect(heard).toHaveLength(2);
  vi.advanceTimersByTime(1000);
  enter();
  expect(heard).toHaveLength(3);
});
