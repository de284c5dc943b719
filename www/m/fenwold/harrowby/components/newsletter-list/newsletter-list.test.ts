/*
 * Shows the newsletter list as on a phone or a desktop, and counts how often it navigates, closes
 * as a pop-up and closes as a dialog. The mocks are shared: show wires the two closing ones to
 * each new view, and calls reads the counts in that order. They add up within a test and are
 * cleared after it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import Newsletters from '@/corvex/collections/newsletters.coll';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { ventChannel } from '@/message-channels';
import NewsletterListPopupView from './newsletter-list.view';

const navigate = vi.fn();
const closeDialog = vi.fn();
const closePopup = vi.fn();
beforeEach(async () => {
  await i18next.init({ lng: 'en', ns: ['harrowby', 'korvane'] });
  ventChannel.on(Events.STATES_NAVIGATE, navigate);
});
afterEach(() => {
  ventChannel.off();
  vi.clearAllMocks();
});

function show(isSmall: boolean, navigateOnClick = false): HTMLElement {
  // The template asks for the size while rendering, so this must come before render.
  vi.spyOn(App, 'isMobileSize').mockReturnValue(isSmall);
  const collection = new Newsletters([{ id: 4, name: 'Weekly' }]);
  const view = new NewsletterListPopupView({ collection, navigateOnClick }).render();
  view.on({ 'popup:close': closePopup, [Events.VIEW_CANCEL]: closeDialog });
  return view.el.querySelector('.o-list')!;
}
const calls = () => [navigate, closePopup, closeDialog].map(({ mock }) => mock.calls.length);

it('a click closes the list of newsletters, and opens one only where that is wanted', () => {
  show(false).querySelector<HTMLElement>('.newsletter-item')!.click();
  expect(calls()).toEqual([0, 1, 1]);
  show(true, true).querySelector<HTMLElement>('.newsletter-item')!.click();
  // The counts go on from the first click: both lists closed, but only the second navigated.
  expect(calls()).toEqual([1, 2, 2]);
  expect(navigate.mock.calls[0]![0]).toMatchObject({ route: ['Newsletter'], ids: { Newsletter: 4 } });
});

it('the list goes with the pointer, except on a phone', () => {
  // jQuery makes its mouseleave out of mouseout, hence this event. The phone's list lacks the
  // pop-up class and ignores it; the desktop's closes once, which sends both closing events.
  for (const isSmall of [true, false]) show(isSmall).dispatchEvent(new MouseEvent('mouseout'));
  expect(calls()).toEqual([0, 1, 1]);
});
