/*
 * Runs the help view in a real document against a started test platform, and checks what a user
 * would see on a wide screen and on a phone. A new region per test holds the view, and `open`
 * waits until the contents have arrived. Later steps click real elements and wait wherever the
 * answer comes with a delay. The last two tests do without `open` and pass in their own data.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import '@/corvex/stores/help.store';
import Helps from '@/corvex/collections/helps.coll';
import type Help from '@/corvex/models/help.model';
import { i18next } from '@/lib/i18n';
import { Region } from '@/lib/mvc';
import { closeCover } from '@/lib/navigation/steps';
import { startPlatform } from '../../../../../platform/testing';
import HelpContentView from './views/help-content.view';
import HelpView from './views/help.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  await i18next.init({ lng: 'en', ns: ['main'] });
  // One platform serves all tests in this file and is closed after the last.
  platform = await startPlatform('reader');
});
afterAll(() => platform.close());
let page: Region;
beforeEach(() => (page = new Region({ el: document.body.appendChild(document.createElement('div')) })));
// Views left behind could go on listening, as the search results do on the window.
afterEach(() => void page.reset());

const onPhone = (isPhone: boolean) => vi.spyOn(App, 'isMobileSize').mockReturnValue(isPhone);
beforeEach(() => {
  // Wide is the default; a phone test calls `onPhone(true)` before it opens the view, as the
  // layout is chosen from this.
  onPhone(false);
  vi.spyOn(window, 'scrollTo').mockImplementation(() => {});
});

/**
 * The type hides that nothing may be found, so waiting tests compare with null.
 */
const $ = (selector: string) => document.querySelector<HTMLElement>(selector)!;

async function open(): Promise<HelpView> {
  const view = new HelpView();
  page.show(view);
  // The sections are loaded after the view is shown, so clicks before this would find no element.
  await vi.waitFor(() => expect($('#help_1')).not.toBeNull());
  return view;
}

it('opens its contents down to the section that is read, and leaves closed ones alone', async () => {
  await open();
  expect($('.help-content h2').textContent).toBe('First steps');
  $('#help_2').click();
  $('#help_2-1').click();
  await vi.waitFor(() => expect($('.help-content h2').textContent).toBe('Following a topic'));
  expect([$('.trigger_1').hidden, $('.trigger_2').hidden]).toEqual([true, false]);
  $('.disabled_help').click();
  // The heading is the same as before: a click on a closed section changes nothing.
  expect($('.help-content h2').textContent).toBe('Following a topic');
});

it('finds sections, and shows those that are open to the user', async () => {
  await open();
  const field = $('.input-help-search input') as HTMLInputElement;
  const search = (text: string) => {
    field.value = text;
    // The view listens for input events through an ancestor of the field, so the event must
    // bubble. The wait spans the typing pause and the answer.
    field.dispatchEvent(new Event('input', { bubbles: true }));
    return vi.waitFor(() => expect($('.result-help-search')).not.toBeNull());
  };
  await search('picture and language');
  // A click anywhere outside the field hides the results without discarding them, so a click into
  // the field brings them back.
  document.body.click();
  expect($('.result-help-search').hidden).toBe(true);
  field.click();
  expect($('.result-help-search').hidden).toBe(false);
  $('.result-help-search button').click();
  await vi.waitFor(() => expect($('.help-content h2').textContent).toBe('Your profile'));
});

it('is one page after the other on a phone', async () => {
  onPhone(true);
  const view = await open();
  // No section is opened in advance on a phone; the contents come first.
  expect($('.help-content')?.textContent.trim()).toBe('');
  $('#help_1').click();
  $('#help_1-2').click();
  await vi.waitFor(() => expect($('.help-top__section').textContent).toBe('Finding your way'));
  $('#help-search-button').click();
  // The open search takes the place of the section's name.
  expect($('.help-top__section').hidden).toBe(true);
  view.onBackClick();
  const isReading = () => $('.help-page').classList.contains('help--section');
  expect(isReading()).toBe(false);
  // The phone's own way back leads to the contents, too, and from there out of the help.
  $('#help_1-1').click();
  await vi.waitFor(() => expect(isReading()).toBe(true));
  // The entries are evaluated in order: the first call closes the section, so reading is over, and
  // the second finds nothing more to close.
  expect([closeCover(), isReading(), closeCover()]).toEqual([true, false, false]);
});

it('leads links and pictures to the platform, however the place of its address is written', () => {
  // One placeholder is in small letters and one in capitals, and both must be replaced.
  const content = '<a href="__korvane_url__help">x</a><img src="__KORVANE_URL__a.png">';
  const model = new Helps([{ id: '1', content }]).first() as Help;
  const { el } = new HelpContentView({ model }).render();
  expect(el.querySelector('a')!.getAttribute('href')).toBe(`${config.korvaneBaseUrl}help`);
  expect(el.querySelector('img')!.getAttribute('src')).toBe(`${config.korvaneBaseUrl}a.png`);
});

it('says so when there is nothing to read', () => {
  // An empty collection handed in shows the error at once, with no wait.
  page.show(new HelpView({ collection: new Helps() }));
  expect($('.help__error').hidden).toBe(false);
});
