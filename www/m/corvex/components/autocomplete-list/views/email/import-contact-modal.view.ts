import { csvLine } from '@/lib/helpers/csv';
import { getConfig } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import { ask, reasonOf } from '@/lib/server';
import { getQivRestUrl } from '@/lib/helpers-urls';
import { noteInput } from '@/ui/core/input-guard';
import Dialog, { type DialogContent } from '@/ui/Dialog/Dialog.view';
import '@/ui/form/editors/file-uploader.editor';
import Form, { type Schema } from '@/ui/form/form.view';
import ImportContactValidationModal, {
  type ContactsCheck,
  type ImportedContact,
} from './import-contact-validation-modal.view';
import { readContactLines } from './recipients';

interface ImportContactModalOptions {
  success(contacts: ImportedContact[]): void;
  text?: string;
  /** Who doesn't take what the check shows can correct his lines. */
  goBack?(text: string): void;
}

/** What the last file has brought, which another one replaces. What the user has typed beside it stays. */
let fileLines = '';

/** Takes contacts from a file or as lines of text, and lets the server check them. */
export default class ImportContactModal extends Form<ImportContactModalOptions> implements DialogContent {
  declare parentDialog?: Dialog;

  schema(): Schema {
    return {
      csvfile: { type: 'FileUploader', batch: true, title: 'korvane:addressBook.importCSVFile' },
      text: {
        type: 'TextArea',
        title: 'korvane:addressBook.enterContacts',
        editorAttrs: { placeholder: t('korvane:addressBook.enterContactsPlaceholder'), rows: 6 },
      },
    };
  }

  data() {
    return { text: this.options.text };
  }

  onAttach() {
    if (this.options.text) noteInput(this.el);
  }

  onRender() {
    this.listenTo(this.getEditor('csvfile')!, 'upload:success', ({ contacts }: ContactsCheck) => {
      const typed = ((this.getValue('text') as string | null) ?? '').replace(fileLines, '').trim();
      fileLines = contacts.map(({ name, mail }) => `${csvLine([name, mail])}\n`).join('');
      this.setValue({ text: fileLines + typed });
      this.parentDialog?.confirm();
    });
  }

  async onSubmit(): Promise<boolean | undefined> {
    this.setApiErrors();
    const text = (this.getValue('text') as string | null) ?? '';
    const lines = readContactLines(text).filter((line) => line.trim());
    const count = lines.length;
    const limit = getConfig('global.emailLimit');
    if (count > limit) return this.showProblem('csvfile', t('main:form.emailLimit', { limit }));
    if (!count) return this.showProblem('text', t('main:formErrorGeneric.error-required'));
    const data = new FormData();
    data.append('import_mode', 'simulation');
    data.append('import_file', new File([lines.join('\n')], 'contacts.csv', { type: 'text/csv' }));
    const url = getQivRestUrl('/addressbook-contacts/import');
    try {
      const answer = await ask<ContactsCheck>(url, { method: 'POST', data });
      if (!this.isDestroyed()) this.showCheck(answer, text);
      return undefined;
    } catch (failure) {
      return this.showProblem('text', reasonOf(failure) || t('korvane:addressBook.import-failed'));
    }
  }

  private showProblem(field: string, message: string): false {
    if (!this.isDestroyed()) this.fields[field]!.setError({ type: 'import', message });
    return false;
  }

  private showCheck(data: ContactsCheck, text: string): void {
    const { success, goBack } = this.options;
    let isTaken = false;
    const take = (contacts: ImportedContact[]) => {
      isTaken = true;
      success(contacts);
    };
    new Dialog({
      title: t('korvane:autocomplete.validationTitle'),
      confirmLabel: t('main:form.add'),
      childView: new ImportContactValidationModal({ data, success: take }),
      maxWidth: 720,
      onClose: () => {
        if (!isTaken) goBack?.(text);
      },
    });
    this.parentDialog?.close();
  }
}
