/*
 * Checks the list of saved searches and its edit form against a store that is replaced by recorded
 * answers. Before each test the four store requests get replies that note their name and data in
 * "sent" and succeed, and a fresh region is put into the page. Most tests call show() for a list
 * of three searches and then work on one item, by its methods or by real DOM events. What they
 * compare is the requests sent, the events triggered and the text shown.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import UserRequests from '@/corvex/collections/user-requests.coll';
import UserRequest from '@/corvex/models/user-request.model';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { Region } from '@/lib/mvc';
import type { ContextEntry } from '@/lib/navigation/context';
import { mainChannel, ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import UserRequestEditForm from './user-requests-list-item-edit-form.view';
import UserRequestsListView, { type UserRequestItemView } from './user-requests-list.view';

const sent = vi.fn();
let region: Region;
let list: UserRequests;

beforeEach(async () => {
  await i18next.init({ lng: 'en', ns: ['harrowby', 'main'] });
  // Makes a reply that records the request under a short name and resolves with nothing. It
  // doesn't touch a model, so changes seen in one come from the code under test.
  const answer = (name: string) => (request: object) => {
    sent(name, request);
    return Promise.resolve() as never;
  };
  // Set again before each test, so that a reply which one test replaces by a refusal is gone in
  // the next.
  mainChannel
    .reply('store:user-request:updatePin', answer('pin'))
    .reply('store:user-request:updateAlert', answer('alert'))
    .reply('store:user-request:update', answer('update'))
    .reply('store:user-request:delete', answer('delete'));
  region = new Region({ el: document.body.appendChild(document.createElement('main')) });
});
afterEach(() => {
  region.destroy();
  // Drops the listeners that tests put on the shared channel, which would otherwise hear the
  // clicks of later tests.
  ventChannel.off();
  vi.restoreAllMocks();
  sent.mockClear();
});

/** Shows an alert, a pinned search and a plain one, and answers the item of one of them. */
function show(index: number, limits: Partial<UserRequests> = {}): UserRequestItemView {
  // The list's sorting keeps this order: the two pinned ones come first, with no runs to tell them
  // apart, then the plain one. So index 0 is the alert, 1 the pinned search and 2 the plain one
  // with id 3.
  const requests = [
    { id: 1, name: 'Alert', isFavorite: true, isAlert: true },
    { id: 2, name: 'Pinned', isFavorite: true, isAlert: false },
    { id: 3, name: 'Plain', isFavorite: false, isAlert: false },
  ];
  list = new UserRequests(requests.map((request) => UserRequest.findOrCreate(request)));
  // The limits are put on the collection before the view exists, so that the first render already
  // goes by them.
  Object.assign(list, limits);
  const view = new UserRequestsListView({ collection: list });
  region.show(view);
  const item = view.children.findByIndex(index) as UserRequestItemView;
  // Keeps the dialog and its lazily loaded form out of these tests, while the calls can still be
  // counted.
  vi.spyOn(item, 'edit').mockResolvedValue();
  return item;
}

// The columns are the item's index, whether an alert is asked for, the limits, the expected
// [isFavorite, isAlert] and how often the form opens. An undefined state means that nothing may be
// sent.
it.each([
  ['an alert that is pinned only', 0, false, {}, [true, false], 0],
  ['a plain search that is pinned', 2, false, {}, [true, false], 1],
  ['a pinned search that becomes an alert', 1, true, {}, [true, true], 1],
  ['a search that can’t be pinned any more', 2, false, { maxFavorites: 2 }, undefined, 0],
  ['one more alert than there may be', 1, true, { maxAlerts: 1 }, undefined, 0],
])('%s', async (_case, index, alert, limits, state, edits) => {
  const item = show(index, limits);
  await item.pinOrAlert(alert);
  const { isAlert, isFavorite } = item.model.attributes;
  // Two requests even when one flag changes, because a save sends both.
  expect(sent).toHaveBeenCalledTimes(state ? 2 : 0);
  if (state) expect([isFavorite, isAlert]).toEqual(state);
  expect(item.edit).toHaveBeenCalledTimes(edits);
});

it('a search that is pinned, but may not send its results, is as it was before', async () => {
  const item = show(2);
  // Refuses the alert only when it is switched on, so that taking it back goes through.
  mainChannel.reply('store:user-request:updateAlert', (request: { state: boolean }) => {
    sent('alert', request);
    return (request.state ? Promise.reject(new Error('Refused')) : Promise.resolve()) as never;
  });
  await item.pinOrAlert(true);
  const states = sent.mock.calls.map(([name, { state }]) => `${name} ${state}`);
  // The first pair is the attempt, the second restores what was there before.
  expect(states).toEqual(['pin true', 'alert true', 'pin false', 'alert false']);
  expect(item.model.attributes).toMatchObject({ isFavorite: false, isAlert: false });
  expect(item.edit).not.toHaveBeenCalled();
});

it('who can’t pin a search any more is told why it gives no alert, unless there are too many of them too', async () => {
  const open = vi.spyOn(SnackBarModule(), 'open').mockReturnValue(undefined as never);
  // Two of two pins and one of one alert are in use here. In the second call the alerts have no
  // such limit, and the pins alone stand in the way.
  await show(2, { maxFavorites: 2, maxAlerts: 1 }).pinOrAlert(true);
  expect(open).not.toHaveBeenCalled();
  await show(2, { maxFavorites: 2 }).pinOrAlert(true);
  expect(open).toHaveBeenCalledExactlyOnceWith(expect.any(String), null, { type: 'warning', duration: 6000 });
  expect(sent).not.toHaveBeenCalled();
});

it('a click runs the search; the button of its state doesn’t, and shows for a plain one when it is wanted', () => {
  // On mobile a plain search would show its button from the start, and the first check below would
  // fail.
  vi.spyOn(App, 'isMobile').mockReturnValue(false);
  mainChannel.reply('states:getCurrentContext', () => ({ displayQuickSearch: true }) as ContextEntry);
  const navigate = vi.fn();
  ventChannel.on(Events.STATES_NAVIGATE, navigate);
  const { el, model } = show(2);
  model.set('config', { portal_route: 'filters[query]=wind' });
  const button = el.querySelector('.js-state')!;
  expect(button.className).toContain('invisible');
  // jQuery derives mouseenter from the native mouseover, so that is the event to send.
  el.dispatchEvent(new MouseEvent('mouseover', { bubbles: true }));
  expect(button.className).not.toContain('invisible');
  // This click must not reach the item's own handler, which would run the search.
  button.querySelector('button')!.click();
  expect(navigate).not.toHaveBeenCalled();
  el.click();
  expect(navigate.mock.calls[0]![0]).toMatchObject({
    route: ['MetaSearch'],
    cfg: { filters: { query: 'wind' }, requestId: 3, onlyNewDocs: false, useCache: false },
  });
});

it('the media search leaves what looks for the platform’s own documents to the portal', () => {
  // isForPortal compares this global with the media search's name. With another value no search
  // would go to the portal.
  vi.stubGlobal('APP_NAME', 'orbelle');
  // "web" is the one known data source, so the first route below runs here and the second, with
  // another idx, goes to the portal.
  App.qivConfig = { orbelle: { datasources: { web: { label: 'Web' } } } };
  mainChannel.reply('states:getCurrentContext', () => ({ displayQuickSearch: true }) as ContextEntry);
  const navigate = vi.fn();
  const goToPortal = vi.fn();
  ventChannel.on(Events.STATES_NAVIGATE, navigate);
  mainChannel.reply('controller:goToBrightfold', goToPortal);
  const { el, model } = show(2);
  model.set('config', { portal_route: 'filters[query]=wind&filters[idx]=web' });
  el.click();
  expect([navigate.mock.calls.length, goToPortal.mock.calls.length]).toEqual([1, 0]);
  const route = 'filters[query]=wind&filters[idx]=CapitalizedDocument';
  model.set('config', { portal_route: route });
  el.click();
  expect(navigate).toHaveBeenCalledOnce();
  expect(goToPortal).toHaveBeenCalledExactlyOnceWith({ route: `search?${route}&requestId=3` });
  // Restoring mocks in afterEach doesn't bring back stubbed globals, so it is done here.
  vi.unstubAllGlobals();
});

it('what a search looks for shows in words, and whole as the hint', () => {
  const { el, model } = show(2);
  model.set('filters', { search: ['solar', '<wind>'] });
  const filters = el.querySelector<HTMLElement>('.user-request__filters')!;
  // The text and the hint are the same, and the angle brackets show that the term was escaped and
  // not read as a tag.
  expect([filters.textContent, filters.title]).toEqual(Array(2).fill('(solar AND <wind>)'));
});

it('a search in an index outside of the platform says so', () => {
  App.qivConfig = { metasearch: { datasources: { press: { label: 'World press' } } } };
  const { el, model } = show(2);
  model.set('config', { portal_route: 'filters[query]=wind&filters[idx]=press' });
  expect(el.textContent).toContain('World press');
  model.set('config', { portal_route: 'filters[query]=wind&filters[idx]=CapitalizedDocument' });
  expect(el.textContent).not.toContain('World press');
});

it('only a search that its user keeps is deleted after a question', async () => {
  await show(2).delete();
  expect(sent).toHaveBeenCalledExactlyOnceWith('delete', { id: 3 });
  // Not awaited yet: the deletion waits for the answer to its question, which is given by the
  // click below. Until then the count of requests has to stay at one.
  const deletion = show(1).delete();
  expect(sent).toHaveBeenCalledOnce();
  document.querySelector<HTMLElement>('.dialog_confirm button')!.click();
  await deletion;
  expect(sent).toHaveBeenLastCalledWith('delete', { id: 2 });
});

it('how new results are sent is only saved for an alert', async () => {
  const model = UserRequest.findOrCreate({ id: 9, name: 'Wind', isAlert: false });
  const form = new UserRequestEditForm({ model, hasTooManyAlerts: false, maxAlerts: 10 });
  region.show(form);
  form.setValue({ name: 'Water' });
  // The recorded answer leaves the model unchanged, so the name still counts as a change in the
  // second submit and is sent again beside the alert.
  await form.onSubmit();
  form.setValue({ isAlert: true });
  await form.onSubmit();
  // An empty name fails the required check, so no third request goes out.
  form.setValue({ name: '' });
  expect(await form.onSubmit()).toBe(false);
  expect(sent.mock.calls.map(([, request]) => request as object)).toEqual([
    { id: 9, data: { name: 'Water' } },
    { id: 9, data: { name: 'Water', isAlert: true, isGroupedMail: false } },
  ]);
});
