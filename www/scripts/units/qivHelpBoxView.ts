/*
 * Publishes HelpBoxView as a unit separate from Helpview.
 */
import { HelpBoxView } from '@classic/page/help/help-box';
import { publish } from '@classic/shell/publish';

export default publish({ HelpBoxView });
