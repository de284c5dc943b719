/*
 * Runs the action helpers against small models, with message channels, `fetch` and the clock
 * replaced where a case needs it. Menus and icons are built from a state definition that a channel
 * reply supplies, so what they show depends on that reply, the model, the user's rights and the
 * window width. The waiting helpers are driven by events fired by hand, the exports are judged by
 * the URLs they request, and following a topic goes through the real dialog in the document.
 */
import { afterEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { $, Collection, Model, type View } from '@/lib/mvc';
import type { StateDefinition } from '@/lib/navigation/definitions';
import { mainChannel, ventChannel } from '@/message-channels';
import type Dashboard from '@/corvex/models/dashboard.model';
import { pdfExportDoc, wordExportDocs } from './exports';
import { toggleFollowDashboard } from './following';
import type { MenuItem } from './menus';
import { buildStateIconAction, getStateMenuItems } from './state-actions';
import { waitForMultipleDomEvents, waitForWidgetsToBeLoaded } from './waiting';

class Newsletter extends Model<{ id: number; isSubscribed: boolean }> {
  getActionMenuLabelByAttribute() {
    return this.get('isSubscribed') ? 'Unsubscribe now' : 'Subscribe now';
  }

  /**
   * The answer becomes part of a class name: 'primary' yields `icon-primary`, and the empty string
   * leaves that class off.
   */
  getIconActionButtonStyleByAttribute() {
    return this.get('isSubscribed') ? 'primary' : '';
  }

  /**
   * Reached by its name through `modelCondition`, so "Delete" is missing from both menus below,
   * whatever the width or rights.
   */
  canBeDeleted() {
    return false;
  }
}

// Runs even after a failed test. With the clock still faked, the `setTimeout` that the last test
// awaits would never fire by itself.
afterEach(() => vi.useRealTimers());

it('offers the actions that the user has on a model now', () => {
  const { TYPE_NEWSLETTER: type } = Consts;
  const menuActions: StateDefinition['menuActions'] = [
    { separator: true },
    { label: 'Open', modelLabel: 'isSubscribed', callback: 'toggle' },
    { separator: true },
    { label: 'Edit it', callback: 'edit', rights: { module: Consts.MODULE_DIFF, type: Consts.RIGHT_EDIT } },
    { label: 'Delete', callback: 'delete', modelCondition: 'canBeDeleted' },
    { label: 'Print it', callback: 'print', hiddenOnScreenSize: 'xs' },
  ];
  mainChannel.reply('states:getRoutingDefinitionGraph', () => ({ [type]: { type, menuActions } }));
  const model = new Newsletter({ id: 5, isSubscribed: true });
  // Builds the menu anew on each call, so changes to width, rights or model show up in the next
  // list.
  const labels = () => getStateMenuItems(type, model).map((item) => ('label' in item ? item.label : '-'));
  window.innerWidth = 400;
  // Only one entry remains: editing lacks its right, deleting its condition, and printing is
  // hidden at this width. Both separators go too, as neither has entries on both sides.
  expect(labels()).toEqual(['Unsubscribe now']);

  window.innerWidth = 1280;
  App.qivConfig = { rights: { userRights: { diff: { edit: true } } } };
  model.set({ isSubscribed: false });
  // The second separator now stands between entries and is kept; the leading one is still dropped.
  expect(labels()).toEqual(['Subscribe now', '-', 'Edit it', 'Print it']);

  const heard = vi.fn();
  ventChannel.on(Events.STATES_TRIGGER_STATE_ACTION, heard);
  (getStateMenuItems(type, model)[0] as Extract<MenuItem, { label: string }>).fn!();
  expect(heard).toHaveBeenCalledWith({ type, callback: 'toggle', location: undefined, model });
});

it('shows the action of a state as an icon that follows the model', () => {
  const { TYPE_NEWSLETTER: type } = Consts;
  const action = { callback: 'toggle', modelLabel: 'isSubscribed' };
  const iconAction = {
    icon: 'bell',
    callback: 'toggle',
    modelStyle: 'isSubscribed',
    requiredModelValue: 'id',
  };
  mainChannel.reply('states:getRoutingDefinitionGraph', () => ({
    [type]: { type, iconAction, menuActions: [action] },
  }));
  const model = new Newsletter({ id: 5, isSubscribed: true });
  const { el } = (buildStateIconAction(type, model) as View).render();
  const look = () => [el.title, el.querySelector('.icon-bell')!.classList.contains('icon-primary')];
  // The icon action has no label of its own; its title comes from the menu action with the same
  // callback, 'toggle'.
  expect(look()).toEqual(['Unsubscribe now', true]);
  model.set({ isSubscribed: false });
  expect(look()).toEqual(['Subscribe now', false]);
  // A model without the required `id` gives false, while a plain object that is no model gives
  // undefined.
  expect([buildStateIconAction(type, new Newsletter()), buildStateIconAction(type, {})]).toEqual([
    false,
    undefined,
  ]);
});

it('waits for every widget once, and no longer than the page can', async () => {
  vi.useFakeTimers();
  const $page = $('<div><p></p></div>');
  const announce = (name: string, detail: object) =>
    $page[0]!.firstChild!.dispatchEvent(new CustomEvent(name, { detail, bubbles: true }));
  const done: string[] = [];
  const widgets = new Collection([{ id: 1 }, { id: 2 }]);
  // Not awaited, since the promises settle only through the events and timers below. Listening
  // must begin within the call itself, or the events fired right after it would be missed.
  void waitForWidgetsToBeLoaded(widgets, $page).then(() => done.push('widgets'));
  void waitForWidgetsToBeLoaded(new Collection([{ id: 9 }]), $page).then(() => done.push('late'));
  void waitForMultipleDomEvents({
    $element: $page,
    eventName: Events.VIEW_RENDERED,
    eventCount: 2,
    idKey: 'viewId',
  }).then(() => done.push('views'));

  // The repeated 1 counts once and 7 isn't in the collection, so widget 2 is still awaited.
  for (const id of [1, 1, 7]) announce(Events.WIDGET_RENDERED, { id });
  for (const viewId of ['a', 'a']) announce(Events.VIEW_RENDERED, { viewId });
  await vi.advanceTimersByTimeAsync(1000);
  expect(done).toEqual([]);
  // The id comes as a string here and still matches the number 2.
  announce(Events.WIDGET_RENDERED, { id: '2' });
  announce(Events.VIEW_RENDERED, { viewId: 'b' });
  await vi.advanceTimersByTimeAsync(0);
  expect(done).toEqual(['widgets', 'views']);
  // Widget 9 is never announced, so only the time limit can end that wait; it falls after the
  // first second and within 46 seconds.
  await vi.advanceTimersByTimeAsync(45_000);
  expect(done).toEqual(['widgets', 'views', 'late']);
});

it('asks the platform for the documents to export', async () => {
  // Each call gets a new response, because a body can be read only once.
  const request = vi.fn(() => Promise.resolve(new Response('', { status: 500 })));
  vi.stubGlobal('fetch', request);
  await pdfExportDoc(5, { lang: 'fr' });
  // The second press, while the file is being made.
  await Promise.all([pdfExportDoc([5, 6]), pdfExportDoc([5, 6])]);
  await Promise.all([wordExportDocs([1, 2]), wordExportDocs([1, 2])]);
  // Five calls lead to three requests: each simultaneous pair shares one promise under the same
  // order.
  expect(request.mock.calls.map(([url]: unknown[]) => url)).toEqual([
    '/rest/capitalized-documents/export-post/pdf?f_doc=5&lg=fr',
    '/rest/capitalized-documents/export-post/pdf?f_doc=5,6',
    '/mod/diff/xml/xexport.php?f_auto=1&f_officexml=1&mod=diff&f_doc[]=1,2',
  ]);
});

it('follows a topic with those of its newsletters that the user keeps', async () => {
  class Topic extends Model<{ id: number; newsletters: Collection; isFollowed: boolean }> {
    isEntityArea() {
      return false;
    }
  }
  document.body.innerHTML = '<main></main>';
  const newsletters = new Collection([
    { id: 1, name: '<i>Daily</i>', isFollowed: false },
    { id: 2, name: 'Weekly', isFollowed: false },
    { id: 3, name: 'Monthly', isFollowed: true },
  ]);
  const topic = new Topic({ id: 12, newsletters, isFollowed: true }) as unknown as Dashboard;
  // The first save is refused and later ones succeed.
  const setFollow = vi.fn(() => Promise.resolve(topic)).mockRejectedValueOnce(topic);
  mainChannel.reply('store:dashboard:getItem', (() => Promise.resolve(topic)) as never);
  mainChannel.reply('store:dashboard:setFollow', setFollow as never);
  const press = async (button: string, leaveOut?: string) => {
    await vi.waitFor(() => expect(document.querySelector('.dialog')).not.toBeNull(), 4000);
    // Newsletter 3 is followed already, so only 1 and 2 are offered.
    expect(document.querySelectorAll('.dialog input')).toHaveLength(2);
    if (leaveOut) document.querySelector<HTMLElement>(`.dialog input[value="${leaveOut}"]`)!.click();
    document.querySelector<HTMLElement>(`.dialog_${button} button`)!.click();
  };

  // Awaiting this here would hang, as the promise settles only once the dialog has been answered.
  const cancelled = toggleFollowDashboard(topic, true);
  await press('cancel');
  expect(await cancelled).toBeUndefined();
  // The old dialog must be gone first, or the next `press` could find it instead of the new one.
  await vi.waitFor(() => expect(document.querySelector('.dialog')).toBeNull(), 4000);
  const followed = toggleFollowDashboard(topic, true);
  await press('confirm', '2');
  // A choice that is refused stays for another try.
  await vi.waitFor(() => expect(setFollow).toHaveBeenCalledOnce());
  // The mock counts as called before its refusal has reached the dialog; a timer lets the pending
  // promise callbacks run first.
  await new Promise((refused) => setTimeout(refused));
  await press('confirm');
  expect(await followed).toBe(topic);
  // Both saves carry '1': the box cleared before the refusal was still clear at the second try,
  // and cancelling sent nothing.
  expect(setFollow.mock.calls).toEqual([
    [12, true, '1'],
    [12, true, '1'],
  ]);
});
