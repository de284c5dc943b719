/*
 * Sets up the dagre engine with ranks that run sideways.
 */
import addDagre from 'cytoscape-dagre';
import cytoscape from '@/corvex/components/graph/graph-image-wrapper';
import type { GraphLayout } from './layout';

// Without this, cytoscape would not know the name 'dagre'.
cytoscape.use(addDagre);

/** In layers from left to right. */
export default {
  layoutOptions: {
    name: 'dagre',
    rankDir: 'LR',
    nodeDimensionsIncludeLabels: true,
    animate: true,
    animationDuration: 1000,
  },
} satisfies GraphLayout;
