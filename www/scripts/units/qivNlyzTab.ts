/*
 * Publishes NlyzTab after the analysis unit and its graphics.
 */
import './qivNlyz';
import { NlyzTab } from '@classic/mod/nlyz/tab-bar';
import { publish } from '@classic/shell/publish';

export default publish({ NlyzTab });
