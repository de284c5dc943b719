/*
 * Mounts the side menu or a top bar in the document and checks how they answer clicks, model
 * changes and channel messages. `show` puts a view into a new region. The hook before each test
 * records what passes through `ventChannel` in `heard` and answers requests for the current user;
 * the hook after it removes the listeners, the region and the configuration again.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { watchReloads } from '../../../../../tools/test-page';
import App from '@/app';
import NavbarGeneric from '@/corvex/components/navbar-generic/views/navbar-generic.view';
import User from '@/corvex/models/user.model';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { Region } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import SidebarGeneric from './views/sidebar-generic.view';

/**
 * The tests share this one model, and it isn't made anew between them: what a test sets on it
 * stays set.
 */
const user = new User({ id: 1, login: 'maya', name: 'Maya Ruiz', avatar: '', lang: 'en' });
const heard: unknown[][] = [];
let region: Region;
beforeEach(async () => {
  await i18next.init({ lng: 'en', ns: ['main', 'harrowby'] });
  // A listener to "all" gets the event's name before its arguments, so an entry of `heard` reads
  // [event, ...payload].
  ventChannel.on('all' as never, ((...message: unknown[]) => heard.push(message)) as never);
  // Callers take the answer in two ways: the custom buttons by the `success` callback, the header
  // by the promise. The callback runs at once, so the links are there without waiting.
  mainChannel.reply('store:user:getCurrent', (request) => {
    request?.success?.(user, { status: 200 });
    return Promise.resolve(user) as never;
  });
});
afterEach(() => {
  ventChannel.off();
  mainChannel.stopReplying('store:user:getCurrent');
  region.destroy();
  document.body.replaceChildren();
  heard.length = 0;
  App.qivConfig = {};
});

function show<V extends SidebarGeneric | NavbarGeneric>(view: V): V {
  region = new Region({ el: document.body.appendChild(document.createElement('main')) });
  region.show(view);
  return view;
}

it('the user’s name opens his menu; each of its entries that leads elsewhere closes the side menu first', () => {
  const { el } = show(new SidebarGeneric({ user }));
  const submenu = el.querySelector('.sidebar__submenu')!;
  expect(submenu.classList.contains('hidden')).toBe(true);
  el.querySelector<HTMLElement>('.sidebar-header__name')!.click();
  expect(submenu.classList.contains('hidden')).toBe(false);
  // The click on the name has sent a message of its own; without this it would stand before the
  // two that are compared.
  heard.length = 0;
  el.querySelector<HTMLElement>('.sidebar-header__avatar')!.click();
  expect(heard).toEqual([[Events.SIDEBAR_TOGGLE, false], [Events.EDIT_PROFILE]]);
});

it('the administrators’ links show to those whom they are for, and lead nowhere unsafe', () => {
  // Canteen names no users and is for everybody, the second names maya, the third only tom, and
  // the last has neither label nor picture. So two of four remain, and the script address becomes
  // an empty `href`.
  const customNavbarButtons = [
    { labelFront: 'Canteen', url: 'https://example.org/menu' },
    { labelFront: 'For me', url: 'javascript:alert(1)', users: ['maya'] },
    { labelFront: 'For others', url: '/x', users: ['tom'] },
    { url: '/nameless' },
  ];
  // This has to be set before the menu is shown, because the buttons read the configuration while
  // they are being created.
  App.qivConfig = { publishedConfig: { main: { customNavbarButtons } } };
  const { el } = show(new SidebarGeneric({ user }));
  const links = [...el.querySelectorAll<HTMLAnchorElement>('.sidebar--custom-buttons a')];
  expect(links.map((link) => [link.textContent.trim(), link.getAttribute('href')])).toEqual([
    ['Canteen', 'https://example.org/menu'],
    ['For me', ''],
  ]);
});

it('another language of the user reloads the page, once its texts are there', async () => {
  const steps: string[] = [];
  vi.spyOn(i18next, 'changeLanguage').mockImplementation(async (language) => {
    steps.push(language!);
    return i18next.t;
  });
  watchReloads(() => steps.push('reload'));
  show(new SidebarGeneric({ user }));
  user.set('lang', 'fr');
  // Nothing hands out the promise of the language change, so the test polls until both steps have
  // been noted.
  await vi.waitFor(() => expect(steps).toEqual(['fr', 'reload']));
});

it('the button of a top bar follows the side menu', () => {
  const bar = show(new NavbarGeneric());
  bar.buildSidebarButton();
  // A boolean sets the state, and repeating `true` changes nothing. Any other value here flips it:
  // `{}` turns the arrow into bars, and `undefined` turns it back.
  const icons = [true, true, {}, undefined, false].map((state) => {
    ventChannel.trigger(Events.SIDEBAR_TOGGLE, state);
    return bar.leftBtn!.currentIcon;
  });
  expect(icons).toEqual(['left-arrow', 'left-arrow', 'bars', 'left-arrow', 'bars']);
  expect(bar.leftBtn!.el.className).toContain('hidden-lg');
});
