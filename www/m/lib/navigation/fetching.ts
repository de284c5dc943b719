import type { TypeName } from '@/consts';
import { preloadModule } from '@/lib/modules';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { RoutingDefinitionGraph, StateConfig, StateDefinition } from './definitions';
import { RouteNavigationException, type StateIds } from './graph';
import type { RouteNode } from './route-path';

/** A state's data couldn't be fetched. The response is missing when the store has told the user already. */
export class StateRequestError extends Error {
  constructor(
    readonly response?: JQuery.jqXHR,
    /** Names what was asked for. */
    readonly subject = '',
  ) {
    super(`The data of a state couldn't be fetched: ${response?.status ?? 'reported by its store'}`);
  }
}

type StoreRequest = (name: string, options: object) => unknown;

const isEmpty = (data: unknown) => !data || (isPlain(data) && Object.keys(data).length === 0);

function isPlain(data: unknown): data is object {
  return Array.isArray(data) || Object.getPrototypeOf(data) === Object.prototype;
}

/** The answer of the store that a state definition names; true when it names none. */
export async function askStore(storeUrl: string | undefined, options: object): Promise<unknown> {
  return storeUrl ? (mainChannel.request as StoreRequest)(storeUrl, options) : true;
}

async function requestData(storeUrl: string | undefined, options: StateConfig): Promise<unknown> {
  let response: JQuery.jqXHR | undefined;
  const answer = askStore(storeUrl, {
    ...options,
    // The navigation reports the failure itself, once it has ended and the way out of it is free.
    error(_target: unknown, failed: JQuery.jqXHR, event: Event) {
      response = failed;
      event.preventDefault();
    },
  });
  try {
    return await answer;
  } catch {
    throw new StateRequestError(response, `${storeUrl}/${options.id}`);
  }
}

/** A state's data, with the options that it was asked for with. */
export interface StateData {
  data: unknown;
  cfg: StateConfig;
}

/** The failures of `askAhead`, by state and id. The first navigation reports them, and doesn't ask again. */
const failedAhead = new Map<string, unknown>();
let hasNavigated = false;
const nameOf = ({ type }: StateDefinition, id: Id | null | undefined) => `${type}/${id}`;

/** Asks for the code and the items of the states that the page opens with, while it still starts. */
export function askAhead(graph: RoutingDefinitionGraph, ids: StateIds): void {
  for (const state of Object.values(graph)) {
    const id = ids[state.type];
    if (!id) continue;
    requestData(state.storeUrl, { id, ...state.storeOptions }).catch((failure: unknown) => {
      if (!hasNavigated) failedAhead.set(nameOf(state, id), failure);
    });
  }
  // Last, since a browser fetches six files at a time.
  preloadModule(graph[Object.keys(ids).at(-1) as TypeName]?.module);
}

/** Asks a state's store, which answers from its memory what hasn't changed. */
export async function fetchState(node: RouteNode, options: StateConfig): Promise<StateData> {
  const { state } = node.nodeDefinition;
  const name = nameOf(state, node.entityId);
  const failure = failedAhead.get(name);
  hasNavigated = true;
  if (failedAhead.delete(name)) throw failure;
  const cfg = { ...options, id: node.entityId, ...state.storeOptions };
  // `shortModel` holds what a list knows of the item: the view shows that, and asks for the rest itself.
  const { shortModel } = options;
  if (shortModel?.getType() === node.type && String(shortModel.id) === String(node.entityId))
    return { data: shortModel, cfg };
  const data = await requestData(state.storeUrl, cfg);
  if (data === undefined)
    throw new RouteNavigationException(
      `Nobody answers "${state.storeUrl}" for "${node.type}": is the store imported by the application's main.ts?`,
    );
  if (isEmpty(data)) throw new RouteNavigationException(`There is no data for "${node.type}"`);
  return { data: data === true ? {} : data, cfg };
}
