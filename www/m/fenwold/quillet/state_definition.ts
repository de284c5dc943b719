import type { RoutingDefinitionGraph } from '@/lib/navigation/definitions';

/** The news feed navigates by its router alone. */
const graph: RoutingDefinitionGraph = {};

export default graph;
