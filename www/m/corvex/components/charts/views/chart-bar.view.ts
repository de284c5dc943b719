import type { ChartOptions } from '@/corvex/components/charts/chart-options';
import { pointOf } from '@/corvex/components/charts/kit-options';
import ChartColumn from './chart-column.view';

const WIDTH_OF_DIGIT = 7;

/** Lying bars, which leave room for long names. */
export default class ChartBar extends ChartColumn {
  getSpecificOptions(): ChartOptions {
    if (this.isTimeGraph()) this.getDateBasedOptions();
    this.randomizeSingleSeriesColors();
    return {
      isLying: true,
      grid: { right: this.getRoomForLabels() },
      seriesDefaults: { type: 'bar', barMaxWidth: 28, ...this.labelPoints('right') },
      categoryAxis: {
        inverse: true,
        ...(!this.isTimeGraph() && { axisLabel: { formatter: (name: string) => name } }),
        splitLine: { show: false },
      },
    };
  }

  /** The longest bar may end where the axis does: its value, which stands behind it, mustn't be cut. */
  private getRoomForLabels(): number {
    const write = this.labelWriter();
    const values = this.translatedOptions.series.flatMap(({ data }) =>
      data.map((item) => pointOf(item).value ?? 0),
    );
    return 12 + WIDTH_OF_DIGIT * Math.max(0, write(Math.max(0, ...values)).length - 2);
  }
}
