import type { ChartSeries } from '@/corvex/components/charts-translator/graph-record';
import { GraphConsts } from '@/corvex/constants/graph';
import { html, type Html } from '@/lib/html';
import type { ChartOptions, HoveredPoint, KitSeries } from '@/corvex/components/charts/chart-options';
import { LETTER, pointOf, shortLabels } from '@/corvex/components/charts/kit-options';
import MainChartLayout from './chart.view';

/** The outer edge of a ring, in percent of what there is room for. */
const EDGE = 78;
const HOLE = 46;
const MOST_NAMED = 8;
/** The height of a legend in three lines, and of each further one. */
const LEGEND_LINES = 68;
const LEGEND_LINE = 24;
/** Beside its text, an entry of the legend has a mark and gaps. */
const LEGEND_MARK = 30;
/** What a percentage and its line take beside the ring. */
const LABEL = 48;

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

  /** A narrow box breaks the legend into more lines, and leaves less room beside the ring. */
  handleResponsiveDesign(): void {
    const { chart } = this;
    const width = chart?.getWidth();
    if (!chart?.getOption() || !width || !this.translatedOptions.showLegend) return;
    const { top, bottom: usual } = this.getFreeSpace();
    const bottom =
      usual + (this.hasFewParts() ? LEGEND_LINE * Math.max(0, this.countLegendLines(width) - 3) : 0);
    const room = Math.min(width, chart.getHeight() - top - bottom);
    const scale = Math.max(0.5, Math.min(1, (width - 2 * LABEL) / ((room * EDGE) / 100)));
    chart.setOption({
      series: this.translatedOptions.series.map((_, index) => ({
        bottom,
        radius: this.getRadius(index, scale),
      })),
    });
  }

  private countLegendLines(width: number): number {
    let [lines, taken] = [1, 0];
    for (const category of this.translatedOptions.categories) {
      const entry = LEGEND_MARK + this.writeCategory(category).length * LETTER;
      if (taken > 0 && taken + entry > width) [lines, taken] = [lines + 1, 0];
      taken += entry;
    }
    return lines;
  }

  /** From the inner edge of a series' ring to the outer one. */
  private getRadius(index: number, scale = 1): [string, string] {
    const hole = this.getHole();
    const width = (EDGE - hole) / this.translatedOptions.series.length;
    return [`${(hole + index * width) * scale}%`, `${(hole + (index + 1) * width) * scale}%`];
  }

  private hasFewParts(): boolean {
    return this.translatedOptions.categories.length <= MOST_NAMED;
  }

  protected getHole(): number {
    return HOLE;
  }

  protected buildSeries({ name, data }: ChartSeries, index: number): KitSeries {
    return {
      name,
      radius: this.getRadius(index),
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
