import { VALUE_KINDS } from '@/lib/helpers/helpers-graphs';

/** What charts are called and measured in; the codes of the types are those that the server stores. */
export const GraphConsts = {
  GRAPH_TYPE_DONUT: 'Doughnut2D',
  GRAPH_TYPE_GIS: 'Gis',
  // "Bar" has always been the chart with upright columns.
  GRAPH_TYPE_COLUMN: 'Bar',
  GRAPH_TYPE_BAR: 'HBar',
  GRAPH_TYPE_BUBBLE: 'Scatter',
  GRAPH_TYPE_RADAR_AREA: 'radar',
  GRAPH_TYPE_RADAR_LINE: 'lradar',
  GRAPH_TYPE_LINE: 'Line',
  GRAPH_TYPE_COUNTRIES: 'Countries',
  GRAPH_TYPE_HEATMAP: 'colormap',

  ...VALUE_KINDS,
  TYPE_DATE_AUTO: 'typeDateAuto',

  TYPE_SECONDS: 'seconds',
  TYPE_MINUTES: 'minutes',
  TYPE_HOURS: 'hours',
  TYPE_DAYS: 'days',
  TYPE_WEEKS: 'weeks',
  TYPE_MONTHS: 'months',
  TYPE_YEARS: 'years',
} as const;

export type TimeUnit = (typeof GraphConsts)[
  'TYPE_SECONDS' | 'TYPE_MINUTES' | 'TYPE_HOURS' | 'TYPE_DAYS' | 'TYPE_WEEKS' | 'TYPE_MONTHS' | 'TYPE_YEARS'];

export default GraphConsts;
