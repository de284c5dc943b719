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

const changing = new WeakSet<object>();

/** Drops what the user asks for once more, from whichever button or menu, before the first time has ended. */
export async function onceAtATime(subject: object, change: () => Promise<unknown>): Promise<void> {
  if (changing.has(subject)) return;
  changing.add(subject);
  try {
    await change();
  } finally {
    changing.delete(subject);
  }
}
