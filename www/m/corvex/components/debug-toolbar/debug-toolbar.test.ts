/*
 * Clicks a switch of the debug toolbar twice, and checks both the button and the class on the root
 * element after each click.
 */
import { expect, it } from 'vitest';
import User from '@/corvex/models/user.model';
import { mainChannel } from '@/message-channels';
import DebugToolbarView from './views/debug-toolbar.view';

it('switches a feature of the page off and on', () => {
  // The toolbar asks for the current user as it renders, so the reply has to be there first.
  mainChannel.reply('store:user:getCurrent', () => Promise.resolve(new User()) as never);
  const { classList } = document.documentElement;
  // Starts with the feature off, so the first click has to turn it on.
  classList.add('no-flexbox');
  const { el } = new DebugToolbarView().render();
  const flexbox = el.querySelector<HTMLElement>('[data-feature="flexbox"]')!;
  flexbox.click();
  expect([flexbox.classList.contains('enabled'), classList.contains('no-flexbox')]).toEqual([true, false]);
  flexbox.click();
  expect([flexbox.classList.contains('enabled'), classList.contains('no-flexbox')]).toEqual([false, true]);
});
