import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import type { DialogContent } from '@/ui/Dialog/Dialog.view';
import type Dialog from '@/ui/Dialog/Dialog.view';
import { isEmail } from '@/ui/form/validators';

export interface ImportedContact {
  name: string;
  mail: string;
}

/** What the server says about the contacts of a file. */
export interface ContactsCheck {
  contacts: ImportedContact[];
  /** What is wrong with some of them, by their places. */
  validations: Record<number, { violations?: { message: string }[] }>;
}

interface ValidationOptions {
  data: ContactsCheck;
  success(contacts: ImportedContact[]): void;
}

/**
 * Shows to which contacts something can be sent, and takes these. The server tells what keeps a contact out of
 * the address book, such as that it is there already; only a faulty address keeps it from being a recipient.
 */
export default class ImportContactValidationModal extends View<ValidationOptions> implements DialogContent {
  declare parentDialog?: Dialog;

  className() {
    return 'contacts-check';
  }

  template() {
    const { contacts } = this.options.data;
    const valid = this.valid().length;
    const say = (name: string, count: number) =>
      html`<p>${t(`korvane:addressBook.import-from-csv-message${name}`, { count })}</p>`;
    return html`${say('', contacts.length)} ${say('-validated', valid)}
      ${valid < contacts.length && say('-error', contacts.length - valid)}
      <table>
        <tbody>
          ${contacts.map(
            ({ name, mail }, index) =>
              html`<tr class="${this.problem(index) && 'contacts-check__wrong'}">
                <td>${name}</td>
                <td>${mail}</td>
                <td>${this.problem(index)}</td>
              </tr>`,
          )}
        </tbody>
      </table>`;
  }

  onAttach() {
    this.parentDialog?.getConfirmButton()?.setDisabled(!this.valid().length);
  }

  onSubmit() {
    this.options.success(this.valid());
    this.parentDialog?.close();
  }

  private valid(): ImportedContact[] {
    return this.options.data.contacts.filter((_contact, index) => !this.problem(index));
  }

  private problem(index: number): string {
    const { contacts, validations } = this.options.data;
    if (isEmail(contacts[index]!.mail)) return '';
    const { violations = [] } = validations[index] ?? {};
    return violations.map(({ message }) => message).join(' ') || t('main:formErrorGeneric.error-email');
  }
}
