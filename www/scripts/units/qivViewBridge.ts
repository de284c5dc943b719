/*
 * Publishes ViewBridge and IFRAME_DOCLIST, then calls hostFrontEnd once on load.
 */
import { hostFrontEnd, ViewBridge } from '@classic/bridges/view-bridge';
import { publish } from '@classic/shell/publish';

export default publish({ ViewBridge, IFRAME_DOCLIST: 'doc-list' });

hostFrontEnd();
