/*
 * Tests the search on the home page and the menu of the sections. The first two tests show the
 * page in a region of the document and steer it through App.qivConfig; the third draws the menu
 * for different open groups. The configuration and the listeners on the vent channel are shared,
 * so they are reset after each test, while each test sets the channel replies it needs.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Consts } from '@/consts';
import Sections from '@/corvex/collections/sections.coll';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { Region } from '@/lib/mvc';
import type { ContextEntry } from '@/lib/navigation/context';
import { mainChannel, ventChannel } from '@/message-channels';
import { createSectionEntries } from '@/fenwold/harrowby/components/menu-entries/section-entries';
import OnboardNavbarMenuView from './views/onboard-navbar-menu.view';
import OnboardView from './views/onboard.view';

// No texts are given, so labels show as their keys, such as harrowby:navbar.home.
beforeEach(() => i18next.init({ lng: 'en', ns: ['harrowby', 'main'] }));
afterEach(() => {
  App.qivConfig = {};
  vi.restoreAllMocks();
  ventChannel.off();
});

it('the home page has a search where the platform wants it, with a button except on phones', () => {
  mainChannel.reply('states:getRoutingDefinitionGraph', () => ({}));
  const region = new Region({ el: document.body.appendChild(document.createElement('main')) });
  // Shows a new page in the same region and returns the selectors of the parts that count as
  // visible. Nothing is resized: visibility is read from the classes.
  const show = (homepage: boolean, isSmall: boolean) => {
    App.qivConfig = { metasearch: { global: { homepage } } };
    const { el } = region.show(new OnboardView()).currentView!;
    const parts = ['h1', '.meta-search', '.input-group-btn button', '.js-search'];
    // Leaves out elements with the hiding class and whatever lies inside them. On a phone the
    // button is looked for as .input-group-btn button:not(.phone-hide, .phone-hide *).
    const hidden = isSmall ? '.phone-hide' : '.phone-only';
    return parts.filter((part) => el.querySelector(`${part}:not(${hidden}, ${hidden} *)`));
  };
  expect(show(false, false)).toEqual(['h1']);
  expect(show(true, false)).toEqual(['h1', '.meta-search', '.input-group-btn button']);
  expect(show(true, true)).toEqual(['h1', '.meta-search', '.js-search']);
  region.destroy();
});

it('Escape closes the results of the search from the button that asked for them, too', () => {
  mainChannel.reply('states:getRoutingDefinitionGraph', () => ({}));
  App.qivConfig = { metasearch: { global: { homepage: true } } };
  const region = new Region({ el: document.body.appendChild(document.createElement('main')) });
  const { el } = region.show(new OnboardView()).currentView!;
  const button = el.querySelector<HTMLElement>('.input-group-btn button')!;
  const results = el.querySelector<HTMLElement>('.meta-search__popup--results')!;
  button.click();
  expect(results.hidden).toBe(false);
  // The focus may still be on the button after the click, so the key starts there; bubbles lets
  // handlers on the elements around it hear it.
  button.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  expect(results.hidden).toBe(true);
  region.destroy();
});

it('the menu of the sections marks the one whose group is open, else home', () => {
  const sections = new Sections([
    { id: 1, name: 'Energy', groups: [{ id: 11, name: 'Renewables' }] },
    { id: 2, name: 'Mobility', groups: [{ id: 21, name: 'Cars' }] },
  ]);
  let group: object | undefined;
  // Reads the variable at each request, so setting group below is enough to change the next
  // drawing.
  mainChannel.reply(
    'states:getContextFromType',
    (type) => (type === Consts.TYPE_GROUP && group ? { data: group } : undefined) as ContextEntry | undefined,
  );
  // Builds the menu anew on each call, so the mark is worked out for the group that is open at
  // that moment.
  const draw = () => new OnboardNavbarMenuView({ collection: createSectionEntries(sections) }).render().el;
  const marked = () => [...draw().querySelectorAll('.selected')].map((entry) => entry.textContent);
  expect(marked()).toEqual(['harrowby:navbar.home']);
  // The group 21, Cars, belongs to the second section, so Mobility is marked and home no longer
  // is.
  group = sections.at(1)!.get('groups').at(0)!;
  expect(marked()).toEqual(['Mobility']);

  const asked = vi.fn();
  ventChannel.on(Events.STATES_NAVIGATE_SECTIONS, asked);
  for (const entry of draw().querySelectorAll('li')) entry.click();
  // Home asks with 0. The ids of the two sections, 1 and 2, are here the same as their places in
  // the menu.
  expect(asked.mock.calls).toEqual([[0], [1], [2]]);
});
