/*
 * Takes the bar of a framed page through one visit: at home the way back is hidden, in a group it
 * appears beside the labels, and a click on it asks to go back. The answers on mainChannel have to
 * be in place before the bar is shown; a navigation event on ventChannel then makes it read them
 * anew.
 */
import { expect, it } from 'vitest';
import { Consts } from '@/consts';
import Sections from '@/corvex/collections/sections.coll';
import { Events } from '@/events';
import { Region } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import IframeNavbarView from './views/iframe-navbar.view';

it('tells in a frame where the user is, and leads back from there', () => {
  // The reply below reads this variable at each request, so assigning it later moves the user
  // without a new reply.
  let type: string = Consts.TYPE_SECTIONS_ALL;
  mainChannel
    .reply('states:getCurrentContext', () => ({ type }) as never)
    .reply('states:getHomeState', () => Consts.TYPE_SECTIONS_ALL)
    .reply('states:getRoutingDefinitionGraph', () => ({}))
    .reply('states:getNavbarLabel', () => 'renewables')
    .reply('states:getNavbarSubLabel', () => 'energy');
  const navbar = new IframeNavbarView({ sections: new Sections(), mySpaceMode: Consts.MY_SPACE_MODE_TOP });
  new Region({ el: document.body }).show(navbar);
  const back = navbar.el.querySelector('.explorer-navbar__back')!;
  expect(back.classList.contains('hidden')).toBe(true);

  type = Consts.TYPE_GROUP;
  ventChannel.trigger(Events.STATES_UPDATE_AFTER_NAVIGATE, {} as never);
  expect(back.classList.contains('hidden')).toBe(false);
  // The sub-label comes before the label.
  expect(navbar.el.querySelector('.explorer-navbar__labels')!.textContent.match(/\w+/g)).toEqual([
    'Energy',
    'Renewables',
  ]);
  let wentBack = false;
  ventChannel.once(Events.STATES_GO_BACK, () => (wentBack = true));
  back.querySelector('button')!.click();
  expect(wentBack).toBe(true);
  // Panels of the whole bar, which other parts ask for.
  ventChannel.trigger(Events.TOGGLE_NAVBAR_DROPDOWN, 'onboard', true);
});
