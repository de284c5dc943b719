import { Consts, type TypeName } from '@/consts';
import type { RoutingDefinitionGraph } from './definitions';
import type { StateIds } from './graph';

/**
 * The states that an address names, in the order of their path: the segment of each one, followed by its id when it
 * has one. This is how the address of a page is written, so whatever was written can be read.
 */
export function readAddressPath(address: string, graph: RoutingDefinitionGraph): StateIds | undefined {
  return readStates(address.split('/').filter(Boolean), Consts.TYPE_ROOT, graph);
}

function readStates(
  segments: string[],
  parent: TypeName,
  graph: RoutingDefinitionGraph,
): StateIds | undefined {
  if (segments.length === 0) return {};
  for (const { name } of graph[parent]?.children ?? []) {
    const { route, dataType } = graph[name] ?? {};
    const length = route?.split('/').length ?? 0;
    if (!route || segments.slice(0, length).join('/') !== route) continue;
    const rest = segments.slice(length);
    const id = dataType === 'model' ? rest.shift() : undefined;
    // Only what is being created has no id yet.
    const isComplete = id !== undefined || dataType !== 'model' || route.startsWith('edit/');
    const below = isComplete && readStates(rest, name, graph);
    if (below) return { [name]: id ?? null, ...below };
  }
  return undefined;
}
