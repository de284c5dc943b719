/*
 * Publishes ShareModule and makes the result the default export.
 */
import { ShareModule } from '@classic/mod/share/share.module';
import { publish } from '@classic/shell/publish';

export default publish({ ShareModule });
