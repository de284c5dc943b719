/*
 * Arranges the nodes with cytoscape's built-in engine, by their `level`.
 */
import type { NodeCollection, NodeSingular } from 'cytoscape';
import type { GraphLayout } from './layout';

/** In rings around the entity, by distance. */
export default {
  layoutOptions: {
    name: 'concentric',
    animate: true,
    animationDuration: 500,
    nodeDimensionsIncludeLabels: true,
    startAngle: 0,
    clockwise: true,
    fit: true,
    padding: 0,
    equidistant: true,
    // The engine puts higher values further in, so the sign brings level 0 to the middle, with -1
    // and -2 around it.
    concentric: (node: NodeSingular) => -(node.data('level') as number),
    levelWidth: (nodes: NodeCollection) => nodes.maxDegree(false) / 4,
  },
  layoutStyles(styleSheet) {
    styleSheet.push({ selector: 'edge', style: { 'text-wrap': 'none', 'text-rotation': 'autorotate' } });
  },
} satisfies GraphLayout;
