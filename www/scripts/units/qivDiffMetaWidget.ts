/*
 * Registers a widget kind with the space factory and publishes its class.
 */
import './qivSpaceWidget';
import './qivTreeView';
import { publish } from '@classic/shell/publish';
import { addWidgetKinds } from '@classic/space/factory';
import { qivDiffMetaWidget } from '@classic/space/kinds/section-documents/section-documents';

// The factory knows the class as MetaDiffSrchItem, while it is published as qivDiffMetaWidget, so
// the two names change separately.
addWidgetKinds({ MetaDiffSrchItem: qivDiffMetaWidget });

export default publish({ qivDiffMetaWidget });
