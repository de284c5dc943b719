/*
 * Draws a bubble for each point: its value sets the size, its weight the height on an axis from 0
 * to 100. Sizes are scaled against the values of all series, so they can be compared across them.
 */
import type { ChartSeries } from '@/corvex/components/charts-translator/graph-record';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { ChartOptions, HoveredPoint, KitSeries } from '@/corvex/components/charts/chart-options';
import { pointOf } from '@/corvex/components/charts/kit-options';
import MainChartLayout from './chart.view';

/** Where the heights have names: how much documents are about the subject. */
const LEVELS: Partial<Record<number, string>> = {
  25: 'main:graph.mention',
  50: 'main:graph.subject',
  75: 'main:graph.article',
};

/**
 * A faint band across the middle third that ignores the pointer. The first series alone carries
 * it, as several bands would add up to a darker one.
 */
const MIDDLE = {
  silent: true,
  itemStyle: { opacity: 0.2 },
  data: [[{ yAxis: 33.3 }, { yAxis: 66.6 }]],
};

const SMALLEST = 8;
const LARGEST = 44;

/** Bubbles as large as their values, and as high as the documents are about the subject. */
export default class ChartBubble extends MainChartLayout {
  getSpecificOptions(): ChartOptions {
    if (this.isTimeGraph()) this.getDateBasedOptions();
    return {
      grid: { top: this.getFreeSpace().top + LARGEST / 2, right: LARGEST / 2 },
      seriesDefaults: {
        type: 'scatter',
        itemStyle: { opacity: 1 },
      },
      categoryAxis: { axisLabel: { rotate: 60 }, splitLine: { show: false }, boundaryGap: true },
      valueAxis: {
        min: 0,
        max: 100,
        interval: 25,
        splitLine: { show: false },
        axisLabel: {
          formatter: (height: number) => {
            // Ticks come at steps of 25; 0 and 100 have no name and stay blank.
            const level = LEVELS[height];
            return level ? t(level) : '';
          },
        },
      },
    };
  }

  protected buildSeries({ name, data, weights }: ChartSeries, position: number): KitSeries {
    const values = this.translatedOptions.series.flatMap((series) =>
      series.data.map((point) => pointOf(point).value ?? 0),
    );
    // At least 1, so that figures without a positive value don't give a divisor of zero.
    const most = Math.max(1, ...values);
    return {
      name,
      ...(position === 0 && { markArea: MIDDLE }),
      data: data.map((point, index) => {
        const value = pointOf(point).value ?? 0;
        // The root keeps large values from dwarfing the rest: where the most is 100, a value of 25
        // gets 8 + 36 * 0.5 = 26. Zero gets no size at all, not the smallest one.
        const size = value > 0 ? SMALLEST + (LARGEST - SMALLEST) * Math.sqrt(value / most) : 0;
        // A weight may be a number or a list whose first entry counts; what can't be read as a
        // number becomes 0.
        return { value: [index, Number([weights![index]].flat()[0]) || 0], symbolSize: size };
      }),
    };
  }

  protected writeTooltip(hovered: HoveredPoint): Html {
    return this.isTimeGraph() ? super.writeTooltip(hovered) : html`${hovered.category} (${hovered.value})`;
  }
}
