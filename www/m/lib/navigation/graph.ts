import { Consts, type TypeName } from '@/consts';
import type { Id } from '@/lib/mvc';
import type { RoutingDefinitionGraph, StateDefinition } from './definitions';
import { NodeDefinition, RouteNode, RoutePath } from './route-path';

/** A request for a state that the application doesn't have, or that can't stand where it was asked for. */
export class RouteNavigationException extends Error {}

export type StateIds = Partial<Record<TypeName, Id | null | undefined>>;

/** Where the states of a request may start: from the root, or from the current path. */
export interface RouteOptions {
  /** Starts from the root even when the first state could follow the current one. */
  absolute?: boolean;
  /** Keeps what stands above the last relative state of the current path. */
  relative?: boolean;
}

/** The states of the running application, and the ways between them. */
export class RoutingGraph {
  private readonly nodeDefinitions = new Map<TypeName, NodeDefinition>();
  private readonly rootPath: RoutePath;

  constructor(readonly definitions: RoutingDefinitionGraph) {
    for (const state of Object.values(definitions))
      this.nodeDefinitions.set(state.type, new NodeDefinition(state));
    for (const { state, childLinks } of this.nodeDefinitions.values()) {
      for (const link of state.children ?? []) {
        const childNode = this.nodeDefinitions.get(link.name);
        if (childNode) childLinks.push({ ...link, childNode });
      }
    }
    this.rootPath = new RoutePath([this.findOrCreateRouteNode(Consts.TYPE_ROOT, null)]);
  }

  getHomeState(): TypeName | undefined {
    return this.nodeDefinitions.get(Consts.TYPE_ROOT)?.childLinks[0]?.name;
  }

  getDefinition(type: TypeName): StateDefinition | undefined {
    return this.definitions[type];
  }

  findOrCreateRouteNode(type: TypeName, entityId: Id | null): RouteNode {
    const definition = this.nodeDefinitions.get(type);
    if (!definition) throw new RouteNavigationException(`There is no state "${type}"`);
    if (definition.state.alwaysCreateNewInstance) return new RouteNode(definition, entityId);
    let node = definition.routeNodes.get(entityId);
    if (!node) definition.routeNodes.set(entityId, (node = new RouteNode(definition, entityId)));
    return node;
  }

  /** A path with one more state, which must be a child of its last one. */
  fillRoutePath(path: RoutePath, type: TypeName, ids: StateIds): RoutePath {
    if (!path.getLast().nodeDefinition.getChildNodeByKey(type)) {
      throw new RouteNavigationException(`"${type}" doesn't follow "${path.getLast().type}"`);
    }
    return path.extend(this.findOrCreateRouteNode(type, ids[type] || null));
  }

  /** The path to a state that was asked for while another one, or nothing yet, is shown. */
  createRoutePath(
    type: TypeName,
    ids: StateIds,
    current: RoutePath | undefined,
    options: RouteOptions = {},
  ): RoutePath {
    return this.fillRoutePath(this.findStart(type, current, options), type, ids);
  }

  private findStart(type: TypeName, current: RoutePath | undefined, options: RouteOptions): RoutePath {
    if (!current || options.absolute) return this.rootPath;
    if (current.getLast().nodeDefinition.getChildNodeByKey(type)) return current;
    if (!options.relative && !this.getDefinition(type)?.isRelativeState) return this.rootPath;
    const last = current.routeNodes.findLastIndex((node) => node.nodeDefinition.state.isRelativeState);
    return last < 0 ? this.rootPath : current.sliceByDepth(last);
  }
}
