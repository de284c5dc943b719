/* How the monitoring's figures are drawn: which attributes make rows and columns, and with which chart. */
import { Consts } from '@/consts';
import type MainChartLayout from '@/corvex/components/charts/views/chart.view';
import { GraphConsts } from '@/corvex/constants/graph';
import { pivot } from '@/corvex/helpers/pivot';
import { lazy, type Lazy } from '@/lib/lazy';
import type { NormalizedRow, ValueType } from './rows';

export type Granularity = 'days' | 'months' | 'years';
export type Attribute = keyof NormalizedRow;

type RendererName = 'kBarChart' | 'kTimeLine' | 'kColumnChart';

/**
 * The keys are the renderer names that the layouts carry, so `rendererOf` can go from a preset to
 * its entry in one look-up. Each view is imported inside a function given to `lazy`, not at the
 * top of the module.
 */
const RENDERERS: Record<RendererName, { load: Lazy<typeof MainChartLayout>; graphType: string }> = {
  kBarChart: {
    load: lazy(() => import('@/corvex/components/charts/views/chart-bar.view')),
    graphType: GraphConsts.GRAPH_TYPE_BAR,
  },
  kTimeLine: {
    load: lazy(() => import('@/corvex/components/charts/views/chart-line.view')),
    graphType: GraphConsts.GRAPH_TYPE_LINE,
  },
  kColumnChart: {
    load: lazy(() => import('@/corvex/components/charts/views/chart-column.view')),
    graphType: GraphConsts.GRAPH_TYPE_COLUMN,
  },
};

export interface ChartSettings {
  legend: boolean;
  /** How many entries show. */
  displayLimit: number;
  timeGranularity: Granularity;
  logScale: boolean;
  stacked: boolean;
  withTotal: boolean;
  conceptByCat?: boolean;
  showConcept?: boolean;
  showFacets?: boolean;
  subQuery?: string[];
  nodeSize?: number;
}

interface PivotOptions {
  vals: Attribute[];
  cols: Attribute[];
  rows: Attribute[];
  aggregatorName: 'Sum';
  inclusions: { typeVal: ValueType[] };
  rendererName: RendererName;
  showUI: boolean;
  renderers: typeof RENDERERS;
  /** Makes the cells and their totals. */
  dataClass: typeof pivot;
  onRefresh(): void;
  derivedAttributes: object;
  /**
   * Absent from a new model; `prepareInternalWidgetModelForDisplay` in the store fills it just
   * before drawing.
   */
  rendererOptions?: ReturnType<typeof rendererOptionsOf>;
}

export interface ChartModel {
  timeAgg?: boolean;
  config: {
    width: string | number;
    timeAgg: boolean;
    title?: string;
    options: ChartSettings;
    pivotOptions: PivotOptions;
  };
}

/**
 * A wider type than what is taken over: `changeConfig` copies only the names it lists, so a
 * `displayLimit` given here has no effect.
 */
export interface ConfigChanges extends Partial<Pick<ChartModel['config'], 'width' | 'title'>> {
  options?: Partial<ChartSettings>;
  pivotOptions?: Partial<PivotOptions>;
}

const nothing = () => {};

/**
 * Builds new option objects and arrays at each call, so that changing one model in place can't
 * reach another. Only `RENDERERS` and `pivot` are shared between models.
 */
export const createChartModel = (
  start: Pick<ChartSettings, 'displayLimit' | 'timeGranularity'>,
): ChartModel => ({
  config: {
    width: Consts.SIZE_XL,
    timeAgg: true,
    options: {
      legend: true,
      displayLimit: start.displayLimit,
      timeGranularity: start.timeGranularity,
      logScale: false,
      stacked: true,
      withTotal: true,
    },
    pivotOptions: {
      vals: ['value'],
      cols: ['typeVal'],
      rows: ['criteriaL'],
      aggregatorName: 'Sum',
      inclusions: { typeVal: ['countArticle'] },
      rendererName: 'kBarChart',
      showUI: false,
      renderers: RENDERERS,
      dataClass: pivot,
      onRefresh: nothing,
      derivedAttributes: {},
    },
  },
});

type Layout = [timeAgg: boolean, renderer: RendererName, rows: Attribute[], cols: Attribute[]];

/** Every chart's columns end with the value type. */
const PRESETS = {
  top: [true, 'kBarChart', ['criteriaL'], []],
  timeserie: [true, 'kTimeLine', ['year', 'month'], ['criteriaL', 'projectionL']],
  timeserieAgg: [true, 'kTimeLine', ['year', 'month'], ['criteriaL']],
  'time-criteria-projection': [true, 'kColumnChart', ['year', 'month', 'criteriaL'], ['projectionL']],
  'time-projection-criteria': [true, 'kColumnChart', ['year', 'month', 'projectionL'], ['criteriaL']],
  'projection-criteria': [false, 'kColumnChart', ['projectionL'], ['criteriaL']],
  'criteria-projection': [false, 'kColumnChart', ['criteriaL'], ['projectionL']],
  criteria: [false, 'kColumnChart', ['criteriaL'], []],
  projection: [false, 'kColumnChart', ['projectionL'], []],
} satisfies Record<string, Layout>;

export type Preset = keyof typeof PRESETS;

/**
 * `Object.hasOwn` rather than `in`, since an inherited name such as "toString" would otherwise
 * pass for a preset.
 */
const isPreset = (name: string): name is Preset => Object.hasOwn(PRESETS, name);
/**
 * Unknown names are not refused: "unknown" gets the layout of 'projection-criteria', a column
 * chart with `projectionL` in rows and `criteriaL` in columns.
 */
const layoutOf = (name: string): Layout => PRESETS[isPreset(name) ? name : 'projection-criteria'];

export const rendererOf = (preset: string) => RENDERERS[layoutOf(preset)[1]];

/**
 * Looks at the layout before `typeVal` is added, so it answers for criteria, projections and
 * periods. For `projectionL` it is false with 'top' and true with 'timeserie'; the store picks the
 * service's route by that.
 */
export function showsAttribute(preset: string, attribute: Attribute): boolean {
  const [, , rows, cols] = layoutOf(preset);
  return [...rows, ...cols].includes(attribute);
}

/**
 * Changes the model in place, so that whoever holds its `options` or `pivotOptions` sees the new
 * preset.
 */
export function applyPreset(model: ChartModel, preset: string, top?: number): void {
  const [timeAgg, rendererName, rows, cols] = layoutOf(preset);
  const { options, pivotOptions } = model.config;
  model.timeAgg = timeAgg;
  // Without `top` the present limit stays; a `top` of 0 is taken as given, because `??` passes
  // over only null and undefined.
  options.displayLimit = top ?? options.displayLimit;
  options.stacked = rendererName !== 'kTimeLine';
  // Bars and columns are stacked and lose the logarithmic scale; only the line chart keeps one
  // that was set before. Going from a line to a column chart and back therefore leaves it off.
  if (options.stacked) options.logScale = false;
  // The arrays are copied because the model may be changed later, and `PRESETS` must stay as it
  // is. For 'top' the columns become just `typeVal`.
  Object.assign(pivotOptions, { rendererName, vals: ['value'], rows: [...rows], cols: [...cols, 'typeVal'] });
}

/**
 * Takes the settings as they are at the call. A later change of `options` doesn't reach the
 * result, so this has to run again before the next drawing.
 */
export function rendererOptionsOf(options: ChartSettings, anchor?: string) {
  const { legend, displayLimit, timeGranularity, logScale, stacked } = options;
  const shown = { displayLimit, timeGranularity, logScale, stacked };
  return {
    anchor,
    showLegend: legend,
    chart: { standardDenormalisaton: true, ...shown, title: '', clickCallback: nothing },
    table: { clickCallback: nothing },
    view: { hoverCallback: nothing },
  };
}

/**
 * Copies the named properties that were given. Undefined counts as not given, while false and 0
 * are written, so a legend can be switched off. `NoInfer` lets the target alone settle the type.
 */
function copy<T extends object>(target: T, given: Partial<NoInfer<T>> = {}, names: (keyof T)[] = []): void {
  for (const name of names) if (given[name] !== undefined) Object.assign(target, { [name]: given[name] });
}

export function changeConfig(
  { config }: ChartModel,
  { options, pivotOptions, ...rest }: ConfigChanges,
): void {
  // `vals`, `renderers` and the other names outside the list stay as they were made, whatever the
  // caller passes.
  copy(config.pivotOptions, pivotOptions, ['cols', 'rows', 'showUI', 'rendererName']);
  // Replaces the former inclusions as a whole; nothing is merged.
  if (pivotOptions?.inclusions) config.pivotOptions.inclusions = pivotOptions.inclusions;
  copy(config.options, options, ['logScale', 'stacked', 'legend', 'timeGranularity', 'withTotal']);
  copy(config.options, options, ['conceptByCat', 'showConcept', 'showFacets', 'subQuery', 'nodeSize']);
  copy(config, rest, ['width', 'title']);
}
