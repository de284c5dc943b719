import { Events } from '@/events';
import { ventChannel } from '@/message-channels';

/** Shows that the application is at work until a request has ended. For what the user starts outside of a dialog. */
export async function whileLoading<T>(request: PromiseLike<T>): Promise<T> {
  ventChannel.trigger(Events.SHOW_LOADER);
  try {
    return await request;
  } finally {
    ventChannel.trigger(Events.HIDE_LOADER);
  }
}

/** Drops what the user asks for once more, from whichever button or menu, before the first time has ended. */
export function onceAtATime<S extends object>(change: (subject: S) => Promise<void>) {
  const changing = new WeakSet<S>();
  return async (subject: S): Promise<void> => {
    if (changing.has(subject)) return;
    changing.add(subject);
    try {
      await change(subject);
    } finally {
      changing.delete(subject);
    }
  };
}
