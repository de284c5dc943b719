import Backbone from 'backbone';
import type { AnyCollection, AnyModel, RequestOptions, SyncMethod } from 'backbone';
import './setup';
import { getQivRestUrl } from '@/lib/helpers-urls';
import { expecting, isRecord, isSomething, noteChange } from './answers';
import { queryText, type Query } from './query';

/** Where a custom server action is sent, when it isn't the resource's own address and the operation's method. */
export interface ActionRequest {
  path: string;
  query?: Query;
  method?: SyncMethod;
}
export type Actions = Record<string, string | ActionRequest>;

type Target = (AnyModel | AnyCollection) & {
  actions?(options: RequestOptions): Actions;
  accepts?(answer: unknown): boolean;
};

const WRITES = new Set<SyncMethod>(['create', 'update', 'patch']);

/** The address of a resource under the REST root. */
export function restUrl(path: string, query: Query = {}): string {
  return getQivRestUrl(path, queryText(query));
}

/** The address of a model or a list by its path and query. */
export function resourceUrl(resource: { path(): string; query(): Query }): string {
  const path = resource.path();
  if (!path) throw new Error(`${resource.constructor.name} has no address of its own`);
  return restUrl(path, resource.query());
}

/** Where a request goes: to an address given with it, to that of its custom action, or to the resource's own. */
export function requestUrl(target: Target, options: RequestOptions): string {
  const action = customAction(target, options);
  return options.url ?? (action ? restUrl(action.path, action.query) : target.url(options));
}

function customAction(target: Target, options: RequestOptions): ActionRequest | undefined {
  const action = options.action === undefined ? undefined : target.actions?.(options)[options.action];
  return typeof action === 'string' ? { path: action } : action;
}

/**
 * Sends a request of a model or a collection. The server wants to know the running application, and the type of a
 * resource is no part of its data.
 */
export function sync(method: SyncMethod, target: Target, options: RequestOptions): JQuery.jqXHR {
  const verb = customAction(target, options)?.method ?? method;
  const isOwnCreation = method === 'create' && 'attributes' in target && !options.url && !options.action;
  options.url = requestUrl(target, options);
  options.beforeSend = (xhr) => xhr.setRequestHeader('mode', APP_NAME) as undefined;
  if (WRITES.has(verb) && options.data === undefined && !options.attrs && 'attributes' in target) {
    const { type: _type, ...body } = target.toJSON({ ...options, body: true });
    options.attrs = body;
  }
  if (method !== 'read') {
    const { success } = options;
    options.success = function (...answer) {
      noteChange();
      success?.apply(this, answer);
    };
    // A creation that brings no item hasn't made one.
    if (isOwnCreation) Object.assign(options, expecting(isRecord));
  } else if (verb === 'read' && !options.converters) {
    Object.assign(
      options,
      expecting((answer) => (target.accepts ?? isSomething).call(target, answer)),
    );
  }
  return Backbone.sync(verb, target, options);
}
