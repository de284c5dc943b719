/*
 * Publishes Helpview as a unit separate from HelpBoxView.
 */
import { Helpview } from '@classic/page/help/help-view';
import { publish } from '@classic/shell/publish';

export default publish({ Helpview });
