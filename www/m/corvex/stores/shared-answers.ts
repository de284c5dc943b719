import { $, countChanges, noteChange } from '@/lib/mvc';
import { mainChannel, uiChannel } from '@/message-channels';
import { notePlace } from '@/ui/core/refusals';
import { callServer, isGone, ServerFailure, type ServerCall } from '@/lib/server';
import { QUIETLY } from '@/lib/quietly';
import type { ApiGlobalErrorEvent, FailedResponse, StorePromise, StoreRequest } from './store-request';

/** The changes that the server hasn't answered yet. */
const sending = new Set<PromiseLike<unknown>>();

/** For what shows the state before them. Without any there is nothing to wait for. */
export const whenChangesEnd = () => (sending.size > 0 ? Promise.allSettled(sending) : undefined);

/** One request, under way or answered. */
interface Entry {
  /** Only while it is under way: it takes more memory than most answers. */
  deferred?: JQuery.Deferred<unknown, unknown>;
  result?: unknown;
  /** How many changes there had been when it was sent. */
  changes: number;
}

/** How a request ends. */
export interface Outcome<T> {
  /** The request fails after all when there is no result to be made of the answer. */
  succeed(getResult: () => T): void;
  fail(response: FailedResponse): void;
}

export interface Asking<T> {
  request: StoreRequest<T>;
  /** What callers get with a failure; the response itself when there is none. */
  subject?: unknown;
  /** Requests with the same key share one answer. */
  key?: string;
  /** A read is remembered until the next change; anything else is shared only while it is under way. */
  isRead?: boolean;
  /** It can't be done twice. */
  isFinal?: boolean;
  /** A failure is left to the caller. */
  isQuiet?: boolean;
}

/** One call, or several steps; these fail with the response of the one that failed. */
export type Work<T> = ServerCall<T> | (() => PromiseLike<T>);

const isDestroyed = (context: unknown) =>
  typeof context === 'object' &&
  context !== null &&
  'isDestroyed' in context &&
  (context as { isDestroyed(): boolean }).isDestroyed();

const promiseOf = <T>(deferred: JQuery.Deferred<unknown, unknown>) =>
  deferred.promise() as unknown as StorePromise<T>;

const asResponse = (problem: unknown): FailedResponse =>
  (problem instanceof Error && !(problem instanceof ServerFailure)) ||
  typeof problem !== 'object' ||
  problem === null
    ? { status: 0, statusText: problem instanceof Error ? problem.message : '', responseText: '' }
    : (problem as FailedResponse);

/** The responses that the user knows of: several callers may have waited for the same one. */
const told = new WeakSet<FailedResponse>();

/** The answer to a request that needs no server. */
export function answerAtOnce<T>(request: StoreRequest<T>, result: T): StorePromise<T> {
  if (!isDestroyed(request.context)) request.success?.(result, { status: 200 });
  return promiseOf($.Deferred<unknown, unknown>().resolve(result));
}

/** The answer to a request that can't be sent. Whoever refuses it tells the user. */
export function refuseAtOnce<T>(reason?: unknown): StorePromise<T> {
  return promiseOf($.Deferred<unknown, unknown>().reject(reason));
}

type Quiet = Pick<StoreRequest, 'error'>;

/** Waits for another store request as a step of one's own, which takes over its failure. It rejects with the response. */
export function step<T>(ask: (request: Quiet) => StorePromise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    ask(QUIETLY)
      .done(resolve)
      .fail((_object, response) => reject(response));
  });
}

/** What a store has asked the server: what several want at the same time goes there once. */
export class SharedAnswers {
  private readonly entries = new Map<string, Entry>();
  /** The last change of each model or list. */
  private readonly lastChanges = new WeakMap<object, Entry>();

  /** Answers from what is known, joins the same request when it is under way, or sends it. */
  ask<T>(asking: Asking<T>, send: (outcome: Outcome<T>) => unknown): StorePromise<T> {
    const { request, key, subject, isRead } = asking;
    const known = key === undefined ? undefined : this.entries.get(key);
    const target = !isRead && typeof subject === 'object' && subject ? subject : undefined;
    // A change that was taken back since has to be made again.
    const lastChange = target && this.lastChanges.get(target);
    const isOvertaken = known?.deferred && lastChange && lastChange !== known;
    if (known && !isOvertaken && isValid(known, asking)) {
      if (!known.deferred) return answerAtOnce(request, known.result as T);
      known.deferred
        .done((result) => void answerAtOnce(request, result as T))
        .fail((object, response) => report(asking, object, response as FailedResponse));
      return promiseOf(known.deferred);
    }

    if (!isRead) uiChannel.trigger('change:sent');
    const tellThere = isRead ? undefined : notePlace();
    const deferred = $.Deferred<unknown, unknown>();
    const entry: Entry = { deferred, changes: countChanges() };
    if (key !== undefined) this.entries.set(key, entry);
    if (target) this.lastChanges.set(target, entry);
    if (!isRead) {
      sending.add(deferred);
      deferred.always(() => sending.delete(deferred));
    }
    const forget = () => {
      if (key !== undefined && this.entries.get(key) === entry) this.entries.delete(key);
    };
    const fail = (response: FailedResponse) => {
      // A failure isn't remembered: the same request may succeed next time.
      forget();
      // A refusal may mean that somebody else has deleted what is named; a lost answer, that it was done all the same.
      const isMissing = response.status === 404;
      if (!isRead || isMissing) noteChange();
      const object = subject ?? response;
      deferred.reject(object, response);
      report(asking, object, response, tellThere);
      if (!isRead && isMissing) mainChannel.trigger('store:missing');
    };
    const succeed = (getResult: () => T) => {
      let result: T;
      try {
        result = getResult();
      } catch (problem) {
        console.warn(problem);
        return fail(asResponse(problem));
      }
      if (!isRead && !asking.isFinal) forget();
      void answerAtOnce(request, result);
      deferred.resolve(result);
      Object.assign(entry, { deferred: undefined, result });
    };
    try {
      const sending = send({ succeed, fail });
      if (sending instanceof Promise) sending.catch((problem: unknown) => fail(asResponse(problem)));
    } catch (problem) {
      fail(asResponse(problem));
    }
    return promiseOf(deferred);
  }
}

function isValid({ deferred, changes }: Entry, { request, isRead }: Asking<never>): boolean {
  if (isRead && !request.once && changes !== countChanges()) return false;
  return request.useCache !== false || deferred?.state() === 'pending';
}

/** Does a store's work; it ends in one of the outcomes. */
export function perform<T>(work: Work<T>, { succeed, fail }: Outcome<T>): void {
  if (typeof work === 'function') {
    work().then(
      (result) => succeed(() => result),
      (problem: unknown) => fail(asResponse(problem)),
    );
    return;
  }
  void callServer(work)
    .done((answer: unknown) => succeed(() => (work.read ? work.read(answer) : (answer as T))))
    .fail((response) => {
      if (work.method !== 'DELETE' || !isGone(response)) return fail(response);
      // Somebody else has deleted it: what is remembered is older than that.
      noteChange();
      succeed(() => work.read?.(undefined) as T);
    });
}

/** Offers a failure to the caller, then to the form or the button that the user pressed; at last it is told to all. */
function report(
  { request, isRead, isQuiet }: Asking<never>,
  object: unknown,
  response: FailedResponse,
  tellThere?: (failure: FailedResponse) => boolean,
): void {
  // Nobody misses what a view wanted to show that is gone.
  if (isRead && isDestroyed(request.context)) return;
  response.statusMessage = response.responseJSON?.['hydra:description'] ?? response.statusText;
  const event: ApiGlobalErrorEvent = new CustomEvent('api-global-error', {
    cancelable: true,
    detail: { message: response.statusMessage, object, options: request, response },
  });
  request.error?.(object, response, event);
  if (event.defaultPrevented || isQuiet || told.has(response)) return;
  told.add(response);
  if (!tellThere?.(response)) mainChannel.trigger('controller:handleHTTPGlobalErrors', response);
}

declare module '@/message-channels' {
  interface MainNotifications {
    /** A request failed, and nobody has told the user. */
    'controller:handleHTTPGlobalErrors'(response: FailedResponse): void;
    /** What the user wanted to change was deleted meanwhile: lists may still show it. */
    'store:missing'(): void;
  }
}
