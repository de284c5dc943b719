/*
 * Draws the import button and opens the import dialog on a click. Contacts that pass the check
 * reach the `success` of the view's options. `openImport` can call itself again through `goBack`,
 * which brings the user back from the check to a form with his text.
 */
import { t } from '@/lib/i18n';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import Dialog from '@/ui/Dialog/Dialog.view';
import ImportContactModal, { type ImportSession } from './import-contact-modal.view';
import type { ImportedContact } from './import-contact-validation-modal.view';

interface ImportContactOptions {
  success(contacts: ImportedContact[]): void;
}

function openImport(
  { success }: ImportContactOptions,
  session: ImportSession = { text: '', fileLines: '' },
): void {
  // Hands on the same session object, so text and file lines survive any number of rounds.
  const goBack = () => openImport({ success }, session);
  new Dialog({
    title: t('korvane:autocomplete.importTitle'),
    confirmLabel: t('korvane:addressBook.btn-modal-check'),
    childView: new ImportContactModal({ success, session, goBack }),
    waitOnConfirm: true,
    maxWidth: 560,
  });
}

/** A button that brings many contacts at once. */
export default class ImportContact extends View<ImportContactOptions> {
  events() {
    return { 'click button': 'onClickImport' };
  }

  template() {
    return html`<button type="button" class="btn btn-primary">
      <i class="icon icon-upload" aria-hidden="true"></i> ${t('korvane:autocomplete.importTitle')}
    </button>`;
  }

  onClickImport() {
    // No session is passed, so each click starts with an empty one.
    openImport(this.options);
  }
}
