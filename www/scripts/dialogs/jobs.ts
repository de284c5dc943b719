import { htmlLabel } from '@classic/shell/labels';
import { showQIVDialog } from './form-dialog';

/** The window of the user's background jobs, beside which he can go on working. */
export function qWindow(): void {
  showQIVDialog('ajax.php?mod=main&action=jobs', null, 'qJobs', htmlLabel('qjob_handler_window'), {
    editable: false,
    resizable: true,
    storeWindowPosition: true,
  });
}
