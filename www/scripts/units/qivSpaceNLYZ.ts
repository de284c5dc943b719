/*
 * Registers the lab and analysis widgets with the space factory and publishes them beside the
 * functions for clicks, rendering and tooltips. The lab tools, analysis functions and space widget
 * base are evaluated first.
 */
import './qivLabTools';
import './qivNlyzStatic';
import './qivSpaceWidget';
import { hideNormalizLine } from '@classic/mod/nlyz/viewer/form';
import { qivMyNlyzViewer } from '@classic/mod/nlyz/viewer/viewer';
import { publish } from '@classic/shell/publish';
import { addWidgetKinds } from '@classic/space/factory';
import { buzzRender } from '@classic/space/kinds/lab/buzz-alignment';
import { buzzClick, MyBuzzTracker } from '@classic/space/kinds/lab/buzz-tracker';
import { MyKMStat } from '@classic/space/kinds/lab/km-stat';
import { graphTooltip } from '@classic/space/kinds/lab/lab-widget';
import { MyOpinionAnalyzer } from '@classic/space/kinds/lab/opinion-analyzer';
import { MyCustomTwitterAnalyzerWidget } from '@classic/space/kinds/lab/post-analyzer';
import { MySourceIdentifier } from '@classic/space/kinds/lab/source-identifier';
import { MyTopicAnalyzer } from '@classic/space/kinds/lab/topic-analyzer';

/**
 * Holds the widgets whose kind name equals their published name, so one entry serves both
 * registration and publishing.
 */
const kinds = {
  MyBuzzTracker,
  MyCustomTwitterAnalyzerWidget,
  MyOpinionAnalyzer,
  MySourceIdentifier,
  MyTopicAnalyzer,
};

// These two stay outside the shared object because their names differ: the kind is MyKmStat but
// the class is MyKMStat, and keys are case-sensitive.
addWidgetKinds({ ...kinds, MyKmStat: MyKMStat, MyNlyzViewer: qivMyNlyzViewer });

export default publish({
  ...kinds,
  MyKMStat,
  qivMyNlyzViewer,
  buzzClick,
  buzzRender,
  graphTooltip,
  hideNormalizLine,
});
