import { mainChannel } from '@/message-channels';
import type { StateConfig } from './definitions';
import { RouteNavigationException } from './graph';
import type { RouteNode, RoutePath } from './route-path';

/** A state's data couldn't be fetched. The response is missing when the store has told the user already. */
export class StateRequestError extends Error {
  constructor(readonly response?: JQuery.jqXHR) {
    super(`The data of a state couldn't be fetched: ${response?.status ?? 'reported by its store'}`);
  }
}

type StoreRequest = (name: string, options: object) => unknown;

const isEmpty = (data: unknown) => !data || (isPlain(data) && Object.keys(data).length === 0);

function isPlain(data: unknown): data is object {
  return [Object.prototype, Array.prototype].includes(Object.getPrototypeOf(data) as object);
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
    throw new StateRequestError(response);
  }
}

/** The data of a state. What failed or came back empty is asked for again the next time. */
function fetchNode(node: RouteNode, cfg: StateConfig, fetched: Set<RouteNode>): Promise<unknown> {
  const isFresh = fetched.has(node) || cfg.useCache !== false;
  if (!node.storePromise || !isFresh) {
    const { storeUrl, storeOptions } = node.nodeDefinition.state;
    node.viewCfg = { ...cfg, id: node.entityId, ...storeOptions };
    const promise = requestData(storeUrl, node.viewCfg);
    const keep = (data?: unknown) => {
      if (node.storePromise !== promise) return;
      node.data = data;
      if (isEmpty(data)) node.storePromise = undefined;
    };
    node.storePromise = promise;
    promise.then(keep, () => keep());
  }
  fetched.add(node);
  node.viewCfg.anchor = cfg.anchor;
  return node.storePromise;
}

/** Fetches the data of all states of a path, as far as it isn't there. `fetched` holds what the navigation has asked. */
export async function fetchRoutePath(
  path: RoutePath,
  cfg: StateConfig,
  fetched: Set<RouteNode>,
): Promise<void> {
  const answers = await Promise.all(path.routeNodes.map((node) => fetchNode(node, cfg, fetched)));
  if (answers.length === 1 || answers.some(isEmpty)) {
    throw new RouteNavigationException(`There is no data for "${path.getLast().type}"`);
  }
}
