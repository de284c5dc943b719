/*
 * Publishes the chart classes once the AbstractGraphic unit has been evaluated.
 */
import './qivAbstractGraphic';
import { publish } from '@classic/shell/publish';
import { Chart } from '@classic/widget/graphic/chart/chart';
import { MoodChart } from '@classic/widget/graphic/chart/mood-chart';
import { ScatterChartSvg } from '@classic/widget/graphic/scatter/scatter-chart';

/**
 * ScatterChart_D3 is a second name for the same class, so instances made through either name share
 * one prototype.
 */
export default publish({ Chart, MoodChart, ScatterChartSvg, ScatterChart_D3: ScatterChartSvg });
