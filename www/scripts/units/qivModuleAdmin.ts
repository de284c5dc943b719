/*
 * Publishes AdminModule and makes the result the default export.
 */
import { AdminModule } from '@classic/mod/admin/admin.module';
import { publish } from '@classic/shell/publish';

export default publish({ AdminModule });
