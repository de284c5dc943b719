import { Consts } from '@/consts';
import { GraphConsts } from '@/corvex/constants/graph';
import type Widget from '@/corvex/models/widget/widget.model';
import { hasModule } from '@/lib/modules';

/* What the host of a widget knows of its kind. */

/** The kinds with a view of their own, by the folder that holds it. */
const FOLDERS: Partial<Record<string, string>> = {
  [Consts.WIDGET_TYPE_FREETEXT]: 'freetext-widget',
  [Consts.WIDGET_TYPE_IMAGE]: 'image-widget',
  [Consts.WIDGET_TYPE_SPREADSHEET]: 'spreadsheet-widget',
  [Consts.WIDGET_TYPE_TIMELINE]: 'timeline-widget',
  [Consts.WIDGET_TYPE_CONTACT_INFORMATION]: 'contact-information-widget',
  [Consts.WIDGET_TYPE_ENTITY_CUSTOMFIELDS]: 'entity-customfields-widget',
  [Consts.WIDGET_TYPE_RECENT_ENTITIES]: 'recent-entities-widget',
  [Consts.WIDGET_TYPE_ENTITY_RELATIONSHIPS]: 'entity-relationships-widget',
};

const VIEWS: Partial<Record<string, string>> = {
  [Consts.WIDGET_TYPE_META]: 'harrowby/components/meta-widget/views/meta-widget.view',
  [Consts.WIDGET_TYPE_RECENT_DOCUMENTS]: 'harrowby/components/document-list/views/document-list.view',
  [Consts.WIDGET_TYPE_TAG_CLOUD]: 'corvex/components/tagcloud/views/tagcloud.view',
};

const CHARTS: Partial<Record<string, string>> = {
  [GraphConsts.GRAPH_TYPE_DONUT]: 'chart-donut',
  [GraphConsts.GRAPH_TYPE_GIS]: 'gis',
  [GraphConsts.GRAPH_TYPE_COLUMN]: 'chart-column',
  [GraphConsts.GRAPH_TYPE_BAR]: 'chart-bar',
  [GraphConsts.GRAPH_TYPE_BUBBLE]: 'chart-bubble',
  [GraphConsts.GRAPH_TYPE_RADAR_AREA]: 'chart-radar',
  [GraphConsts.GRAPH_TYPE_RADAR_LINE]: 'chart-radar',
  [GraphConsts.GRAPH_TYPE_HEATMAP]: 'chart-matrix',
};

/** Where the content stands, for kinds that keep it elsewhere than in `data`. */
const CONTENT: Partial<Record<string, string>> = {
  [Consts.WIDGET_TYPE_META]: 'graph',
  [Consts.WIDGET_TYPE_FREETEXT]: 'item_content',
  [Consts.WIDGET_TYPE_IMAGE]: 'src',
  [Consts.WIDGET_TYPE_SPREADSHEET]: 'spreadsheetContent',
  [Consts.WIDGET_TYPE_TIMELINE]: 'events',
  [Consts.WIDGET_TYPE_ENTITY_RELATIONSHIPS]: 'relatedEntity',
};

/** These say themselves that there is nothing. */
const NEVER_EMPTY: readonly string[] = [
  Consts.WIDGET_TYPE_CONTACT_INFORMATION,
  Consts.WIDGET_TYPE_ENTITY_CUSTOMFIELDS,
  Consts.WIDGET_TYPE_RECENT_ENTITIES,
];

/** The answer of the classic pages for one of their widgets. */
export interface ClassicContent {
  html?: string;
  name?: string;
  YUIParam?: { myParams?: object; myError?: unknown; emptywidget?: unknown };
}

/** The chart for a type of graph, by its module's id. */
export function getChartView(graphType: unknown): string {
  return `corvex/components/charts/views/${CHARTS[String(graphType)] ?? 'chart-line'}.view`;
}

/** The view of a widget's kind, by its module's id; nothing for what only the classic pages can draw. */
export function getContentView(widget: Widget): string | undefined {
  const type = widget.get('type');
  if (type === Consts.WIDGET_TYPE_GRAPH) {
    return getChartView((widget.attributes as { graphType?: string }).graphType);
  }
  const folder = FOLDERS[type];
  return folder ? `corvex/components/widget/${folder}/${folder}.view` : VIEWS[type];
}

/** Whether the front-end has a form for the widget's settings. */
export function hasConfigForm(widget: Widget): boolean {
  const folder = FOLDERS[widget.get('type')];
  return folder !== undefined && hasModule(`corvex/components/widget/${folder}/${folder}-config.view`);
}

function isNothing(value: unknown): boolean {
  if (typeof value === 'number') return false;
  return typeof value === 'object' && value ? Object.keys(value).length === 0 : !value;
}

export function isEmptyWidget(widget: Widget): boolean {
  const type = widget.get('type');
  if (NEVER_EMPTY.includes(type)) return false;
  const content: unknown = widget.get((CONTENT[type] ?? 'data') as 'data');
  if (type !== Consts.WIDGET_TYPE_HTML) return isNothing(content);
  if (widget.get('identifier') === 'diff.myeditbox') return false;
  const { YUIParam: settings, html } = (content ?? {}) as ClassicContent;
  if (settings && ('myError' in settings || 'emptywidget' in settings)) return true;
  return isNothing(settings) && !html;
}
