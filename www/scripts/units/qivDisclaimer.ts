/*
 * Publishes qivDisclaimer after the dialog unit has been evaluated.
 */
import './qivDialog';
import { publish } from '@classic/shell/publish';
import { qivDisclaimer } from '@classic/widget/disclaimer';

export default publish({ qivDisclaimer });
