import { Consts, type TypeName } from '@/consts';
import { mainChannel } from '@/message-channels';
import type { DisplayPosition, StateConfig } from './definitions';
import type { StateData } from './fetching';
import { getBreadcrumbLabel } from './labels';
import type { RouteNode, RoutePath } from './route-path';
import { getScrollTop } from './scrolling';

/** One state of the current path, as the rest of the system sees it. */
export interface ContextEntry {
  node: RouteNode;
  path: RoutePath;
  /** The options of the state's request and views. */
  cfg: StateConfig;
  /** The state's own piece of the address. */
  url: string;
  type: TypeName;
  /** What the store answered: a model or a collection; an empty record for a state without data. */
  data: unknown;
  icon: string | undefined;
  /** Follows the model's name. */
  readonly label: string | undefined;
  displayPosition: DisplayPosition;
  displayQuickSearch: boolean;
  /** The state module's id. */
  module: string | undefined;
  /** How far the page was scrolled when the reader left the state. */
  scrollTop?: number;
}

const HISTORY_LENGTH = 50;

/** Where the user is: the states from below the root to the one that is shown, and those that he left. */
export class RouteContext {
  entries: readonly ContextEntry[] = [];
  history: readonly ContextEntry[] = [];
  private readonly deleted = new WeakSet<object>();

  get current(): ContextEntry | undefined {
    return this.entries.at(-1);
  }

  /** The deepest state of that type in the current path. */
  find(type: TypeName): ContextEntry | undefined {
    return this.entries.findLast((entry) => entry.type === type);
  }

  /** The entries of the states that stand above the last one of a path. */
  getEntriesAbove(path: RoutePath): ContextEntry[] {
    const above = path.routeNodes.slice(0, -1);
    const end = this.entries.findIndex(({ node }) => !above.includes(node));
    return this.entries.slice(0, end < 0 ? undefined : end);
  }

  /** Makes a state whose data has arrived the current one, after those that stay above it. */
  reach(path: RoutePath, kept: readonly ContextEntry[], answers: readonly StateData[]): void {
    const { current } = this;
    if (current) {
      current.scrollTop = getScrollTop();
      // A search may stay in the path when one of its results opens. It is restored from `history` all the same.
      if (!kept.includes(current) || current.type === Consts.TYPE_META_SEARCH) this.record(current);
    }
    for (const entry of kept) entry.data = answers[path.routeNodes.indexOf(entry.node)]?.data ?? entry.data;
    this.entries = [...kept, createEntry(path, answers)];
  }

  /** Takes a deleted model out of `history`: there is no way back to it. */
  forget(model: object): void {
    this.deleted.add(model);
    this.history = this.history.filter(({ data }) => data !== model);
  }

  /** Takes back what a navigation has reached but couldn't show. */
  restore({ entries, history }: Pick<RouteContext, 'entries' | 'history'>): void {
    this.entries = entries;
    this.history = history;
  }

  private record(entry: ContextEntry): void {
    if (entry.data instanceof Object && this.deleted.has(entry.data)) return;
    this.history = [...this.history, entry].slice(-HISTORY_LENGTH);
  }
}

function createEntry(path: RoutePath, answers: readonly StateData[]): ContextEntry {
  const node = path.getLast();
  const parent = path.getParent();
  const { state } = node.nodeDefinition;
  const { data, cfg: asked } = answers.at(-1)!;
  const cfg = { ...node.getCollectionFromParent(parent, answers.at(-2)?.data), ...asked };
  const id = (data as { id?: StateConfig['id'] }).id ?? cfg.id;
  return {
    node,
    path,
    cfg,
    url: mainChannel.request('controller:buildUrlForState', state.type, id, cfg),
    type: state.type,
    data,
    icon: state.breadcrumbIcon,
    get label() {
      return getBreadcrumbLabel(state, this.data, this.cfg);
    },
    displayPosition: node.getStateDisplayPosition(parent),
    displayQuickSearch: path.routeNodes.every(
      ({ nodeDefinition }) => nodeDefinition.state.displayQuickSearch !== false,
    ),
    module: node.getModuleFilePath(),
  };
}
