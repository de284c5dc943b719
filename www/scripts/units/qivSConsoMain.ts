/*
 * Publishes a default import, so the name SConsoMain is set here.
 */
import SConsoMain from '@classic/mod/conso/main-section';
import { publish } from '@classic/shell/publish';

export default publish({ SConsoMain });
