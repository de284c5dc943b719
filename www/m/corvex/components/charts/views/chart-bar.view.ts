import type { ChartOptions } from '@/corvex/components/charts/chart-options';
import ChartColumn from './chart-column.view';

/** Lying bars, which leave room for long names. */
export default class ChartBar extends ChartColumn {
  getSpecificOptions(): ChartOptions {
    if (this.isTimeGraph()) this.getDateBasedOptions();
    this.randomizeSingleSeriesColors();
    return {
      isLying: true,
      seriesDefaults: { type: 'bar', barMaxWidth: 28, ...this.labelPoints('right') },
      categoryAxis: {
        inverse: true,
        ...(!this.isTimeGraph() && { axisLabel: { formatter: (name: string) => name } }),
        splitLine: { show: false },
      },
    };
  }
}
