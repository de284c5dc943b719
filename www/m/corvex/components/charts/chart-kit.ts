import { BarChart, LineChart, PieChart, RadarChart, ScatterChart } from 'echarts/charts';
import {
  GridComponent,
  LegendComponent,
  MarkAreaComponent,
  MarkLineComponent,
  RadarComponent,
  TitleComponent,
  TooltipComponent,
} from 'echarts/components';
import { color, init, use, type EChartsCoreOption, type EChartsType } from 'echarts/core';
import { LabelLayout } from 'echarts/features';
import { CanvasRenderer } from 'echarts/renderers';
import { FURTHER_COLORS } from './series-colors';

/* The chart kit, cut down to what our charts are made of. It is loaded with the first chart. */

use([
  BarChart,
  LineChart,
  PieChart,
  RadarChart,
  ScatterChart,
  GridComponent,
  LegendComponent,
  MarkAreaComponent,
  MarkLineComponent,
  RadarComponent,
  TitleComponent,
  TooltipComponent,
  LabelLayout,
  CanvasRenderer,
]);

const SERIES = ['c1', 'c2', 'c3', 'c4', 'c5', 'c6', 'c7', 'c8'];

/** The look of all charts, from the tokens that hold at the element. */
function chartTheme(element: Element): object {
  const style = getComputedStyle(element);
  const token = (name: string) => style.getPropertyValue(`--${name}`).trim();
  const rootSize = Number.parseFloat(getComputedStyle(document.documentElement).fontSize);
  const size = (name: string) => Number.parseFloat(token(name)) * rootSize;
  const fontSize = size('font-xs');
  // Double quotes would end an attribute of a saved drawing.
  const fontFamily = style.fontFamily.replaceAll('"', "'");
  const ink = { color: token('text-2'), fontFamily, fontSize, lineHeight: fontSize * 1.3 };
  const darkMode = element.closest('.on-dark') !== null;
  const surface = token('surface');
  const axis = {
    axisLine: { lineStyle: { color: token('line') } },
    axisTick: { show: false },
    axisLabel: ink,
    nameTextStyle: ink,
    splitLine: { lineStyle: { color: token('line') } },
    minorSplitLine: { lineStyle: { color: token('line') } },
    splitArea: { show: false },
  };
  const segment = { itemStyle: { borderColor: surface, borderWidth: 1 } };
  return {
    darkMode,
    // White reads on the colours themselves; on a dark ground they have to be lighter.
    color: [...SERIES.map(token), ...FURTHER_COLORS].map((one) => (darkMode ? color.lift(one, 0.45)! : one)),
    backgroundColor: 'transparent',
    textStyle: ink,
    title: { textStyle: { ...ink, color: token('text'), fontSize: size('font-lg') } },
    legend: { textStyle: ink, itemWidth: 14, itemHeight: 10, pageIconColor: token('primary') },
    categoryAxis: axis,
    valueAxis: axis,
    logAxis: axis,
    radar: { axisName: ink, splitLine: axis.splitLine, axisLine: axis.axisLine, splitArea: { show: false } },
    tooltip: {
      backgroundColor: surface,
      borderColor: token('line'),
      textStyle: { ...ink, fontSize: size('font-sm') },
    },
    line: { symbolSize: 7, lineStyle: { width: 2.5 } },
    bar: segment,
    pie: segment,
    scatter: { ...segment, markArea: { itemStyle: { color: token('line-strong') } } },
  };
}

/** Prepares a drawing in an element; what is to be printed is drawn finer than the screen shows it. */
export default function createChart(element: HTMLElement, isPrinted = false): EChartsType {
  return init(element, chartTheme(element), isPrinted ? { devicePixelRatio: 3 } : {});
}

export type { EChartsCoreOption, EChartsType };
