import { Events } from '@/events';
import { ModuleLoadError } from '@/lib/lazy';
import { mainChannel, ventChannel } from '@/message-channels';
import { StateRequestError } from './fetching';
import { RouteNavigationException } from './graph';
import { NothingToShowError } from './state-views';

/** After this time a navigation fails, and the user can use the page again. */
const TIME_LIMIT = 60_000;

export class NoAnswerError extends Error {}

/** Waits for a step of a navigation, and answers what went wrong. */
export async function getFailure(step: Promise<unknown>): Promise<unknown> {
  let timer: number | undefined;
  const limit = new Promise<never>((_resolve, reject) => {
    timer = window.setTimeout(() => reject(new NoAnswerError('The server does not answer')), TIME_LIMIT);
  });
  try {
    await Promise.race([step, limit]);
    return undefined;
  } catch (error) {
    return error;
  } finally {
    window.clearTimeout(timer);
  }
}

/** The server doesn't know what the page is about, or doesn't any more. */
export const isMissing = (failure: unknown): failure is StateRequestError =>
  failure instanceof StateRequestError && failure.response?.status === 404;

/** Tells the user why a navigation failed, or takes him home where there is nothing to tell. */
export function reportFailure(failure: unknown, wasGoingHome: boolean): void {
  const isNotFound = failure instanceof RouteNavigationException || isMissing(failure);
  if (isNotFound || failure instanceof NothingToShowError) {
    console.warn(failure.message);
    // `GO_HOME` would fail in the same way.
    if (wasGoingHome) ventChannel.trigger(Events.ERROR_HTTP_CUSTOM, {});
    else ventChannel.trigger(isNotFound ? Events.ROUTE_NOT_FOUND : Events.GO_HOME);
  } else if (failure instanceof StateRequestError) {
    if (failure.response) mainChannel.trigger('controller:handleHTTPGlobalErrors', failure.response);
  } else if (failure instanceof NoAnswerError) {
    ventChannel.trigger(Events.ERROR_HTTP_CUSTOM, {
      subtitle: 'main:navigation.no-answer-title',
      message: 'main:navigation.no-answer',
    });
  } else if (!(failure instanceof ModuleLoadError)) {
    console.error(failure);
    ventChannel.trigger(Events.ERROR_HTTP_CUSTOM, {});
  }
}
