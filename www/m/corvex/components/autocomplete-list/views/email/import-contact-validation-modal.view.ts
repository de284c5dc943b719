import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import type { DialogContent } from '@/ui/Dialog/Dialog.view';
import type Dialog from '@/ui/Dialog/Dialog.view';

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

/** Shows which contacts are valid, and takes these. */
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
    const { violations = [] } = this.options.data.validations[index] ?? {};
    return violations.map(({ message }) => message).join(' ');
  }
}
