/*
 * Keeps the question put to the monitoring service, the answers that fill the filters, and the
 * model by which charts are drawn. Getters turn the context into a query, `ask` sends it over the
 * main channel, and the answers about criteria are stored, while the figures go back to the caller
 * of `fetchData` without being kept. The chart model is changed apart from the queries: a preset
 * or settings are applied first, then the model is prepared for display.
 */
import { defineStore } from 'pinia';
import '@/corvex/stores/roi-source.store';
import type { MonitoringQuery } from '@/corvex/stores/roi-source.store';
import { dayjs } from '@/lib/dates';
import { pinia } from '@/lib/vue';
import { mainChannel } from '@/message-channels';
import store from '@/corvex/state-modules/store';
import {
  applyPreset,
  changeConfig,
  createChartModel,
  rendererOptionsOf,
  showsAttribute,
  type ChartModel,
  type ChartSettings,
  type ConfigChanges,
  type Granularity,
} from './chart-model';
import { maintain, runRowAction, type RowAction } from './commands';
import {
  convertDataUnit,
  normalizeData,
  perimeterOf,
  type DataRow,
  type FacetRow,
  type NormalizedRow,
  type Perimeter,
  type ValueType,
} from './rows';

export type Indicator = 'read' | 'productive' | 'profitable' | 'dpu';

/** What is looked at. */
export interface MonitoringContext {
  indicator: Indicator;
  /** Days as "YYYY-MM-DD"; both belong to the period. */
  from: string;
  to: string;
  /** The criterion that is ranked, and the one that divides its figures. */
  criteria: string;
  projection: { value: string };
  top: number;
  /** The keys of the ranked criterion that a chart keeps to. */
  critKeys?: string[];
  sortDirection: 'ASC' | 'DESC';
  /** The keys that documents must have, by criterion. */
  filters: Record<string, string[]>;
}

interface Failing {
  onError?(): void;
}

export interface DataRequest extends Failing {
  graphPressets: string;
  projectionLabels?: string[];
  excelMode?: boolean;
}

/**
 * Everything but `key` matters only together with `withFacetCount`; the plain list of values is
 * asked for without it.
 */
interface FacetRequest {
  key: string;
  withFacetCount?: boolean;
  from?: string;
  to?: string;
  hierarchyCalc?: boolean;
}

interface State {
  context: MonitoringContext;
  perimeter: Perimeter;
  /** The criteria that the service knows. */
  perimeterKeys: string[];
  /** All values of a criterion, whatever the filters. */
  perimeterValues: Record<string, FacetRow[] | undefined>;
  chartModel: ChartModel;
}

const DAY = 86_400_000;
const TOP = 10;

/**
 * 'read' has no entry, so its queries carry neither `sort` nor `costed`.
 */
const ORDERS: Partial<Record<Indicator, { sort: ValueType; costed: string }>> = {
  productive: { sort: 'countArticle', costed: 'none' },
  profitable: { sort: 'dpu_perf', costed: 'source' },
  dpu: { sort: 'dpu', costed: 'source' },
};

/**
 * Decides what a query asks for, and is separate from the `timeAgg` of a layout, which goes into
 * the chart model. 'criteria-projection' is asked for by period though its layout has `timeAgg`
 * false.
 */
const BY_PERIOD = new Set([
  'timeserie',
  'timeserieAgg',
  'time-criteria-projection',
  'time-projection-criteria',
  'criteria-projection',
]);

/**
 * The answer is cast without a check, so `Answer` must fit the route. `onError` is told first and
 * the error is thrown on: it is a notice, and the caller still has to handle the rejection.
 */
async function ask<Answer>(query: MonitoringQuery, request: Failing = {}): Promise<Answer> {
  try {
    return (await mainChannel.request('store:roi-source:askArango', query)) as Answer;
  } catch (error) {
    request.onError?.();
    throw error;
  }
}

const traversal = (name: string, bodyVars: object): MonitoringQuery => ({
  method: 'POST',
  route: `/traversal/${name}`,
  bodyVars,
});

/** What the sources bring and cost: the question, its answers, and how they are drawn. Failed reads reject. */
export const useRoiSources = defineStore('roisources', {
  // A function, so that `$reset` starts from new objects and from the current day. On 20 June 2025
  // the period would run from 2025-01-01 to 2025-06-20.
  state: (): State => ({
    context: {
      indicator: 'productive',
      from: dayjs().subtract(5, 'month').startOf('month').format('YYYY-MM-DD'),
      to: dayjs().format('YYYY-MM-DD'),
      criteria: 'source',
      projection: { value: 'lang' },
      top: TOP,
      sortDirection: 'DESC',
      filters: {},
    },
    perimeter: {},
    perimeterKeys: [],
    perimeterValues: {},
    chartModel: createChartModel({ displayLimit: TOP, timeGranularity: 'months' }),
  }),

  getters: {
    getContext: (state) => state.context,
    getPerimeter: (state) => state.perimeter,
    getInternalWidgetModel: (state) => state.chartModel,
    getArangoParams: () => ({ limit: 10_000, processHierarchy: false }),
    // A criterion whose keys were all taken away counts as not filtered: `source: ['3'], lang: []`
    // is sent as `source: ['3']`.
    getArangoFiltersFromContext: ({ context }) =>
      Object.fromEntries(Object.entries(context.filters).filter(([, keys]) => keys.length > 0)),
    getArangoSortFromContext: ({ context }) => ORDERS[context.indicator]?.sort,
    getArangoCostedFromContext: ({ context }) => ORDERS[context.indicator]?.costed,
    getTimeAggByPressets: () => (preset: string) => BY_PERIOD.has(preset),
    convertDataUnit: () => convertDataUnit,
    normalizeData: () => normalizeData,

    /** The order and the number of entries travel in the body. */
    getArangoRoute:
      () =>
      ({ graphPressets }: DataRequest) =>
        `/traversal/${showsAttribute(graphPressets, 'projectionL') ? 'projection' : 'criteria'}`,

    // Plain dates are parsed as UTC, so a change to summer time doesn't shorten the count. The
    // first day isn't counted, and a date that can't be read gives NaN, which fails both
    // comparisons and ends in 'days'.
    getTimeGranularity({ context }): Granularity {
      const days = Math.floor((Date.parse(context.to) - Date.parse(context.from)) / DAY);
      return days > 730 ? 'years' : days > 32 ? 'months' : 'days';
    },

    // Hands out a function, so the context is read when a request is made and not when the getter
    // is.
    buildArangoQueryParams(): (request: DataRequest) => MonitoringQuery {
      return (request) => {
        const { graphPressets, projectionLabels, excelMode = false } = request;
        const { sortDirection, from, to, criteria, projection, top, critKeys } = this.context;
        const { limit, processHierarchy } = this.getArangoParams;
        const isByPeriod = this.getTimeAggByPressets(graphPressets);
        // The ranking must not be held to keys, since it is what finds them. An empty `critKeys`
        // still restricts and is sent as an empty list, while undefined, or a `top` of 0, drops
        // the property.
        const isRestricted = graphPressets !== 'top' && critKeys && top;
        // Years and months are asked for together by every preset in `BY_PERIOD`, days only if the
        // period is short as well. The service wants keys with their criterion in front, so "3"
        // becomes "source/3" when sources are ranked.
        const bodyVars = {
          sortDirection,
          limit,
          article_from: from,
          article_to: to,
          filters: this.getArangoFiltersFromContext,
          criteria,
          projection: projection.value,
          top,
          processHierarchy,
          monthAgg: isByPeriod,
          yearAgg: isByPeriod,
          dayAgg: isByPeriod && this.getTimeGranularity === 'days',
          sort: this.getArangoSortFromContext,
          costed: this.getArangoCostedFromContext,
          excelMode,
          ...(isRestricted && { critKeys: critKeys.map((key) => `${criteria}/${key}`) }),
          ...(projectionLabels && { projectionLabels }),
        };
        return { method: 'POST', route: this.getArangoRoute(request), bodyVars };
      };
    },
  },

  actions: {
    SET_PERIMETER({ data }: { data: Perimeter }) {
      this.perimeter = data;
    },

    SET_PERIMETER_KEYS({ data }: { data: string[] }) {
      this.perimeterKeys = data;
    },

    SET_PERIMETER_VALUES_FOR_KEY({ data, key }: { data: FacetRow[]; key: string }) {
      this.perimeterValues[key] = data;
    },

    SET_INTERNAL_WIDGET_MODEL(model: ChartModel) {
      this.chartModel = model;
    },

    // Asks which values occur under the present period and filters. A failure leaves the former
    // perimeter in place.
    async fetchPerimeter(request?: Failing) {
      const scope = () => ({
        article_from: this.context.from,
        article_to: this.context.to,
        filters: this.getArangoFiltersFromContext,
      });
      // Kept as text because the context can be changed in place while the request runs; text also
      // compares by content. If `to` moves from 20 to 31 January meanwhile, the two texts differ
      // and the answer is dropped.
      const asked = JSON.stringify(scope());
      const rows = await ask<FacetRow[]>(traversal('get-all-facets', scope()), request);
      // The answer to an earlier question may come last.
      if (asked === JSON.stringify(scope())) this.SET_PERIMETER({ data: perimeterOf(rows) });
    },

    async fetchPerimeterKeys() {
      this.SET_PERIMETER_KEYS({ data: await ask(traversal('all-facet-type', {})) });
    },

    // The period comes from the caller, not from the context, so the values don't follow the
    // screen's filters.
    async fetchPerimeterValuesByKey({ key, withFacetCount, from, to, hierarchyCalc }: FacetRequest) {
      const counted = {
        collection: key,
        article_from: from,
        article_to: to,
        withCount: withFacetCount,
        hierarchyCalc,
      };
      // The key becomes part of the path here, hence the encoding; in the counted form it travels
      // in the body.
      const query = withFacetCount
        ? traversal('get-facets', counted)
        : { route: `/${encodeURIComponent(key)}` };
      // The answer is awaited before anything is stored, so a failed read keeps the values known
      // so far. Each criterion has its own entry and leaves the others alone.
      this.SET_PERIMETER_VALUES_FOR_KEY({ data: await ask(query), key });
    },

    // Nothing is stored, so several charts can ask at once without overwriting one another;
    // putting late answers aside is up to the caller.
    async fetchData(request: DataRequest): Promise<NormalizedRow[]> {
      return normalizeData(await ask<DataRow[]>(this.buildArangoQueryParams(request), request));
    },

    exportData(request: DataRequest) {
      // `excelMode` stands after the spread, so it wins over whatever the request says.
      const query = this.buildArangoQueryParams({ ...request, excelMode: true });
      // Not awaited and not sent through `ask`: the caller gets no promise, and `onError` isn't
      // called.
      void mainChannel.request('store:roi-source:exportData', query);
    },

    triggerSourcesTableRowAction: (request: RowAction) => runRowAction(request),

    updateArangoServices: () =>
      maintain(
        'deploy_foxx_roisource',
        'main:monitoring.update-arango-roisource-success',
        'main:monitoring.update-arango-roisource-error',
      ),

    reimportBase: () =>
      maintain(
        'reimportBase_roisource',
        'main:monitoring.reimport-roisource-success',
        'main:monitoring.reimport-roisource-error',
      ),

    // Puts a new model in place of the old one, so parts taken from the former model no longer
    // follow the store. The other updates below change the present model instead.
    initInternalWidgetModel(start: Pick<ChartSettings, 'displayLimit' | 'timeGranularity'>) {
      this.SET_INTERNAL_WIDGET_MODEL(createChartModel(start));
    },

    updateInternalWidgetModelAccordingToGraphPressets({
      graphPressets,
      top,
    }: {
      graphPressets: string;
      top?: number;
    }) {
      applyPreset(this.chartModel, graphPressets, top);
      this.SET_INTERNAL_WIDGET_MODEL(this.chartModel);
    },

    // Comes last before drawing: it copies the current options into `rendererOptions`, so a preset
    // or setting applied afterwards wouldn't show until this runs again.
    prepareInternalWidgetModelForDisplay({ typeVal, anchor }: { typeVal: ValueType[]; anchor?: string }) {
      const { options, pivotOptions } = this.chartModel.config;
      pivotOptions.inclusions.typeVal = typeVal;
      pivotOptions.rendererOptions = rendererOptionsOf(options, anchor);
      this.SET_INTERNAL_WIDGET_MODEL(this.chartModel);
    },

    // Without `config` the model stays untouched. Settings here can override what a preset chose,
    // such as `stacked`, until the next preset is applied.
    updateInternalWidgetModelConfig({ config }: { config?: ConfigChanges }) {
      if (!config) return;
      changeConfig(this.chartModel, config);
      this.SET_INTERNAL_WIDGET_MODEL(this.chartModel);
    },
  },
});

// Runs on import, so importing this module is enough to make the store known to the registry. The
// declaration below gives it its type there, under the same name as the store's id.
store.registerModule(useRoiSources, pinia);

declare module '@/corvex/state-modules/store' {
  interface StateModules {
    roisources: typeof useRoiSources;
  }
}
