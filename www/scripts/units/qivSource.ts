/*
 * Publishes Source, a default import, after the dialog unit.
 */
import './qivDialog';
import Source from '@classic/mod/sources/form/source';
import { publish } from '@classic/shell/publish';

export default publish({ Source });
