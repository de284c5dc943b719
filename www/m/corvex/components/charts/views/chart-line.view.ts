/*
 * Draws each series as a smooth line with its own mix of symbol, stroke and colour. Clicks and
 * pointer moves are caught on the whole drawing surface, turned into the nearest point, and handed
 * on as if that point had been hit.
 */
import type { ChartSeries } from '@/corvex/components/charts-translator/graph-record';
import { colon } from '@/lib/helpers/formats';
import { html, type Html } from '@/lib/html';
import type { EChartsType } from '@/corvex/components/charts/chart-kit';
import type { ChartOptions, HoveredPoint, KitSeries } from '@/corvex/components/charts/chart-options';
import { pointOf, shortLabels } from '@/corvex/components/charts/kit-options';
import MainChartLayout from './chart.view';

/* Lines can be told apart without their colours. */
const SYMBOLS = ['circle', 'rect', 'triangle', 'diamond'];
/**
 * Four symbols and three strokes have no common factor, so a pair comes back only after twelve
 * series: the fifth has circles again, but is dashed.
 */
const STROKES = ['solid', 'dashed', 'dotted'];

/** Smooth lines, one for each series. */
export default class ChartLine extends MainChartLayout {
  getSpecificOptions(): ChartOptions {
    return {
      // Else only the points above a label would be marked.
      seriesDefaults: { type: 'line', smooth: 0.25, smoothMonotone: 'x', showAllSymbol: true },
      tooltip: { trigger: 'axis' },
      categoryAxis: { axisLabel: { rotate: 60 }, splitLine: { show: false } },
      ...(this.isTimeGraph() && this.getDateBasedOptions()),
    };
  }

  protected writeTooltip(hovered: HoveredPoint): Html {
    if (this.isTimeGraph()) return super.writeTooltip(hovered);
    const { series, category, value } = hovered;
    return html`${series.name && `${series.name}, `}${shortLabels(category, 25)}${colon()}${value}`;
  }

  protected buildSeries(series: ChartSeries, index: number): KitSeries {
    return {
      ...super.buildSeries(series, index),
      symbol: SYMBOLS[index % SYMBOLS.length],
      lineStyle: { type: STROKES[index % STROKES.length] },
    };
  }

  /** A line is thin: a click anywhere means the point that is nearest. */
  protected followClicks(chart: EChartsType): void {
    // The drawing layer below the chart also reports events on empty spots, where no series is
    // hit.
    const surface = chart.getZr();
    const findNearest = ({ offsetX, offsetY }: { offsetX: number; offsetY: number }) => {
      const place = [offsetX, offsetY];
      if (!chart.containPixel('grid', place)) return undefined;
      // From pixels to the position of the category and the height on the value axis.
      const [dataIndex = 0, height = 0] = chart.convertFromPixel('grid', place) as number[];
      // Only heights within that category are compared, and a missing value counts as 0. On a tie
      // indexOf takes the first series: at height 5, values of 3 and 7 choose the 3.
      const distances = this.translatedOptions.series.map(({ data }) =>
        Math.abs((pointOf(data[dataIndex]).value ?? 0) - height),
      );
      return { dataIndex, seriesIndex: distances.indexOf(Math.min(...distances)) };
    };
    surface.on('click', (event) => {
      const point = findNearest(event);
      if (point) this.reportClick(point);
    });
    surface.on('mousemove', (event) => {
      const point = findNearest(event);
      // The hand appears just where a link is found for the point.
      surface.setCursorStyle(point && this.findLink(this.find(point)) ? 'pointer' : 'default');
    });
  }
}
