/*
 * Sets up cytoscape's built-in force simulation, which starts from random positions, so two runs
 * may differ.
 */
import type { GraphLayout } from './layout';

/** As bodies that repel each other. */
export default {
  layoutOptions: {
    name: 'cose',
    randomize: true,
    nodeDimensionsIncludeLabels: true,
    nodeRepulsion: () => 20_000,
    idealEdgeLength: () => 80,
    animate: 'end',
    animationDuration: 1000,
    padding: 10,
  },
} satisfies GraphLayout;
