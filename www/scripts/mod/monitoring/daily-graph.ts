/*
 * Turns a month's consumption data into the chart's JSON, with one series per consumer and one
 * point per day, and wraps it in a chart with an element to draw in. The stacked form shows
 * running totals and, with a plan, its limit; the other shows each day by itself. The caller's
 * signal ends the chart's life.
 */
import { T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { formatDPU } from '@classic/widget/data-table/formatters';
import { Chart } from '@classic/widget/graphic/chart/chart';
import type { KitDataset, KitJson } from '@classic/widget/graphic/data';
import { html } from '@/lib/html';
import { dateOf, daysBetween, type Consumer, type ConsumptionData } from './consumption';

const SETTINGS = {
  yAxisName: 'DPU',
  labelStep: 2,
  rotateLabels: 0,
  showValues: 0,
  numDivLines: 3,
  adjustDiv: 0,
  showAlternateVGridColor: 1,
  showLegend: 0,
};

/** Each consumer day by day, or added up from the first day. Days still to come have no point. */
export function dailyChart(data: ConsumptionData, stacked: boolean): KitJson {
  const { fromDate, toDate, lastDay, maxDPU, sumDPU } = data;
  // Steps by calendar day instead of adding 24 hours, so each entry stays at local midnight even
  // when the clocks change.
  const days = Array.from({ length: daysBetween(fromDate, toDate) + 1 }, (_, index) =>
    dateOf([fromDate.getFullYear(), fromDate.getMonth() + 1, fromDate.getDate() + index]),
  );
  const series = ({ name, color, dailyDPU }: Consumer): KitDataset => {
    // Keyed by distance from the first day: 2 April gets 1, and a stray 31 March gets −1, which no
    // index asks for. If a day comes twice, the later entry counts.
    const known = new Map(
      dailyDPU.map(({ date, dpu }) => [daysBetween(fromDate, dateOf(date)), Number(dpu)]),
    );
    let value = 0;
    const points = days.map((day, index) => {
      if (day > lastDay) return {};
      // Stacked, a day without an entry repeats the total so far; otherwise it shows 0.
      value = (stacked ? value : 0) + (known.get(index) ?? 0);
      return { value, toolText: `${name} , ${index + 1} , ${formatDPU({ value })}` };
    });
    return { seriesname: name, color, data: points };
  };
  // A monthly limit compares only with running totals, so the daily form has neither the line nor
  // the raised axis.
  const hasPlan = stacked && data.plan === 1;
  const limit = {
    startValue: maxDPU,
    color: data.maxDPUColor,
    thickness: 2,
    displayValue: T('your_plan'),
    valueOnRight: 1,
  };
  return {
    chart: {
      ...SETTINGS,
      xAxisName: T('day'),
      ...(hasPlan && { yAxisMaxValue: Math.ceil(1.25 * Math.max(maxDPU, sumDPU)) }),
    },
    categories: [{ category: days.map((day) => ({ label: day.getDate() })) }],
    dataset: data.consumers.map(series),
    ...(hasPlan && { trendlines: [{ line: [limit] }] }),
  };
}

/** The chart draws itself once its element is in the page. */
export function buildDailyGraphic(data: ConsumptionData, stacked: boolean, signal: AbortSignal): HTMLElement {
  // The two forms have different ids, so both can be in the page at once.
  const graphId = `graph_daily_consumption${stacked ? '_stacked' : ''}`;
  const chart = new Chart({
    graphId,
    anchor: `#${graphId}`,
    graphType: stacked ? 'StackedArea2D' : 'MSLine',
    jsonData: dailyChart(data, stacked),
    keyTheming: 'Qiv',
    width: '100%',
    height: 150,
  });
  signal.addEventListener('abort', () => chart.clean());
  return createNode(html`<div id="${graphId}"></div>`);
}
