import { t } from '@/lib/i18n';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import Dialog from '@/ui/Dialog/Dialog.view';
import ImportContactModal from './import-contact-modal.view';
import type { ImportedContact } from './import-contact-validation-modal.view';

interface ImportContactOptions {
  success(contacts: ImportedContact[]): void;
}

/** `text` holds lines that come back from their check. */
function openImport({ success }: ImportContactOptions, text?: string): void {
  const goBack = (lines: string) => openImport({ success }, lines);
  new Dialog({
    title: t('korvane:autocomplete.importTitle'),
    confirmLabel: t('korvane:addressBook.btn-modal-check'),
    childView: new ImportContactModal({ success, text, goBack }),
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
    openImport(this.options);
  }
}
