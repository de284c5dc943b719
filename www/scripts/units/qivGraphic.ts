/*
 * Evaluates the chart, colour map, map, graph and tag cloud units before publishing the graphic
 * factory.
 */
import './qivChart';
import './qivColorMap';
import './qivGIS';
import './qivGraph';
import './qivTagCloud';
import { publish } from '@classic/shell/publish';
import { createQivGraphic, isOfRealTypeFlashChart } from '@classic/widget/graphic/factory';

export default publish({ createQivGraphic, isOfRealTypeFlashChart });
