/*
 * Draws columns where each measure is read against its own value axis. The options are built after
 * readEntries has brought the figures into shape and written them back to translatedOptions;
 * buildSeries then ties each series to its axis by name.
 */
import type { ChartSeries } from '@/corvex/components/charts-translator/graph-record';
import { formatAxisValue, formatTooltipValue } from '@/lib/helpers/helpers-graphs';
import { html, type Html } from '@/lib/html';
import type { ChartOptions, HoveredPoint, KitSeries } from '@/corvex/components/charts/chart-options';
import MainChartLayout from './chart.view';

/** A series with what its axis says. */
interface AxisEntry extends Pick<ChartSeries, 'data'> {
  title?: string;
  /**
   * Ends up as the title of the axis, while the title above names the series.
   */
  legend?: string;
  min?: number;
  max?: number;
}

/** How far apart the axes on one side stand. */
const AXIS_WIDTH = 48;

/** Columns of several measures, each with an axis of its own. @public */
export default class ChartBarMultiAxis extends MainChartLayout {
  getSpecificOptions(): ChartOptions {
    this.readEntries();
    const { valueAxes = [] } = this.translatedOptions;
    // The first axis stands on the left, the others on the right: four axes get the offsets 0, 0,
    // 48 and 96.
    return {
      legend: { show: true, top: 0, bottom: undefined },
      grid: { top: 36, bottom: 4 },
      seriesDefaults: { type: 'bar' },
      categoryAxis: { axisLine: { show: false }, axisLabel: { margin: 20, rotate: 60 } },
      valueAxis: valueAxes.map(({ title, min, max, format }, index) => ({
        type: 'value',
        name: title,
        min,
        max,
        position: index === 0 ? 'left' : 'right',
        offset: Math.max(0, index - 1) * AXIS_WIDTH,
        axisLabel: { formatter: formatAxisValue(format) },
      })),
    };
  }

  protected buildSeries(series: ChartSeries, index: number): KitSeries {
    const axes = this.translatedOptions.valueAxes ?? [];
    // A series whose axis isn't found gives -1, which is raised to 0, the first axis.
    return {
      ...super.buildSeries(series, index),
      yAxisIndex: Math.max(
        0,
        axes.findIndex(({ name }) => name === series.axis),
      ),
    };
  }

  protected writeTooltip({ series, point }: HoveredPoint): Html {
    return html`${formatTooltipValue(series.format, this.translatedOptions.nbDecimals)(point.value)}`;
  }

  /** The figures may come as one entry for each axis. */
  private readEntries(): void {
    const { series, valueAxes } = this.translatedOptions;
    // Once the axes exist the series are a list already; reading them again would take list
    // positions for axis names.
    if (valueAxes) return;
    const entries = Object.entries<AxisEntry>(series);
    this.translatedOptions.series = entries.map(([axis, { data, title = '' }], index) => ({
      name: title,
      index,
      axis,
      data,
    }));
    this.translatedOptions.valueAxes = entries.map(([name, { legend: title, min, max }]) => ({
      name,
      title,
      min,
      max,
    }));
  }
}
