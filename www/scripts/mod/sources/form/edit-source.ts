import { createQIVDialogTabbed } from '@classic/dialogs/tabbed-dialog';
import { stringifyRequest } from '@classic/shell/io/query';
import type { Id } from '@/lib/mvc';

export interface EditOptions {
  /** The server of the source. The server's pages write it one way, the monitoring and the front-end the other. */
  server_id?: Id;
  serverId?: Id;
  /** The terms of the cloud service were accepted. */
  cgu_checked?: boolean;
  /** Runs after the save, in the place of showing the module again. */
  callback?(...args: never[]): unknown;
  context?: { server_restriction?: Id };
  args?: unknown[];
}

export const FORM_DIALOG = 'dialogFormularBM';

/** Opens the server's form of a source; that of a new one for the id 0. */
export function editSource(sourceId: Id, given: EditOptions = {}): void {
  const cfg = { ...given, server_id: given.server_id ?? given.serverId };
  const query = stringifyRequest({
    mod: 'sources',
    section: 'navigate',
    action: 'edit',
    id: sourceId,
    ...(cfg.server_id !== undefined && { server_id: cfg.server_id }),
    ...(cfg.cgu_checked && { cgu_checked: 1 }),
  });
  const dialog = createQIVDialogTabbed(`ajax.php?${query}`, null, FORM_DIALOG, { modal: true });
  dialog.set('idBookMark', sourceId);
  dialog.initAndShow();
}
