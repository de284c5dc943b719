import { HelpBoxView } from '@classic/shell/help/help-box';
import { publish } from '@classic/shell/publish';

export default publish({ HelpBoxView });
