/*
 * Publishes CollExplorer after the dialog, tree and view bridge units.
 */
import './qivDialog';
import './qivTreeView';
import './qivViewBridge';
import { CollExplorer } from '@classic/mod/coll/explorer/explorer';
import { publish } from '@classic/shell/publish';

export default publish({ CollExplorer });
