/*
 * Publishes BouquetsModule and makes the result the default export.
 */
import { BouquetsModule } from '@classic/mod/bouquets/bouquets.module';
import { publish } from '@classic/shell/publish';

export default publish({ BouquetsModule });
