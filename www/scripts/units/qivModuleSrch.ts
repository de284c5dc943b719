/*
 * Publishes SrchModule and makes the result the default export.
 */
import { SrchModule } from '@classic/mod/srch/srch.module';
import { publish } from '@classic/shell/publish';

export default publish({ SrchModule });
