import type { ChartPoint } from '@/corvex/components/charts-translator/graph-record';
import type { EChartsCoreOption } from './chart-kit';
import type { ChartOptions } from './chart-options';

/** About the width of a letter on an axis. */
export const LETTER = 6.5;

/** A value as a point, whether it was one or not. */
export const pointOf = (item: ChartPoint | number | null | undefined): ChartPoint =>
  typeof item === 'object' && item ? item : { value: item ?? null };

/** A text that is cut where it gets too long. */
export const shortLabels = (text: string, length = 15): string =>
  text.length > length ? `${text.slice(0, length)}...` : text;

/** Turned labels take much room: only where they would cover each other they are. */
function turnLabels({ categoryAxis, isLying }: ChartOptions, width: number): object {
  const { data = [], axisLabel } = categoryAxis ?? {};
  const shown = data.length / ((axisLabel?.interval ?? 0) + 1);
  const longest = Math.max(0, ...data.map(({ length }) => Math.min(length, 18)));
  const fits = shown * (longest + 2) * LETTER < width;
  // Beside lying bars the names may take a good third of the width.
  const room = width * 0.4;
  if (isLying && data.some(({ length }) => length * LETTER > room))
    return { ...axisLabel, rotate: 0, width: room, overflow: 'truncate' };
  // Options are merged with those before: the cut of a narrower, or hidden, chart would stay.
  return {
    width: undefined,
    overflow: undefined,
    ...axisLabel,
    rotate: isLying || fits ? 0 : axisLabel?.rotate,
  };
}

/** What the chart kit draws in the given width. */
export function toKit(options: ChartOptions, width: number): EChartsCoreOption {
  const { categoryAxis, valueAxis, isLying, hasAxes = true, seriesDefaults, series = [], ...rest } = options;
  const drawn = series.map((item) => ({ ...seriesDefaults, ...item }));
  if (!hasAxes) return { ...rest, grid: undefined, series: drawn };
  const category = { ...categoryAxis, axisLabel: turnLabels(options, width) };
  const axes = isLying ? { xAxis: valueAxis, yAxis: category } : { xAxis: category, yAxis: valueAxis };
  return { ...rest, ...axes, series: drawn };
}
