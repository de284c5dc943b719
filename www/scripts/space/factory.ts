/*
 * Builds the widget object for a type name and, where a page has reserved an element for a box,
 * puts the box in its place. Classes come from one shared map: four are in it from the start, and
 * other modules add theirs through `addWidgetKinds`. `showSpaceBox` goes through
 * `loadDependenciesAndCreateSpaceWidget`, which waits for the type's module before
 * `createSpaceWidget` looks in the map. A module must have registered its classes by the time its
 * load resolves, or the plain `qivSpaceWidget` is built without an error.
 */
import { byId } from '@classic/shell/nodes';
import { lazy, type Lazy } from '@/lib/lazy';
import { getPortal } from './global-portal';
import { MyLookwellAnalyzer, MyToriqAnalyzer } from './kinds/analyzers';
import { qivMyGraphViewer } from './kinds/graph-viewer';
import { MyRecentKMDocuments } from './kinds/recent-documents';
import type { WidgetId, WidgetRecord } from './protocol';
import { qivSpaceWidget } from './space-widget';

type WidgetClass = new (id: WidgetId, record: WidgetRecord) => qivSpaceWidget;

/** The classes by their type names. */
const kinds = new Map<string, WidgetClass>(
  Object.entries({ MyGraph: qivMyGraphViewer, MyLookwellAnalyzer, MyRecentKMDocuments, MyToriqAnalyzer }),
);

const loadConso = lazy(() => import('@classic/units/qivSpaceConso'));
const loadAnalyses = lazy(() => import('@classic/units/qivSpaceNLYZ'));

/** The units of the kinds that belong to other modules, by type name. Such a unit calls `addWidgetKinds`. */
const UNITS = new Map<string, Lazy<object>>([
  ['Contribute', loadConso],
  ['KMTimeline', loadConso],
  ['MyKmSearch', loadConso],
  ['Notifications', loadConso],
  ['Questions', loadConso],
  ['UserSearch', loadConso],
  ['MyBuzzTracker', loadAnalyses],
  ['MyCustomTwitterAnalyzerWidget', loadAnalyses],
  ['MyKmStat', loadAnalyses],
  ['MyNlyzViewer', loadAnalyses],
  ['MyOpinionAnalyzer', loadAnalyses],
  ['MySourceIdentifier', loadAnalyses],
  ['MyTopicAnalyzer', loadAnalyses],
  ['MyGeoTwitterWidget', lazy(() => import('@classic/units/qivSpaceGeoPosts'))],
  ['MetaDiffSrchItem', lazy(() => import('@classic/units/qivDiffMetaWidget'))],
  ['SourceProfile', lazy(() => import('@classic/units/qivSourceProfile'))],
  ['MyPageDiff', lazy(() => import('@classic/units/qivPageDiff'))],
]);

/**
 * A name that is already in the map gets the new class; widgets built earlier keep theirs.
 */
export function addWidgetKinds(classes: Record<string, WidgetClass>): void {
  for (const [type, Class] of Object.entries(classes)) kinds.set(type, Class);
}

/** A type without a class shows what the server sends. */
export function createSpaceWidget(type: string, id: WidgetId, record: WidgetRecord = {}): qivSpaceWidget {
  return new (kinds.get(type) ?? qivSpaceWidget)(id, record);
}

/** Its caller calls `init`. */
export async function loadDependenciesAndCreateSpaceWidget(
  type: string,
  id: WidgetId,
  record?: WidgetRecord,
) {
  const load = UNITS.get(type);
  if (load) await load();
  return createSpaceWidget(type, id, record);
}

/** Puts a widget's box in the place of the page's element "Box_<id>". */
export async function showSpaceBox(type: string, id: WidgetId, record: WidgetRecord = {}): Promise<void> {
  const place = byId(`Box_${id}`);
  // A `type` in the record wins in what the widget receives, while the class is chosen by the
  // argument alone.
  const widget = await loadDependenciesAndCreateSpaceWidget(type, id, { type, ...record });
  // The page may have dropped the element while the module loaded; the widget is then removed
  // without being initialised.
  if (!place?.isConnected) return widget.remove();
  place.replaceWith(widget.buildContainer());
  getPortal().updateSpace();
  await widget.init();
}
