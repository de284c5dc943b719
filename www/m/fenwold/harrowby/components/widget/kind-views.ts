/*
 * Tells the host of a widget which view draws it, how that view is made, which attribute holds its
 * content and how much room to keep. `getKind` looks the type up in a table, falls back to the
 * classic view for types that aren't listed, and refines the answer for graphs by their chart
 * type. `isEmptyWidget` builds on it and judges the attribute that the kind names. The views are
 * behind lazy imports, so asking for a kind doesn't load its view.
 */
import { Consts } from '@/consts';
import { GraphConsts } from '@/corvex/constants/graph';
import type Widget from '@/corvex/models/widget/widget.model';
import { lazy, type Lazy } from '@/lib/lazy';
import type { ViewClass } from '@/lib/mvc';

/** All that the host of a widget knows of its kind. */
export interface WidgetKind {
  /** The view that draws the content. */
  view: Lazy<ViewClass>;
  /** What that view is made with, where the widget as its model isn't enough. */
  getOptions?(widget: Widget, templateName: string | undefined): object;
  /** The attribute that holds the content. A kind without one says itself that there is nothing. */
  content?: string;
  /** How high the content usually is, in pixels: the widget keeps that place while it waits. */
  height: number;
  /** Whether its view has filters, which a button of the header shows. */
  hasFilters?: boolean;
  /** The key of a text that tells how to work with it, where that isn't plain to see. */
  help?: string;
}

/** The answer of the classic pages for one of their widgets. */
export interface ClassicContent {
  html?: string;
  name?: string;
  YUIParam?: { myParams?: object; myError?: unknown; emptywidget?: unknown };
}

/**
 * These two loaders have names because they are used in more than one place: the line chart is
 * also the fallback, and both radar types share one view.
 */
const loadLineChart = lazy(() => import('@/corvex/components/charts/views/chart-line.view'));
const loadRadar = lazy(() => import('@/corvex/components/charts/views/chart-radar.view'));

const CHARTS: Partial<Record<string, Lazy<ViewClass>>> = {
  [GraphConsts.GRAPH_TYPE_DONUT]: lazy(() => import('@/corvex/components/charts/views/chart-donut.view')),
  [GraphConsts.GRAPH_TYPE_GIS]: lazy(() => import('@/corvex/components/charts/views/gis.view')),
  [GraphConsts.GRAPH_TYPE_COLUMN]: lazy(() => import('@/corvex/components/charts/views/chart-column.view')),
  [GraphConsts.GRAPH_TYPE_BAR]: lazy(() => import('@/corvex/components/charts/views/chart-bar.view')),
  [GraphConsts.GRAPH_TYPE_BUBBLE]: lazy(() => import('@/corvex/components/charts/views/chart-bubble.view')),
  [GraphConsts.GRAPH_TYPE_RADAR_AREA]: loadRadar,
  [GraphConsts.GRAPH_TYPE_RADAR_LINE]: loadRadar,
  [GraphConsts.GRAPH_TYPE_HEATMAP]: lazy(() => import('@/corvex/components/charts/views/chart-matrix.view')),
};

/**
 * A chart type that isn't in the table, or none at all, gets the line chart.
 */
export const getChartView = (graphType: unknown): Lazy<ViewClass> =>
  CHARTS[String(graphType)] ?? loadLineChart;

/** An attribute that only some kinds have. */
const read = (widget: Widget, name: string): unknown => Reflect.get(widget.attributes, name);

/**
 * The names of the options differ from view to view, hence a `getOptions` for those that need one.
 * A type that is added here no longer falls to the classic view.
 */
const KINDS: Partial<Record<string, WidgetKind>> = {
  [Consts.WIDGET_TYPE_GRAPH]: {
    view: loadLineChart,
    // The widget itself is passed as `data` here, not its `data` attribute.
    getOptions: (data, templateName) => ({
      data,
      graphType: read(data, 'graphType'),
      widgetId: data.id,
      templateName,
    }),
    content: 'data',
    height: 240,
  },
  [Consts.WIDGET_TYPE_META]: {
    view: lazy(() => import('@/fenwold/harrowby/components/meta-widget/views/meta-widget.view')),
    getOptions: (model, graphTemplateName) => ({ model, graphTemplateName }),
    content: 'graph',
    help: 'harrowby:dashboard.help.meta',
    height: 600,
  },
  [Consts.WIDGET_TYPE_RECENT_DOCUMENTS]: {
    view: lazy(() => import('./recent-documents.view')),
    content: 'data',
    height: 600,
  },
  [Consts.WIDGET_TYPE_TAG_CLOUD]: {
    view: lazy(() => import('@/corvex/components/tagcloud/views/tagcloud.view')),
    getOptions: (widgetModel, templateName) => ({ widgetModel, templateName }),
    content: 'data',
    height: 80,
    help: 'harrowby:dashboard.help.cloud',
    hasFilters: true,
  },
  [Consts.WIDGET_TYPE_FREETEXT]: {
    view: lazy(() => import('@/corvex/components/widget/freetext-widget/freetext-widget.view')),
    content: 'item_content',
    height: 72,
  },
  [Consts.WIDGET_TYPE_IMAGE]: {
    view: lazy(() => import('@/corvex/components/widget/image-widget/image-widget.view')),
    content: 'src',
    height: 240,
  },
  [Consts.WIDGET_TYPE_SPREADSHEET]: {
    view: lazy(() => import('@/corvex/components/widget/spreadsheet-widget/spreadsheet-widget.view')),
    content: 'spreadsheetContent',
    height: 300,
  },
  [Consts.WIDGET_TYPE_TIMELINE]: {
    view: lazy(() => import('@/corvex/components/widget/timeline-widget/timeline-widget.view')),
    content: 'events',
    height: 300,
  },
  [Consts.WIDGET_TYPE_CONTACT_INFORMATION]: {
    view: lazy(
      () => import('@/corvex/components/widget/contact-information-widget/contact-information-widget.view'),
    ),
    height: 160,
  },
  [Consts.WIDGET_TYPE_ENTITY_CUSTOMFIELDS]: {
    view: lazy(
      () => import('@/corvex/components/widget/entity-customfields-widget/entity-customfields-widget.view'),
    ),
    height: 300,
  },
  [Consts.WIDGET_TYPE_RECENT_ENTITIES]: {
    view: lazy(() => import('@/corvex/components/widget/recent-entities-widget/recent-entities-widget.view')),
    height: 450,
  },
  [Consts.WIDGET_TYPE_ENTITY_RELATIONSHIPS]: {
    view: lazy(
      () => import('@/corvex/components/widget/entity-relationships-widget/entity-relationships-widget.view'),
    ),
    content: 'relatedEntity',
    height: 400,
    hasFilters: true,
  },
};

/** What only the classic pages know. */
const CLASSIC: WidgetKind = {
  view: lazy(() => import('./classic-widget.view')),
  content: 'data',
  height: 100,
};

const COUNTRIES: WidgetKind = {
  view: lazy(() => import('@/corvex/components/map/countries-map.view')),
  // Unlike the other charts, the map gets the content of the `data` attribute and not the widget.
  getOptions: (widget) => ({ data: read(widget, 'data'), widgetId: widget.id }),
  content: 'data',
  height: 240,
};

/**
 * In pixels, added to a graph's usual height when its legend is shown.
 */
const LEGEND_HEIGHT = 40;
const MATRIX_HEIGHT = 380;

export function getKind(widget: Widget): WidgetKind {
  const type = widget.get('type');
  // A type without an entry is left to the classic pages, with 100 pixels kept for it.
  const kind = KINDS[type] ?? CLASSIC;
  if (type !== Consts.WIDGET_TYPE_GRAPH) return kind;
  const graphType = read(widget, 'graphType');
  // The map has options of its own, so its kind replaces that of the graphs as a whole, and a
  // legend adds nothing to its height.
  if (graphType === GraphConsts.GRAPH_TYPE_COUNTRIES) return COUNTRIES;
  const legend = read(widget, 'showLegend') ? LEGEND_HEIGHT : 0;
  // A line chart with a legend gets 240 + 40 = 280 pixels and one without gets 240; a heatmap gets
  // 380 in both cases.
  const height = graphType === GraphConsts.GRAPH_TYPE_HEATMAP ? MATRIX_HEIGHT : kind.height + legend;
  // A copy, because the entry in the table is shared by all graphs and must keep its own view and
  // height.
  return { ...kind, view: getChartView(graphType), height };
}

function isNothing(value: unknown): boolean {
  // Zero is content too, so numbers are let through before the test for falsy values.
  if (typeof value === 'number') return false;
  // An empty object, an empty array, an empty string, null and undefined count as nothing; `{ a:
  // null }` doesn't, as it has a key.
  return typeof value === 'object' && value ? Object.keys(value).length === 0 : !value;
}

export function isEmptyWidget(widget: Widget): boolean {
  const { content } = getKind(widget);
  // Where the kind names no attribute, the view itself has to say that there is nothing, so the
  // widget isn't called empty here.
  if (!content) return false;
  if (widget.get('type') !== Consts.WIDGET_TYPE_HTML) return isNothing(read(widget, content));
  // This one is never taken for empty, whatever its data says.
  if (widget.get('identifier') === 'diff.myeditbox') return false;
  const { YUIParam: settings, html } = (widget.get('data') ?? {}) as ClassicContent;
  // The presence of either key is enough, whatever its value, and it outweighs any HTML that came
  // along.
  if (settings && ('myError' in settings || 'emptywidget' in settings)) return true;
  // Both have to be missing: without settings, `<p>Hi</p>` as HTML still makes a widget with
  // content, and so do settings with any key when there is no HTML. Data that is null ends here as
  // empty.
  return isNothing(settings) && !html;
}
