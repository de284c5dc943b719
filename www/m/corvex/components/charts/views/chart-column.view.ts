import type { ChartSeries } from '@/corvex/components/charts-translator/graph-record';
import { html, type Html } from '@/lib/html';
import type { ChartOptions, HoveredPoint, KitSeries } from '@/corvex/components/charts/chart-options';
import { pointOf } from '@/corvex/components/charts/kit-options';
import MainChartLayout from './chart.view';

/** About so many values can be written above each other. */
const LINES_OF_TEXT = 20;

/** More columns are narrower than what would be written in them. */
const MOST_LABELLED = 40;

/** Upright columns; those of several series stand on each other, unless they are asked not to. */
export default class ChartColumn extends MainChartLayout {
  getSpecificOptions(): ChartOptions {
    if (this.isTimeGraph()) this.getDateBasedOptions();
    this.randomizeSingleSeriesColors();
    const { stacked = true } = this.options;
    const isStack = stacked && this.translatedOptions.series.length > 1;
    return {
      seriesDefaults: {
        type: 'bar',
        stack: stacked ? 'all' : undefined,
        barMaxWidth: 48,
        ...this.labelColumns(isStack),
      },
      categoryAxis: { axisLabel: { rotate: 60 }, axisLine: { show: false }, splitLine: { show: false } },
      valueAxis: { axisLine: { show: false } },
    };
  }

  private labelColumns(isStack: boolean): object {
    if (!isStack) return this.labelPoints('top');
    if (this.translatedOptions.categories.length > MOST_LABELLED) return {};
    return this.labelPoints('inside', this.getHighestStack() / LINES_OF_TEXT);
  }

  /** Writes the values at the bars, as far as there is room. */
  protected labelPoints(position: string, least = 0): object {
    const write = this.labelWriter();
    return {
      labelLayout: { hideOverlap: true },
      label: {
        show: true,
        position,
        formatter: ({ value }: { value: number }) =>
          value && Math.abs(value) >= least ? write(value).trim() : '',
      },
    };
  }

  /** A column without height would still have its border. */
  protected buildSeries(series: ChartSeries, index: number): KitSeries {
    const data = series.data.map((item) => (pointOf(item).value === 0 ? null : item));
    return super.buildSeries({ ...series, data }, index);
  }

  protected writeTooltip(hovered: HoveredPoint): Html {
    const { tooltipTemplate } = this.translatedOptions;
    if (tooltipTemplate) return tooltipTemplate(hovered);
    const { series, category, value } = hovered;
    return html`${series.name && `${series.name}, `}${category && `${category}, `}${value}`;
  }

  private getHighestStack(): number {
    const { categories, series } = this.translatedOptions;
    const heightAt = (index: number) =>
      series.reduce((sum, { data }) => sum + (pointOf(data[index]).value ?? 0), 0);
    return Math.max(0, ...[...categories.keys()].map(heightAt));
  }
}
