/*
 * Flattens data nested by series, time and name into one list of points, and draws it as a scatter
 * chart in an existing element. The number of a series is its place among the keys, which is also
 * its place in the legend.
 */
import { T } from '@classic/shell/labels';
import type { ScatterPoint, Script } from '@classic/widget/graphic/data';
import { ScatterChartSvg, type ScatterConfig } from '@classic/widget/graphic/scatter/scatter-chart';

interface Datum {
  points: Record<string, [size: number, y: number]>;
  link?: Record<string, [click?: Script, tooltip?: Script]>;
}

/** By series, then by time. */
export interface ScatterData {
  data: Record<string, { data: Record<string, Datum> }>;
  xtitle?: string;
  ytitle?: string;
}

const pointsOf = ({ data }: ScatterData): ScatterPoint[] =>
  Object.values(data).flatMap((series, s) =>
    Object.entries(series.data).flatMap(([x, { points, link }]) =>
      Object.entries(points).map(([name, [z, y]]) => {
        // A point without a link gets no scripts. In the first series, a: [3, 8] at time '1700'
        // becomes x 1700, y 8, z 3, s 0.
        const [l, t] = link?.[name] ?? [];
        return { name, x: Number.parseInt(x, 10), y, z, s, l, t };
      }),
    ),
  );

/** Into the element of an id. */
export const drawScatter = (id: string, given: ScatterData, prefs?: Omit<ScatterConfig, 'data'> | false) =>
  new ScatterChartSvg({
    anchor: `#${id}`,
    label: T('bt_scatter'),
    data: pointsOf(given),
    legend: Object.keys(given.data),
    temporel: true,
    width: '100%',
    xtitle: given.xtitle,
    ytitle: given.ytitle,
    ...prefs,
  });
