/*
 * Publishes the base of the space widgets: the widget and meta widget classes, a few ready kinds,
 * and the factory functions that create them or show a box. Units that register further kinds
 * import this one first, so the base names are published before their own.
 */
import './qivDialog';
import './qivDiffGlobals';
import './qivSpaceStatic';
import './qivWidget';
import { publish } from '@classic/shell/publish';
import {
  createSpaceWidget,
  loadDependenciesAndCreateSpaceWidget,
  showSpaceBox,
} from '@classic/space/factory';
import { getPortal } from '@classic/space/global-portal';
import { MyLookwellAnalyzer, MyToriqAnalyzer } from '@classic/space/kinds/analyzers';
import { qivMyGraphViewer } from '@classic/space/kinds/graph-viewer';
import { MyRecentKMDocuments } from '@classic/space/kinds/recent-documents';
import { qivMetaWidget } from '@classic/space/meta-widget';
import { qivMetaWidgetUtils } from '@classic/space/meta-widget-form';
import { qivSpaceWidget } from '@classic/space/space-widget';

/**
 * getPortal is called once, while the unit is evaluated, so GlobalPortal is its result and not a
 * function to call.
 */
export default publish({
  qivSpaceWidget,
  qivMetaWidget,
  qivMetaWidgetUtils,
  qivMyGraphViewer,
  MyLookwellAnalyzer,
  MyRecentKMDocuments,
  MyToriqAnalyzer,
  createSpaceWidget,
  loadDependenciesAndCreateSpaceWidget,
  showSpaceBox,
  GlobalPortal: getPortal(),
});
