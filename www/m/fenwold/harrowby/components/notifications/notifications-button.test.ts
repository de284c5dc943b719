/*
 * Checks with fake timers when the button asks for the unread count: on render, on navigation, on
 * a forced event and after five minutes. The mock answers in place of the store, so its calls tell
 * how often a count was made. The steps share one clock and one total, so their order matters.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Events } from '@/events';
import { mainChannel, ventChannel } from '@/message-channels';
import NotificationsButton from './notifications-button.view';

const MINUTE = 60_000;
const count = vi.fn<() => Promise<number>>();

beforeEach(() => {
  vi.useFakeTimers();
  mainChannel.reply('store:notification:getUnreadCount', count as never);
  Object.assign(App, { lastNotifCheck: 0 });
  count.mockReset().mockResolvedValue(3);
});
afterEach(() => {
  mainChannel.stopReplying('store:notification:getUnreadCount');
  vi.useRealTimers();
});

const navigate = () => ventChannel.trigger(Events.STATES_NAVIGATE, { route: [] });

it('the button counts at once, when the user moves on, and every five minutes', async () => {
  const button = new NotificationsButton().render();
  await vi.advanceTimersByTimeAsync(0);
  const badge = button.el.querySelector('.js-notification-count')!;
  expect(badge.textContent).toBe('3');

  await vi.advanceTimersByTimeAsync(5000);
  navigate();
  expect(count).toHaveBeenCalledTimes(1);
  count.mockResolvedValue(0);
  // Forced, so it counts although the navigation just before was refused; the answer 0 hides the
  // badge.
  ventChannel.trigger(Events.UPDATE_INBOX_NOTIFICATIONS, true);
  await vi.advanceTimersByTimeAsync(0);
  expect(badge.classList).toContain('hidden');

  await vi.advanceTimersByTimeAsync(20_000);
  count.mockRejectedValue('offline');
  navigate();
  // A failed count restarts the timer too: one millisecond before the five minutes are over there
  // are still three calls, then the fourth comes.
  await vi.advanceTimersByTimeAsync(5 * MINUTE - 1);
  expect(count).toHaveBeenCalledTimes(3);
  count.mockResolvedValue(8);
  await vi.advanceTimersByTimeAsync(1);
  expect([count.mock.calls.length, badge.textContent]).toEqual([4, '8']);

  await vi.advanceTimersByTimeAsync(20_000);
  navigate();
  // The fifth count is still pending here. Its answer must not start the timer again, so ten more
  // minutes add no call.
  button.destroy();
  await vi.advanceTimersByTimeAsync(10 * MINUTE);
  expect(count).toHaveBeenCalledTimes(5);
});
