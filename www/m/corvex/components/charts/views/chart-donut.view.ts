import type { ChartSeries } from '@/corvex/components/charts-translator/graph-record';
import { GraphConsts } from '@/corvex/constants/graph';
import { html, type Html } from '@/lib/html';
import type { ChartOptions, HoveredPoint, KitSeries } from '../chart-options';
import { pointOf, shortLabels } from '../kit-options';
import MainChartLayout from './chart.view';

/** The outer edge of a ring, in percent of what there is room for. */
const EDGE = 78;
const HOLE = 46;
const MOST_NAMED = 8;
/** The height of a legend in three lines. */
const LEGEND_LINES = 68;

/** The shares of a whole as parts of a ring; each series has a ring of its own. */
export default class ChartDonut extends MainChartLayout {
  getSpecificOptions(): ChartOptions {
    const { showLegend } = this.translatedOptions;
    return {
      hasAxes: false,
      // Every part is named at once, as long as a few lines hold them.
      ...(this.hasFewParts() && { legend: { type: 'plain' } }),
      seriesDefaults: {
        type: 'pie',
        ...this.getFreeSpace(),
        label: {
          formatter: ({ name, percent = 0 }: { name: string; percent?: number }) =>
            showLegend ? `${Math.round(percent)}%` : shortLabels(name, 18),
        },
        labelLayout: { hideOverlap: true },
        labelLine: { length: 8, length2: 6 },
      },
    };
  }

  protected getFreeSpace(): { top: number; bottom: number } {
    const { top, bottom } = super.getFreeSpace();
    return { top, bottom: this.translatedOptions.showLegend && this.hasFewParts() ? LEGEND_LINES : bottom };
  }

  private hasFewParts(): boolean {
    return this.translatedOptions.categories.length <= MOST_NAMED;
  }

  protected getHole(): number {
    return HOLE;
  }

  protected buildSeries({ name, data }: ChartSeries, index: number): KitSeries {
    const hole = this.getHole();
    const width = (EDGE - hole) / this.translatedOptions.series.length;
    return {
      name,
      radius: [`${hole + index * width}%`, `${hole + (index + 1) * width}%`],
      data: data.map((item, at) => ({
        name: this.writeCategory(this.translatedOptions.categories[at]!),
        value: pointOf(item).value,
      })),
    };
  }

  protected writeTooltip({ point, category, value }: HoveredPoint): Html {
    const isPercentage = this.translatedOptions.typeNumber === GraphConsts.TYPE_PERCENTAGE;
    return html`${category}, ${value}${isPercentage && ` (${point.originalValue})`}`;
  }
}
