/*
 * Collects contacts as text, has the server check them and hands the answer to a second dialog. An
 * uploaded file is written into the text field as lines and the dialog is confirmed at once, so
 * files and typed text both go through `onSubmit`. The session object is shared with the dialogs
 * that follow: `goBack` opens a new form that starts from its text.
 */
import { csvLine } from '@/lib/helpers/csv';
import { getConfig } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import { tellSignedOut } from '@/lib/quietly';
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

/** What outlasts the dialog, since its check leads back to it. */
export interface ImportSession {
  /**
   * Set when the server has answered a check, and used to fill the field when the dialog opens
   * again.
   */
  text: string;
  /** What the last file has brought, which another one replaces. What the user has typed beside it stays. */
  fileLines: string;
}

interface ImportContactModalOptions {
  success(contacts: ImportedContact[]): void;
  session: ImportSession;
  /** Who doesn't take what the check shows can correct his lines. */
  goBack(): void;
}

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
    return { text: this.options.session.text };
  }

  onAttach() {
    // Restored text was not typed into this form, so it is reported as input here.
    if (this.options.session.text) noteInput(this.el);
  }

  onRender() {
    this.listenTo(this.getEditor('csvfile')!, 'upload:success', ({ contacts }: ContactsCheck) => {
      const { session } = this.options;
      const typed = this.text().replace(session.fileLines, '').trim();
      // Each line ends with a break, so the typed text put behind them starts on a line of its
      // own.
      session.fileLines = contacts.map(({ name, mail }) => `${csvLine([name, mail])}\n`).join('');
      this.setValue({ text: session.fileLines + typed });
      this.parentDialog?.confirm();
    });
  }

  async onSubmit(): Promise<boolean | undefined> {
    this.setApiErrors();
    const text = this.text();
    const lines = readContactLines(text);
    const count = lines.length;
    const limit = getConfig('global.emailLimit');
    // Exactly `limit` contacts still pass. The count is of lines after reading, so one written
    // line with three people counts as three.
    if (count > limit) return this.showProblem('csvfile', t('main:form.emailLimit', { limit }));
    if (!count) return this.showProblem('text', t('main:formErrorGeneric.error-required'));
    const data = new FormData();
    data.append('import_mode', 'simulation');
    // The lines were brought into one comma-separated form by `readContactLines`, however they
    // were written, and go to the server as a file.
    data.append('import_file', new File([lines.join('\n')], 'contacts.csv', { type: 'text/csv' }));
    const url = getQivRestUrl('/addressbook-contacts/import');
    try {
      const answer = await ask<ContactsCheck>(url, { method: 'POST', data });
      // Kept before the check opens, since its `goBack` starts from this text; a failed request
      // leaves the session as it was.
      this.options.session.text = text;
      // The dialog may have been closed while the server was working, and then no check should
      // open.
      if (!this.isDestroyed()) this.showCheck(answer);
      return undefined;
    } catch (failure) {
      // Being signed out is told in its own way, so the field gets no error.
      if (tellSignedOut(failure)) return false;
      return this.showProblem('text', reasonOf(failure) || t('korvane:addressBook.import-failed'));
    }
  }

  private text(): string {
    return (this.getValue('text') as string | null) ?? '';
  }

  private showProblem(field: string, message: string): false {
    if (!this.isDestroyed()) this.fields[field]!.setError({ type: 'import', message });
    return false;
  }

  private showCheck(data: ContactsCheck): void {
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
      // Runs however the check is closed. The check calls `success` before it closes its dialog,
      // so `isTaken` is already true when contacts were taken, and the form doesn't open again.
      onClose: () => {
        if (!isTaken) goBack();
      },
    });
    this.parentDialog?.close();
  }
}
