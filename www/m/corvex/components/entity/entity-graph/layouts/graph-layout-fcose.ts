/*
 * Sets up a force simulation that comes from a plugin, and turns the labels along their lines.
 */
import addFcose from 'cytoscape-fcose';
import cytoscape from '@/corvex/components/graph/graph-image-wrapper';
import type { GraphLayout } from './layout';

// The engine must be registered before a graph can ask for it by name.
cytoscape.use(addFcose);

/** As if relations were springs. */
export default {
  layoutOptions: {
    name: 'fcose',
    quality: 'proof',
    randomize: true,
    animate: true,
    animationDuration: 1000,
    animationEasing: 'ease-out',
    fit: true,
    padding: 10,
    nodeDimensionsIncludeLabels: true,
    packComponents: true,
    samplingType: true,
    sampleSize: 25,
    nodeSeparation: 125,
    piTol: 0.0000001,
    nodeRepulsion: () => 4500,
    // The simulation pulls linked nodes towards this distance while the repulsion drives them
    // apart.
    idealEdgeLength: () => 100,
    edgeElasticity: () => 0.45,
    nestingFactor: 0.1,
    gravity: 0.25,
    numIter: 2500,
    tile: true,
    tilingPaddingVertical: 10,
    tilingPaddingHorizontal: 10,
    gravityRangeCompound: 1.5,
    gravityCompound: 1,
    gravityRange: 3.8,
    initialEnergyOnIncremental: 0.3,
  },
  /** Lines that leave an entity side by side would carry their labels over each other. */
  layoutStyles(styleSheet) {
    // Of two rules for the same property the later one wins, so this overrides edge rules already
    // in the sheet.
    styleSheet.push({ selector: 'edge', style: { 'text-rotation': 'autorotate' } });
  },
} satisfies GraphLayout;
