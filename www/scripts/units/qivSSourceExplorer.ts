/*
 * Publishes SourceExplorer, a default import, after the view bridge unit.
 */
import './qivViewBridge';
import SourceExplorer from '@classic/mod/sources/explorer/explorer';
import { publish } from '@classic/shell/publish';

export default publish({ SourceExplorer });
