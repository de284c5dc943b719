import type { EdgeSingular } from 'cytoscape';
import addDagre from 'cytoscape-dagre';
import cytoscape from '@/corvex/components/graph/graph-image-wrapper';
import type { GraphLayout } from './layout';

cytoscape.use(addDagre);

/** The label of a line, if this end is the one that is further from the entity. */
const labelAt = (end: 'source' | 'target') => (edge: EdgeSingular) => {
  const isSource = edge.source().data('level') >= edge.target().data('level');
  return isSource === (end === 'source') ? String(edge.data('label')) : '';
};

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
    styleSheet.push({
      selector: 'edge',
      style: {
        'curve-style': 'taxi',
        'taxi-direction': 'vertical',
        // The lines of many entities meet half-way: a label stands where its line is still alone.
        label: '',
        'source-label': labelAt('source'),
        'source-text-offset': 26,
        'target-label': labelAt('target'),
        'target-text-offset': 26,
      },
    });
  },
} satisfies GraphLayout;
