/*
 * Publishes NlyzModule and makes the result the default export.
 */
import { NlyzModule } from '@classic/mod/nlyz/nlyz.module';
import { publish } from '@classic/shell/publish';

export default publish({ NlyzModule });
