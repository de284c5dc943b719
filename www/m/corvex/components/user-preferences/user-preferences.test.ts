/*
 * Runs the preferences views against a test platform that records the requests it gets and can be
 * told to fail a path. Most cases open the whole settings view in the document, click through it
 * as a user would, and compare the page with what was sent. The pairing case renders its page
 * alone, with a stubbed status reply and fake timers, because it has to move through the countdown
 * and the polling. Mocks, settings and the request log are reset before each test, and the open
 * view is destroyed after it.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../platform/testing';
import { watchReloads } from '../../../../../tools/test-page';
import App from '@/app';
import '@/corvex/stores/user-auth.store';
import '@/corvex/stores/user.store';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { mainChannel, ventChannel } from '@/message-channels';
import type { PreferencesOptions } from './preferences-page.view';
import UserMobileView from './mobile/user-mobile.view';
import type UserForm from './profile/user-form.view';
import type UserProfileView from './profile/user-profile.view';
import UserPreferencesView from './user-preferences.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
let view: UserPreferencesView;
const succeed = vi.fn();
const reload = vi.fn();
const reportFailure = vi.fn();

beforeAll(async () => {
  // No texts are given to `init`, so `t` returns keys; that is why the expectations below look for
  // pieces such as `notif-text-nopush-email`.
  await i18next.init({ lng: 'en', ns: ['main'] });
  platform = await startPlatform('admin');
  mainChannel.on('controller:handleHTTPGlobalErrors', reportFailure);
  ventChannel.on(Events.DIALOG_CLOSE_ON_SUCCESS, succeed);
});
afterAll(() => platform.close());
beforeEach(() => {
  vi.clearAllMocks();
  watchReloads(reload);
  // One flag is a number and the other a string, as the settings may hold either; both have to
  // count as switched on.
  App.qivConfig = { global: { notif_push: 1, notif_email: '1' } };
  // Emptied in place, because `sentTo` reads this same array.
  platform.sent.length = 0;
});
afterEach(() => {
  view?.destroy();
  vi.useRealTimers();
});

function open(options: PreferencesOptions): UserPreferencesView {
  view = new UserPreferencesView(options);
  document.body.append(view.render().el);
  return view;
}
/**
 * Pages are loaded lazily, so an element may take a while to appear; the throw makes `waitFor` try
 * again.
 */
const find = <E extends HTMLElement>(selector: string) =>
  vi.waitFor(() => {
    const element = view.el.querySelector<E>(selector);
    if (!element) throw new Error(`${selector} isn't there`);
    return element;
  });
const sentTo = (path: string) => platform.sent.filter(({ url }) => url.startsWith(path));

it('a profile is refused where the fault is, and only a new language reloads the page', async () => {
  open({ userId: 2 });
  await find('form');
  // The other pages would change the administrator's own settings.
  expect(
    [...view.el.querySelectorAll<HTMLElement>('[data-page]')].map(({ dataset }) => dataset.page),
  ).toEqual(['editProfile']);
  const form = (view.getChildView('page') as UserProfileView).getChildView('form') as UserForm;
  const validate = await find('.js-validate');

  form.setValue({ name: ' ', email: 'nobody' });
  validate.click();
  expect(view.el.querySelectorAll('.has-error')).toHaveLength(2);
  // The single GET is the loading of the profile: the refused form must not have sent anything.
  expect(sentTo('/users/2').map(({ method }) => method)).toEqual(['GET']);

  const former = form.model.get('name');
  form.setValue({ name: 'Robin Vale', email: '' });
  await platform.fail({ path: '/users/2', status: 500 });
  validate.click();
  await vi.waitFor(() => expect(reportFailure).toHaveBeenCalledOnce());
  // After the failed save the model keeps the old name, while the field keeps what was typed, so
  // the next press can send it again.
  expect([form.model.get('name'), form.getValue('name')]).toEqual([former, 'Robin Vale']);

  validate.click();
  await vi.waitFor(() => expect(succeed).toHaveBeenLastCalledWith(false));
  expect([form.model.get('name'), reload.mock.calls]).toEqual(['Robin Vale', []]);
  // No dialog is there to close the view on success, so the same form can be submitted once more,
  // now with a language.
  form.setValue({ lang: 'nl' });
  validate.click();
  await vi.waitFor(() => expect(succeed).toHaveBeenLastCalledWith(true));
  // The reload is put off by a `setTimeout` after the success event, hence the second wait.
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce());
});

it('a channel is switched off at once, and the text says what remains', async () => {
  open({ action: 'notifications' });
  const push = await find<HTMLInputElement>('.js-push input');
  expect(push.checked).toBe(true);
  push.click();
  expect(view.$('.js-explanation').text()).toContain('notif-text-nopush-email');
  // Pressed again, it might be saved in the wrong order.
  const control = push.closest<HTMLElement>('.mdc-switch')!;
  // The switch stays busy until its save is answered, which keeps a second change from overtaking
  // the first.
  expect(control.ariaBusy).toBe('true');
  await vi.waitFor(() => expect(control.ariaBusy).toBeNull());
  const [saved] = sentTo('/users/set-preference');
  expect(JSON.parse(saved!.body)).toEqual([{ category: 'global', name: 'notif_push', value: 0 }]);
});

it('a channel that is saved still waits when the settings are opened again, and shows what became of it', async () => {
  open({ action: 'notifications' });
  // The delay leaves time to destroy the view and open it again while the save is still under way.
  await platform.fail({ path: '/users/set-preference', status: 500, delay: 200 });
  (await find('.js-push input')).click();
  view.destroy();
  open({ action: 'notifications' });
  const push = await find<HTMLInputElement>('.js-push input');
  const control = push.closest<HTMLElement>('.mdc-switch')!;
  // The new switch starts from the saved setting, yet it shows the pending choice and waits like
  // the one before it.
  expect([push.checked, control.ariaBusy]).toEqual([false, 'true']);
  await vi.waitFor(() => expect(control.ariaBusy).toBeNull());
  // The save was refused, so the switch goes back to the stored value, and the text follows it.
  expect(push.checked).toBe(true);
  expect(view.$('.js-explanation').text()).toContain('notif-text-push-email');
});

it('the API keys are fetched once, and a failure leaves the page that is there', async () => {
  open({ action: 'notifications' });
  const entry = await find('[data-page="profileAPIKeys"]');
  await find('.js-push');
  await platform.fail({ path: '/users/api_keys', status: 500 });
  entry.click();
  await vi.waitFor(() => expect(document.querySelector('.snackbar, [role="alert"]')).toBeTruthy());
  expect(view.el.querySelector('.js-push')).toBeTruthy();

  entry.click();
  // The second click comes while the first one's request is running and must share it.
  entry.click();
  await find('.api-key');
  expect(view.el.querySelectorAll('.api-key')).toHaveLength(1);
  expect(entry.ariaCurrent).toBe('page');
  // One request failed and one succeeded; a third would mean that the double click had asked
  // twice.
  expect(sentTo('/users/api_keys')).toHaveLength(2);
});

it('a phone is paired by a key that runs out, and the page follows it', () => {
  vi.useFakeTimers();
  let status: object = { status: 'key', keySeconds: 90 };
  const getStatus = vi.fn((request: { success(answer: object): void }) => request.success(status));
  mainChannel.reply('store:userAuth:getStatus', getStatus as never);
  const page = new UserMobileView({ userId: 4 }).render();
  const isShown = (name: string) => !page.$(`.js-${name}`).hasClass('hidden');
  const parts = () => ['generate', 'key', 'token'].filter(isShown);

  // The stubbed answer holds no key, so asterisks stand in for it while the countdown runs.
  expect([parts(), page.$('.js-key-text').text()]).toEqual([['generate', 'key'], '* * * * *']);
  page.refreshStatus({ status: 'key', key: 'ABCD2345', keySeconds: 4 });
  expect(page.$('.js-key-text').text()).toBe('ABCD2345');
  // Four seconds use up `keySeconds`, so the countdown reaches 0 and the line changes to the
  // timeout text.
  vi.advanceTimersByTime(4000);
  expect(page.$('.js-key-time').text()).toContain('timeout');

  status = { status: 'token', tokenSeconds: 0, device: 'Pixel' };
  // The poll at 3 s still got the `key` status and was dropped. The next one, at 6 s, falls within
  // this step and brings the token.
  vi.advanceTimersByTime(3000);
  expect([parts(), page.$('.js-token-state').text()]).toEqual([['token'], expect.stringContaining('-ko')]);
  expect(getStatus.mock.lastCall![0]).toMatchObject({ userId: 4 });
  getStatus.mockClear();
  // Three poll intervals pass without a request, as the token has ended the polling.
  vi.advanceTimersByTime(9000);
  expect(getStatus).not.toHaveBeenCalled();

  // A key without time left is hidden, but its status starts the polling again, so the silence
  // after `destroy` shows that the timer was cleared.
  page.refreshStatus({ status: 'key', keySeconds: 0 });
  expect(parts()).toEqual(['generate']);
  page.destroy();
  vi.advanceTimersByTime(9000);
  expect(getStatus).not.toHaveBeenCalled();
  expect([600, 3725].map((seconds) => page._getExpirationtime(seconds))).toEqual(['10:00', '1:02:05']);
});
