import { Consts, type TypeName } from '@/consts';
import { isScreenFromBreakpoint } from '@/lib/screen';
import type { Id } from '@/lib/mvc';
import type { ChildLink, DisplayPosition, StateDefinition } from './definitions';

export type LinkDefinition = ChildLink & { childNode: NodeDefinition };

/** A state of the graph, linked with those that may follow it. */
export class NodeDefinition {
  readonly childLinks: LinkDefinition[] = [];
  /** By the entity's id: each line of a long list asks for its node, to know its address. */
  readonly routeNodes = new Map<Id | null, RouteNode>();

  constructor(readonly state: StateDefinition) {}

  getChildLink(type: TypeName): LinkDefinition | undefined {
    return this.childLinks.find(({ name }) => name === type);
  }

  getChildNodeByKey(type: TypeName): NodeDefinition | undefined {
    return this.getChildLink(type)?.childNode;
  }
}

/** A state for one entity. Paths share it. It keeps no data: the stores remember, and know when to forget. */
export class RouteNode {
  constructor(
    readonly nodeDefinition: NodeDefinition,
    readonly entityId: Id | null,
  ) {}

  get type(): TypeName {
    return this.nodeDefinition.state.type;
  }

  /** Whether the state takes its parent's place on a screen as wide as this one. */
  isReplacingState(parent?: RouteNode): boolean {
    const link = parent?.nodeDefinition.getChildLink(this.type);
    if (link?.displayPosition !== Consts.STATES_LAYOUT_PARENT) return true;
    return link.replaceBreakpoint !== undefined && !isScreenFromBreakpoint(link.replaceBreakpoint);
  }

  getStateDisplayPosition(parent?: RouteNode): DisplayPosition {
    return this.isReplacingState(parent) ? Consts.STATES_LAYOUT_MAIN : Consts.STATES_LAYOUT_PARENT;
  }

  getModuleFilePath(): string | undefined {
    return this.nodeDefinition.state.module;
  }

  /** The option by which a child's views get the list that they were opened from. */
  getCollectionFromParent(parent: RouteNode | undefined, parentData: unknown): object {
    const link = parent?.nodeDefinition.getChildLink(this.type);
    if (!link?.parentCollectionName) return {};
    const keys = link.parentCollectionPath?.split('.') ?? [];
    return { [link.parentCollectionName]: keys.reduce(readMember, parentData) };
  }
}

function readMember(owner: unknown, key: string): unknown {
  const record = owner as { get?(name: string): unknown } & Record<string, unknown>;
  return record?.[key] ?? record?.get?.(key);
}

/** The states from the root to the one that is shown. A path never changes: extending or cutting it makes a new one. */
export class RoutePath {
  constructor(readonly routeNodes: readonly RouteNode[]) {}

  getLast(): RouteNode {
    return this.routeNodes.at(-1)!;
  }

  getParent(): RouteNode | undefined {
    return this.routeNodes.at(-2);
  }

  /** Adds a state. If the path has it already, it ends there again. */
  extend(node: RouteNode): RoutePath {
    const index = this.routeNodes.indexOf(node);
    return new RoutePath([...(index < 0 ? this.routeNodes : this.routeNodes.slice(0, index)), node]);
  }

  /** The first states of the path, at most `depth` with the root. It never ends on a ghost state. */
  sliceByDepth(depth: number): RoutePath {
    const nodes = this.routeNodes.slice(0, depth);
    while (nodes.at(-1)?.nodeDefinition.state.ghostState) nodes.pop();
    return new RoutePath(nodes);
  }

  /** The states whose views are on the page together: the last one, and those that hold it. */
  getVisibleNodes(): RouteNode[] {
    const { routeNodes } = this;
    let first = routeNodes.length - 1;
    while (first > 1 && !routeNodes[first]!.isReplacingState(routeNodes[first - 1])) first--;
    return routeNodes.slice(first);
  }
}
