/*
 * Publishes a default import, so the name STasklog is set here.
 */
import STasklog from '@classic/mod/admin/task-log';
import { publish } from '@classic/shell/publish';

export default publish({ STasklog });
