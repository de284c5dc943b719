import addDagre from 'cytoscape-dagre';
import cytoscape from '@/corvex/components/graph/graph-image-wrapper';
import type { GraphLayout } from './layout';

cytoscape.use(addDagre);

/** In layers from top to bottom. */
export default {
  layoutOptions: {
    name: 'dagre',
    ranker: 'longest-path',
    rankDir: 'TB',
    // Room for the labels of the lines, which run between the layers.
    rankSep: 90,
    nodeSep: 40,
    minLen: () => 1,
    edgeWeight: () => 1,
    fit: true,
    padding: 0,
    nodeDimensionsIncludeLabels: true,
    animate: true,
    animationDuration: 500,
    animationEasing: 'ease-out',
  },
  layoutStyles(styleSheet) {
    styleSheet.push({ selector: 'edge', style: { 'curve-style': 'taxi', 'taxi-direction': 'vertical' } });
  },
} satisfies GraphLayout;
