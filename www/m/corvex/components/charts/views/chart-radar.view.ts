/*
 * Draws series as closed shapes on a star whose axes are the categories. The options step first
 * fills up the figures to a minimum number of axes, so the scale, the axis names and the series
 * built afterwards agree in length. The kit receives one item for each series, not one for each
 * point, so the hovered or clicked category has to be found here: the tooltip lists all of them,
 * and a click is matched by its angle.
 */
import type { Category, ChartSeries } from '@/corvex/components/charts-translator/graph-record';
import { GraphConsts } from '@/corvex/constants/graph';
import { formatAxisValue } from '@/lib/helpers/helpers-graphs';
import { t } from '@/lib/i18n';
import { html, type Html } from '@/lib/html';
import type { EChartsType } from '@/corvex/components/charts/chart-kit';
import type { ChartOptions, HoveredPoint, KitSeries } from '@/corvex/components/charts/chart-options';
import { pointOf, shortLabels } from '@/corvex/components/charts/kit-options';
import MainChartLayout, { type KitPoint } from './chart.view';

/**
 * Two axes would lie on one line and enclose no area.
 */
const FEWEST_AXES = 3;
const RINGS = 3;

/** The names stand beside the star, where there is little room. */
const breakName = (name: string) => shortLabels(name, 24).replaceAll(/(.{6,}?) /g, '$1\n');

/** A star with an axis for each category, and a line or an area for each series. */
export default class ChartRadar extends MainChartLayout {
  getSpecificOptions(): ChartOptions {
    this.addFictiveAxes();
    const { series, categories } = this.translatedOptions;
    // The floor of 1 keeps the scale above zero when all values are 0 or missing.
    const highest = Math.max(
      1,
      ...series.flatMap(({ data }) => data.map((point) => pointOf(point).value ?? 0)),
    );
    // A multiple of the ring count puts whole numbers on the rings: a highest value of 10 gives
    // 12, with rings at 4, 8 and 12.
    const max = Math.ceil(highest / RINGS) * RINGS;
    const isLine = this.graphType === GraphConsts.GRAPH_TYPE_RADAR_LINE;
    return {
      hasAxes: false,
      radar: {
        center: ['50%', this.translatedOptions.showLegend ? '46%' : '52%'],
        radius: '60%',
        indicator: categories.map((category, index) => ({
          name: breakName(this.writeCategory(category)),
          max,
          // All axes have the same scale: the upright one shows it.
          axisLabel: {
            show: index === 0,
            showMinLabel: false,
            formatter: formatAxisValue(this.translatedOptions.typeNumber),
          },
        })),
        splitNumber: RINGS,
      },
      seriesDefaults: {
        type: 'radar',
        colorBy: 'series',
        symbolSize: 8,
        ...(!isLine && { areaStyle: { opacity: 0.25 } }),
      },
    };
  }

  protected buildSeries({ name, data }: ChartSeries): KitSeries {
    return { name, data: [{ name, value: data.map((point) => pointOf(point).value ?? 0) }] };
  }

  /** A star shows all values of a series at once. */
  protected describe({ seriesIndex }: KitPoint): Html {
    // The kit's own `dataIndex` is dropped, because it counts shapes here and not categories.
    const { categories } = this.translatedOptions;
    return html`${categories.map((_category, dataIndex) => html`<p>${super.describe({ seriesIndex, dataIndex })}</p>`)}`;
  }

  protected writeTooltip({ series, category, value }: HoveredPoint): Html {
    return html`${series.name && `${series.name}, `}${category}, ${value}`;
  }

  protected writeCategory(category: Category): string {
    return typeof category === 'number' ? super.writeCategory(category) : category;
  }

  /** The axes go round from the top to the left: the nearest one is meant. */
  protected followClicks(chart: EChartsType): void {
    const { length } = this.translatedOptions.categories;
    chart.on('click', ({ seriesIndex, event }) => {
      const { offsetX, offsetY } = event as { offsetX: number; offsetY: number };
      const angle = Math.atan2(chart.getWidth() / 2 - offsetX, chart.getHeight() / 2 - offsetY);
      // The angle is 0 at the top and grows to the left, from -π to π. With four axes a click on
      // the right gives -1, and adding the length before the remainder makes it 3.
      const dataIndex = (Math.round((angle / (2 * Math.PI)) * length) + length) % length;
      this.reportClick({ seriesIndex, dataIndex });
    });
  }

  private addFictiveAxes(): void {
    // Both arrays are changed in place and grow together, so an index still means the same
    // category in each.
    const { series, categories } = this.translatedOptions;
    const label = t('main:graph.fictiveAxis');
    while (categories.length < FEWEST_AXES) {
      const name = `${label} ${categories.length}`;
      for (const { data } of series) data.push({ value: 0, date: name, category: name });
      categories.push(label);
    }
  }
}
