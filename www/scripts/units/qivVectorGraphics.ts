/*
 * Publishes the SVG chart, force graph and tree map after the AbstractGraphic unit.
 */
import './qivAbstractGraphic';
import { publish } from '@classic/shell/publish';
import { ForceGraphSvg } from '@classic/widget/graphic/force-graph/force-graph';
import { ChartSvg } from '@classic/widget/graphic/vector/chart-svg';
import { TreeMap } from '@classic/widget/graphic/vector/tree-map';

/**
 * ForceGraph_D3 and ForceGraphSvg name the same class, so a change to it reaches callers of both.
 */
export default publish({ ChartSvg, ForceGraphSvg, ForceGraph_D3: ForceGraphSvg, TreeMap });
