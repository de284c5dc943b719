/*
 * Checks the breadcrumb from its single links up to the whole view and the edit mode switch. A
 * fake vent channel handler records what a click sends into the shared list, and canned replies on
 * the main channel stand in for the router. Both are set up again before each test, so a test may
 * replace a reply, as the one about groups does with the path context.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Consts } from '@/consts';
import Group from '@/corvex/models/group.model';
import Section from '@/corvex/models/section.model';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { Model } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import BreadcrumbView from './breadcrumb.view';
import EditModeSwitchView from './editmode-switch.view';
import type { NavLinkEntry } from './navlink.view';
import NavLinksView from './navlinks.view';

const {
  TYPE_SECTIONS_ALL: HOME,
  TYPE_SECTION,
  TYPE_GROUP,
  TYPE_DASHBOARD,
  TYPE_DOC_LIST,
  TYPE_GO_BACK,
} = Consts;
const inside = { displayPosition: Consts.STATES_LAYOUT_PARENT, replaceBreakpoint: 'md' } as const;

beforeAll(() => i18next.init({ lng: 'en', ns: ['main', 'harrowby'] }));

let sent: unknown[][];
beforeEach(() => {
  sent = [];
  // The handlers push into whatever list is current, so those of an earlier test would record an
  // event a second time if they stayed.
  ventChannel.off();
  for (const name of [
    Events.STATES_NAVIGATE,
    Events.STATES_GO_BACK,
    Events.STATES_GO_BACK_TO_KORVANE,
  ] as const) {
    ventChannel.on(name, (...payload: unknown[]) => sent.push([name, ...payload]));
  }
  mainChannel
    .reply('states:getRoutePathHistory', () => [])
    .reply('states:getRoutingDefinitionGraph', () => ({
      [HOME]: { type: HOME, breadcrumbLabel: 'Home' },
      [TYPE_DOC_LIST]: { type: TYPE_DOC_LIST, children: [{ name: TYPE_DASHBOARD, ...inside }] },
    }));
});

function drawLinks(entries: NavLinkEntry[], additionalNavLinksNb = 0) {
  const navLinks = entries.map((entry) => new Model<NavLinkEntry>(entry));
  return new NavLinksView({ navLinks, additionalNavLinksNb }).render().el;
}
/**
 * The index is the link's position on the page, counted from 0, not the index that its event
 * carries.
 */
const press = (el: Element, index: number) =>
  el.querySelector<HTMLElement>(`#navlink-${index} .navlink`)!.click();

it('each step leads back to its state, the last one nowhere', () => {
  const links = drawLinks(
    [
      { type: TYPE_GO_BACK, name: 'Analyses' },
      { type: TYPE_SECTION, id: 12, name: 'R&amp;D <b>' },
      { type: TYPE_GROUP, name: 'Batteries' },
      { type: TYPE_DASHBOARD, name: 'Cells' },
    ],
    1,
  );
  // The entity is decoded once and the tag survives as visible text, so nothing of the name turns
  // into markup.
  expect(links.querySelector('#navlink-1')!.textContent.trim()).toBe('R&D <b>');
  // The fourth link is pressed too, and adds no event because nothing follows it. The group stands
  // at position 2, but with one additional link before the path it reports 2 - 1 = 1.
  for (const index of [0, 1, 2, 3]) press(links, index);
  expect(sent).toEqual([
    [Events.STATES_GO_BACK_TO_KORVANE],
    [Events.STATES_NAVIGATE, { route: [HOME], cfg: { anchor: '#section-12' } }],
    [Events.STATES_GO_BACK, 1, true],
  ]);
});

// The dashboard is defined as a child shown within its parent from the md breakpoint on. At 1200
// pixels both are visible and the list is no link; at 700 the dashboard replaces the list, so
// going back makes sense.
it('a list that stands beside what was opened from it is no step back', () => {
  const path = [{ type: TYPE_DOC_LIST }, { type: TYPE_DASHBOARD }];
  const isLink = () => !drawLinks(path).querySelector('#navlink-0')!.classList.contains('unclickable');
  vi.spyOn(window, 'innerWidth', 'get').mockReturnValue(1200);
  expect(isLink()).toBe(false);
  vi.spyOn(window, 'innerWidth', 'get').mockReturnValue(700);
  expect(isLink()).toBe(true);
});

it('the way to a group begins at home and passes by its section', () => {
  const group = new Group({ id: 3, name: 'Batteries', section: new Section({ id: 5, name: 'Energy' }) });
  // The path itself knows neither home nor section. The node stub is there because the view looks
  // up the edit mode in the last state's node definition.
  const states = [
    { type: TYPE_GROUP, data: group, label: 'Batteries' },
    { type: TYPE_DASHBOARD, data: new Model({ id: 8 }), label: 'Cells' },
  ].map((entry) => ({ ...entry, node: { nodeDefinition: { state: {} } } }));
  mainChannel.reply('states:getRoutePathContext', () => states as never);
  const { el } = new BreadcrumbView().render();
  const names = [...el.querySelectorAll('.navlink-name')].map(({ textContent }) => textContent);
  expect(names).toEqual(['Home', 'Energy', 'Batteries', 'Cells']);
  // Two links were added before the path, so position 2 is the path's state 0.
  press(el, 2);
  expect(sent).toEqual([[Events.STATES_GO_BACK, 0, true]]);
});

it('the switch between reading and configuring shows the mode that it left the portal in', () => {
  // Must be set before the view is made, since the switch copies the mode on creation.
  App.isInEditMode = true;
  const { el } = new EditModeSwitchView().render();
  const look = () => [el.textContent.trim(), el.querySelector('i')!.className.match(/icon-(close|cog)/)?.[1]];
  expect(look()).toEqual(['harrowby:navbar.portal-config', 'close']);
  const heard = vi.fn();
  mainChannel.once('application:toggleEditMode', heard);
  el.click();
  // One click leaves the mode: the message carries false, the text goes and the cog replaces the
  // cross.
  expect([heard.mock.calls, look()]).toEqual([[[false]], ['', 'cog']]);
});
