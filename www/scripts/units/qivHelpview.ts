import { Helpview } from '@classic/shell/help/help-view';
import { publish } from '@classic/shell/publish';

export default publish({ Helpview });
