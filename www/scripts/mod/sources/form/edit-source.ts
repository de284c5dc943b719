import { createQIVDialogTabbed } from '@classic/dialogs/tabbed-dialog';
import { Qiv } from '@classic/page/controller';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import type { Id } from '@/lib/mvc';
import { validateSaveBM } from './form-object';
import { makeRulesSortable } from './rows';
import { FORM_DIALOG, showChange, type EditOptions } from './source-form';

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
  const save = () => validateSaveBM(dialog, cfg);
  const dialog = createQIVDialogTabbed(`ajax.php?${query}`, save, FORM_DIALOG, {
    modal: true,
    validateLabel: htmlLabel('main_save'),
  });
  dialog.set('idBookMark', sourceId);
  // For the server's own buttons in the form, which change the source without a save.
  dialog.set('showChange', () => showChange(cfg));
  dialog.onRendering = makeRulesSortable;
  dialog.owner.onEnd(() => delete Qiv.bmFormSource);
  dialog.initAndShow();
}
