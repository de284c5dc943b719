/*
 * Publishes a default import, so the name SConsoGroup is set here.
 */
import SConsoGroup from '@classic/mod/conso/group-section';
import { publish } from '@classic/shell/publish';

export default publish({ SConsoGroup });
