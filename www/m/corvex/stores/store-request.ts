import type { AnyCollection, AnyModel, Id, Opening } from '@/lib/mvc';
import type { FailedResponse } from '@/lib/server';
import type { FieldSpec } from './fields';

export type { FailedResponse };

/** Offered to the caller's `error`: preventing its default keeps the general alert quiet. */
export type ApiGlobalErrorEvent = CustomEvent<{
  message: string;
  object: unknown;
  options: object;
  response: FailedResponse;
}>;

/** One record for each request. Both callbacks are called as methods of the record. */
export interface StoreRequest<T = unknown> {
  id?: Id | null;
  model?: AnyModel;
  collection?: AnyCollection;
  /** The values to send; those of `model` when not given. */
  data?: object;
  /** The fields of the values that are sent; all when not given. */
  properties?: FieldSpec;
  /** What the user has begun with: lists that he has changed keep what others have done to them since. */
  opening?: Opening;
  /** A custom server action of the resource, such as "copy". */
  action?: string;
  query?: string | readonly string[];
  filters?: object;
  includes?: object;
  /** `false` asks the server again, even when the answer is known. */
  useCache?: boolean;
  /** Asked once in the life of the page: no change makes the store forget the answer. */
  once?: boolean;
  /** Appends the answer to the list instead of replacing its content. */
  nextPage?: boolean;
  /** Asks for the whole list at once, where it would come in pages. Whatever is asked for by its ids comes whole. */
  all?: boolean;
  /** The period that a search covers. */
  archiveConf?: object;
  /** Only prepares the list, with its settings, without asking the server. */
  returnEmptyCollection?: boolean;
  /** Saves a wizard's working copy itself instead of the model that it was copied from. */
  temporaryModel?: boolean;
  silent?: boolean;
  /** Where a new model joins its list. */
  index?: number;
  /** The name of a form context. */
  contextName?: string;
  /** The view that asks: once it is destroyed, `success` isn't called any more, and a failed read is told to nobody. */
  context?: unknown;
  success?(object: T, status: { status: 200 }): void;
  error?(object: unknown, response: FailedResponse, event: ApiGlobalErrorEvent): void;
}

/**
 * A store's answer. It settles in an order that callers rely on: `success` before `done`, `fail` before `error`;
 * and it fails with two values, the object and the response.
 */
export interface StorePromise<T> extends PromiseLike<T> {
  done(callback: (object: T) => void): this;
  fail(callback: (object: unknown, response: FailedResponse) => void): this;
  always(callback: () => void): this;
  catch<R>(callback: (object: unknown) => R): StorePromise<T | R>;
  state(): 'pending' | 'resolved' | 'rejected';
}

/** The flags that a model or a list reads from its `options` when it builds its address. */
type Flags<T> = T extends { options: infer O }
  ? Omit<Partial<O>, Exclude<keyof StoreRequest, 'filters' | 'includes' | 'archiveConf'>>
  : object;

/** A request about a model that the caller has. */
export type ModelRequest<M, T = unknown> = Omit<StoreRequest<T>, 'model'> & { model: M };

export type ItemRequest<M> = StoreRequest<M> & Flags<M>;
export type ListRequest<C> = StoreRequest<C> & Flags<C>;
export type DeleteRequest<M> = StoreRequest<true> & Flags<M>;

const REQUEST_MEMBERS: Record<keyof StoreRequest, true> = {
  id: true,
  model: true,
  collection: true,
  data: true,
  properties: true,
  opening: true,
  action: true,
  query: true,
  filters: true,
  includes: true,
  useCache: true,
  once: true,
  nextPage: true,
  all: true,
  archiveConf: true,
  returnEmptyCollection: true,
  temporaryModel: true,
  silent: true,
  index: true,
  contextName: true,
  context: true,
  success: true,
  error: true,
};

/** What a request holds beside the members that the store itself reads. */
export function flagsOf(request: object): object {
  return Object.fromEntries(Object.entries(request).filter(([name]) => !(name in REQUEST_MEMBERS)));
}
