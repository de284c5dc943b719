import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import { followFocus, returnFocusTo } from '@/ui/core/returning-focus';

/**
 * Shows that the application is at work until a request has ended. For what the user starts outside of a dialog. Where it
 * deletes what he has pressed, the keyboard goes on beside it.
 */
export async function whileLoading<T>(request: PromiseLike<T>): Promise<T> {
  const focused = document.activeElement as HTMLElement | null;
  // It fades while the request is on its way.
  const menu = focused?.closest('[role="menu"]');
  const findFocus = followFocus(focused);
  ventChannel.trigger(Events.SHOW_LOADER);
  try {
    return await request;
  } finally {
    ventChannel.trigger(Events.HIDE_LOADER);
    const spot = findFocus();
    if (document.activeElement === document.body || menu?.contains(document.activeElement))
      returnFocusTo(spot, { preventScroll: true });
  }
}

/** Drops what the user asks for once more, from whichever button or menu, before the first time has ended. */
export function onceAtATime<S, Details extends unknown[]>(
  change: (subject: S, ...details: Details) => Promise<void>,
) {
  const changing = new Set<S>();
  return async (subject: S, ...details: Details): Promise<void> => {
    if (changing.has(subject)) return;
    changing.add(subject);
    try {
      await change(subject, ...details);
    } finally {
      changing.delete(subject);
    }
  };
}
