/*
 * Draws smooth lines over filled areas and leaves the look of each line and the clicks to
 * ChartLine. Outside time graphs it writes a shorter tooltip, without the category.
 */
import { colon } from '@/lib/helpers/formats';
import { html, type Html } from '@/lib/html';
import type { ChartOptions, HoveredPoint } from '@/corvex/components/charts/chart-options';
import ChartLine from './chart-line.view';

/** Lines with the area below them. */
export default class ChartArea extends ChartLine {
  getSpecificOptions(): ChartOptions {
    this.translatedOptions.showLegend = true;
    // The date-based options are spread first, so the keys below replace theirs as a whole.
    return {
      ...(this.isTimeGraph() && this.getDateBasedOptions()),
      tooltip: { trigger: 'axis' },
      seriesDefaults: { type: 'line', smooth: 0.25, smoothMonotone: 'x', areaStyle: { opacity: 0.35 } },
      categoryAxis: { axisLabel: { rotate: 60 }, axisLine: { onZero: false } },
      valueAxis: { axisLine: { show: false } },
    };
  }

  protected writeTooltip(hovered: HoveredPoint): Html {
    if (this.isTimeGraph()) return super.writeTooltip(hovered);
    return html`${hovered.series.name}${colon()}${hovered.value}`;
  }
}
