/*
 * Publishes CollModule and makes the result the default export.
 */
import { CollModule } from '@classic/mod/coll/coll.module';
import { publish } from '@classic/shell/publish';

export default publish({ CollModule });
