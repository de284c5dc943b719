import type { RoutingDefinitionGraph } from '@/lib/navigation/definitions';

/** The contribution application navigates by its router alone. */
const graph: RoutingDefinitionGraph = {};

export default graph;
