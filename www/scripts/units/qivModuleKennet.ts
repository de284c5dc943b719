/*
 * Publishes KenNetModule; the key's capitals differ from the unit's name.
 */
import { KenNetModule } from '@classic/mod/kennet/kennet.module';
import { publish } from '@classic/shell/publish';

export default publish({ KenNetModule });
