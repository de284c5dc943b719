/*
 * Drives AppController through the message channels and checks what comes out. One controller
 * serves every test; requests go in on mainChannel or korvaneChannel, and chosen ventChannel
 * events collect in `sent` in the order they fire. `sent` and the state handler are reset before
 * each test, but replies set with `answer` stay registered.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import App from './app';
import { Consts } from './consts';
import { Events } from './events';
import { View } from './lib/mvc';
import { korvaneChannel, mainChannel, ventChannel } from './message-channels';
import AppController from './controller';

const sent: unknown[][] = [];
const answer = (name: string, reply: unknown) => mainChannel.reply(name as never, reply as never);

beforeAll(() => {
  new AppController();
  for (const name of [Events.SHOW_MODAL, Events.GO_HOME, Events.ERROR_RESET_STATES, Events.HIDE_LOADER]) {
    // Modal settings arrive under `params` and are unwrapped; an event without a payload is
    // recorded with undefined.
    ventChannel.on(name, (payload?: { params?: object }) => sent.push([name, payload?.params ?? payload]));
  }
  answer('store:user:getCurrent', () => Promise.resolve('the user'));
});

beforeEach(() => {
  sent.length = 0;
  App.stateHandler = undefined;
});

it('tells the user what went wrong with a request, in the words of the platform where it has some', () => {
  const body = { code: 'ARANGO_FOXX_ERROR', title: 'Version 2 is needed' };
  mainChannel.trigger('controller:handleHTTPGlobalErrors', { status: 403 } as never);
  mainChannel.trigger('controller:handleHTTPGlobalErrors', { status: 500, responseJSON: body } as never);
  // The comparison is exact, so it also fixes that the second error, shown as 'custom' with the
  // body's title, resets no states.
  expect(sent).toEqual([
    [Events.HIDE_LOADER, undefined],
    [Events.SHOW_MODAL, expect.objectContaining({ status: 403 })],
    [Events.ERROR_RESET_STATES, undefined],
    [Events.HIDE_LOADER, undefined],
    [Events.SHOW_MODAL, expect.objectContaining({ status: 'custom', message: 'Version 2 is needed' })],
  ]);
});

it('keeps quiet when the navigation asked for it', () => {
  App.stateHandler = { silentError: true } as never;
  mainChannel.trigger('controller:handleHTTPGlobalErrors', { status: 500 } as never);
  // Silence covers the modal only: the loader is still hidden and the states are still reset.
  expect(sent.map(([name]) => name)).toEqual([Events.HIDE_LOADER, Events.ERROR_RESET_STATES]);
});

it('leaves the user where he is when something that his page asked for is missing', () => {
  App.stateHandler = { silentError: false } as never;
  answer('states:getCurrentContext', () => ({ type: Consts.TYPE_DASHBOARD }));
  answer('states:getRoutePathHistory', () => []);
  mainChannel.trigger('controller:handleHTTPGlobalErrors', { status: 404 } as never);
  const [, params] = sent.find(([name]) => name === Events.SHOW_MODAL)!;
  // Confirms by hand, as no real modal is shown; only then could GO_HOME fire.
  (params as { onConfirm(): void }).onConfirm();
  expect(sent.filter(([name]) => name === Events.GO_HOME)).toEqual([]);
});

it('shows a view in a classic page once the application has started', async () => {
  document.body.innerHTML = '<div id="notes-view"></div>';
  const view = new View({ template: false, id: 'notes' });
  const shown = korvaneChannel.request('controller:showViewInKORVANE', { regionId: 'notes', view });
  // Lets pending promise callbacks run, so the next check proves that the view waits for
  // App.start().
  await Promise.resolve();
  expect(document.querySelector('#notes-view #notes')).toBeNull();
  App.start();
  expect(await shown).toBe(view);
  expect(document.querySelector('#notes-view #notes')).not.toBeNull();
  // Set by hand so that the second request does not wait; no element `#gone-view` exists, so it
  // rejects.
  App.isStarted = true;
  await expect(
    korvaneChannel.request('controller:showViewInKORVANE', { regionId: 'gone', view }),
  ).rejects.toThrow();
});

it('leads to the search of the portal with any text', () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  mainChannel.request('controller:goToMetasearch', { search: 'R&D #1', newWindow: true });
  // Unencoded, the "&" would split the query: "R&D #1" must become R%26D%20%231.
  expect(open.mock.calls[0]![0]).toBe('/m/#search?type=CapitalizedDocument&status=all&query[0]=R%26D%20%231');
});
