/*
 * Publishes ConsoModule after the unit that supplies showUserProfile.
 */
import './qivUserProfil';
import { ConsoModule } from '@classic/mod/conso/conso.module';
import { publish } from '@classic/shell/publish';

export default publish({ ConsoModule });
