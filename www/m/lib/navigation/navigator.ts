import type { TypeName } from '@/consts';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { preloadModule } from '@/lib/modules';
import { ventChannel } from '@/message-channels';
import type { ContextEntry, RouteContext } from './context';
import type { StateConfig } from './definitions';
import { askStore, fetchState, type StateData } from './fetching';
import type { RoutingGraph } from './graph';
import type { FetchOptions, NavigationRequest, StateRequest } from './requests';
import { RoutePath, type RouteNode } from './route-path';

/** Tells whether a navigation still counts; what arrives for one that doesn't is dropped. */
export type IsWanted = () => boolean;

/** Brings the context to the states that are asked for. */
export class Navigator {
  constructor(
    private readonly graph: RoutingGraph,
    private readonly context: RouteContext,
  ) {}

  async navigate(request: NavigationRequest, isWanted: IsWanted): Promise<void> {
    const { paths, problem } = this.createRoutePaths(request);
    await this.reach(paths, request.cfg, isWanted, (path) => this.context.getEntriesAbove(path));
    if (problem) throw problem;
  }

  getPathTo(request: StateRequest): readonly RouteNode[] {
    return this.createRoutePaths(request).paths.at(-1)?.routeNodes ?? [];
  }

  /** Goes back to a state of the current path. */
  async replay(entry: ContextEntry, isWanted: IsWanted): Promise<void> {
    const { entries } = this.context;
    // The anchor says where the page was opened. It returns to where it was scrolled when the user left it.
    const cfg = { ...entry.cfg, anchor: undefined };
    await this.reach([entry.path], cfg, isWanted, () => entries.slice(0, entries.indexOf(entry)));
  }

  /** Puts another state in the place of the current one. What stands above it stays, so that there is a way back. */
  async replaceCurrentState({ route, ids, cfg }: StateRequest, isWanted: IsWanted): Promise<void> {
    const type = route[0]!;
    const above = this.context.current?.path.routeNodes.slice(0, -1) ?? [];
    const path = new RoutePath([...above, this.graph.findOrCreateRouteNode(type, ids?.[type] ?? null)]);
    await this.reach([path], cfg, isWanted, () => this.context.getEntriesAbove(path));
  }

  /** Fetches the data of a state again, for views that show it. */
  async fetchDataFromType(options: FetchOptions = {}): Promise<unknown> {
    const { typeName = Consts.TYPE_CAPITALIZED_DOCUMENT, cfg, params, filters } = options;
    const state = this.graph.getDefinition(typeName);
    const data = await askStore(state?.storeUrl, {
      ...this.context.find(typeName)?.cfg,
      ...state?.storeOptions,
      ...cfg,
      ...(params?.id === undefined ? {} : { id: params.id }),
      ...(filters && { filters }),
    });
    const entry = this.context.find(typeName);
    if (state && entry) {
      entry.data = data;
      ventChannel.trigger(Events.STATES_AFTER_STATE_ACTION);
    }
    return data;
  }

  /** The paths to the requested states, up to the first that has no place there. */
  private createRoutePaths({ route, ids, absolute, relative }: NavigationRequest): {
    paths: RoutePath[];
    problem?: unknown;
  } {
    const paths: RoutePath[] = [];
    const add = (type: TypeName) => {
      const current = paths.at(-1) ?? this.context.current?.path;
      const options = { relative, absolute: absolute && paths.length === 0 };
      paths.push(this.graph.createRoutePath(type, ids ?? {}, current, options));
    };
    try {
      route.forEach(add);
      return { paths };
    } catch (problem) {
      return { paths, problem };
    }
  }

  /** Adds states to the context. Their data is asked for together, and taken in their order. */
  private async reach(
    paths: RoutePath[],
    cfg: StateConfig | null | undefined,
    isWanted: IsWanted,
    getKept: (path: RoutePath) => readonly ContextEntry[],
  ): Promise<void> {
    for (const node of paths.at(-1)?.getVisibleNodes() ?? []) preloadModule(node.getModuleFilePath());
    const asked = new Map<RouteNode, Promise<StateData>>();
    const ask = (node: RouteNode) => {
      if (!asked.has(node)) asked.set(node, this.getData(node, paths.at(-1)!, cfg ?? {}));
      return asked.get(node)!;
    };
    const answers = await Promise.allSettled(paths.map((path) => Promise.all(path.routeNodes.map(ask))));
    if (!isWanted()) return;
    for (const [index, answer] of answers.entries()) {
      if (answer.status === 'rejected') throw answer.reason;
      const path = paths[index]!;
      this.context.reach(path, getKept(path), answer.value);
    }
  }

  /** The data of a state. One that is in the path already keeps what it has, unless its views are built again. */
  private async getData(node: RouteNode, target: RoutePath, cfg: StateConfig): Promise<StateData> {
    const { entries, current } = this.context;
    const entry = entries.find((known) => known.node === node);
    const comesBack =
      target.getVisibleNodes().includes(node) && !current?.path.getVisibleNodes().includes(node);
    if (!entry || comesBack || node === target.getLast() || cfg.useCache === false)
      return fetchState(node, cfg);
    return { data: entry.data, cfg: entry.cfg };
  }
}
