/*
 * Sends typed lines to a trial import and announces the outcome, which the page shows as a preview
 * in place of this form. An upload view above the field takes files instead. The typed text is
 * reported on every change, so that whoever opened the form can keep it in the session, from which
 * data() fills the field again.
 */
import { readContactLines } from '@/corvex/components/autocomplete-list/views/email/recipients';
import UploadBatchView from '@/corvex/components/upload/views/upload-batch.view';
import type AddressBookContact from '@/corvex/models/address-book-contact.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { tellSignedOut } from '@/lib/quietly';
import { reasonOf } from '@/lib/server';
import { ventChannel } from '@/message-channels';
import DialogLife from '@/ui/core/dialog-life';
import { noteInput } from '@/ui/core/input-guard';
import type { Schema } from '@/ui/form/form.view';
import { simulateImport } from '@/fenwold/korvane/components/address-book/contact-import';
import { bookText } from '@/corvex/components/address-book/modal-params';
import ModalForm from '@/corvex/components/address-book/modal-form.view';

/**
 * Both the rule's type and its message key, returned as they are when the field is blank.
 */
const NO_LINES = { type: 'lines', message: 'korvane:addressBook.batch-empty' };

/** Takes many contacts, from a file or as lines of text, to be checked. Triggers "form:change" with the text. */
export default class ContactByBatchView extends ModalForm<AddressBookContact> {
  regions() {
    return { upload: '.js-upload' };
  }

  schema(): Schema {
    return {
      lines: {
        type: 'TextArea',
        title: 'korvane:addressBook.enterContacts',
        editorAttrs: { placeholder: bookText('enterContactsPlaceholder'), rows: 6, spellcheck: 'false' },
        // Not marked as required: a file does as well.
        validators: [(lines) => (typeof lines === 'string' && lines.trim() ? null : NO_LINES)],
      },
    };
  }

  data() {
    return { lines: this.options.params.session?.byBatch };
  }

  onRender() {
    // The active group is null while all contacts are listed; the upload view gets undefined then.
    this.showChildView('upload', new UploadBatchView({ group: this.options.params.group ?? undefined }));
  }

  onAttach() {
    // Lines that come back from their check aren't saved yet.
    if (this.options.params.session?.byBatch) noteInput(this.el);
    this.focus();
  }

  onChange() {
    this.trigger('form:change', this.getValue('lines'));
  }

  protected onValidate(): void {
    const life = DialogLife.around(this.el);
    // Reset only on failure, because a successful check opens another modal in this one's place.
    life?.setSending(true);
    const lines = readContactLines(String(this.getValue('lines'))).join('\n');
    // The mark "isTyped" tells the preview that its rows are the session's text itself, so going
    // back replaces that text instead of adding to it.
    this.whileAlive(simulateImport(lines, this.options.params.group?.id)).then(
      (check) => ventChannel.trigger(Events.ADDRESS_BOOK_IMPORT_VALIDATION, { ...check, isTyped: true }),
      (failure) => {
        const message = reasonOf(failure) || bookText('import-failed');
        life?.setSending(false);
        // A lost session is told elsewhere; any other reason appears at the field, with a general
        // text if the server gave none.
        if (!tellSignedOut(failure)) this.setApiErrors([{ propertyPath: 'lines', message }]);
      },
    );
  }

  protected introduction() {
    return html`<p class="address-book-modal__hint">${bookText('batch-format')}</p>
      <div class="js-upload"></div>`;
  }

  protected acceptLabel() {
    return bookText('btn-modal-check');
  }
}
