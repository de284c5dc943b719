/*
 * Leads the user from the choice of a server to the form of a new source. The chosen server goes
 * straight to editSource with the id 0, except that the cloud server passes through its terms
 * first when the dialog's data asks for them. The caller's options travel along unchanged but for
 * the server and the acceptance.
 */
import { showQIVDialog } from '@classic/dialogs/form-dialog';
import { showInformDialog } from '@classic/dialogs/messages';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { editSource } from './edit-source';
import type { EditOptions } from './source-form';

const DIALOG = 'add_source';
const CLOUD = 'saas';

const pageOf = (action: string, fields = {}) =>
  `ajax.php?${stringifyRequest({ mod: 'sources', section: 'navigate', action, ...fields })}`;

/** Asks for the server of a new source, then opens its form. */
export function addSource(cfg: EditOptions = {}): void {
  // A restriction in the caller's context is sent along as server_default, while the choice is
  // still read from the radio buttons.
  const server = cfg.context?.server_restriction;
  showQIVDialog(
    pageOf('addSourceForm', server ? { server_default: server } : {}),
    function () {
      // Both answers are read before the dialog closes. With no button checked, it closes and
      // nothing follows.
      const chosen = this.getBody().querySelector<HTMLInputElement>('[type="radio"]:checked')?.value;
      const asksTerms = Boolean(this.paramsRecive && Reflect.get(this.paramsRecive, 'show_cgu'));
      // First, as the terms take the same id.
      this.handleClose();
      if (chosen === CLOUD && asksTerms) showCGU(cfg);
      else if (chosen !== undefined) editSource(0, { ...cfg, server_id: chosen });
    },
    DIALOG,
    htmlLabel('source_add_new'),
    { modal: true, validateLabel: htmlLabel('next') },
  );
}

/** The terms of the cloud service, which come before its first source. */
export function showCGU(cfg: EditOptions = {}): void {
  showQIVDialog(
    pageOf('show_cgu'),
    function () {
      // Returning before handleClose keeps the terms open until the box is checked.
      if (!this.getBody().querySelector('#cgu_checkbox:checked'))
        return showInformDialog(htmlLabel('cairnel_must_accept_cgu'));
      this.handleClose();
      editSource(0, { ...cfg, server_id: CLOUD, cgu_checked: true });
    },
    DIALOG,
    htmlLabel('cairnel_cgu'),
    { modal: true, validateLabel: htmlLabel('main_accept') },
  );
}
