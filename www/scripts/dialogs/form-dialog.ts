import { htmlLabel } from '@classic/shell/labels';
import { asHtml, type Markup } from '@classic/shell/markup/fragments';
import { Html } from '@/lib/html';
import type { DialogButton } from './dialog-frame';
import { dialogManager } from './dialog-manager';
import { DialogPanel, type DialogOptions, type Validation } from './dialog-panel';

/** A dialog with a button that cancels and, while it is editable, one that validates. */
export class DialogForm<Payload = object> extends DialogPanel<Payload> {
  protected createFooter(): void {
    const { closeLabel, validateLabel, mandatory } = this.options;
    const isEditable = this.get('editable');
    const cancel: DialogButton = {
      name: 'Cancel',
      label: asHtml(closeLabel ?? (isEditable ? htmlLabel('main_cancel') : htmlLabel('main_close'))),
      press: () => this.frame.life?.abandon(() => this.handleClose()),
    };
    const validate: DialogButton = {
      name: 'Validate',
      label: asHtml(validateLabel ?? htmlLabel('main_validate')),
      press: () => this.handleSubmit(),
    };
    if (mandatory) this.frame.setButtons([validate]);
    else this.frame.setButtons(isEditable ? [cancel, validate] : [cancel]);
  }
}

export type FormValidation = Validation<DialogForm> | false | null;

let unnamed = 0;

/** The id of a dialog whose caller gives none. */
export const newDialogId = () => `qivDialog${++unnamed}`;

/** A form dialog that isn't shown yet. Some of the server's scripts give a title before the options. */
export function createQIVDialog<Payload = object>(
  path: string | false | null,
  onValidate?: Validation<DialogForm<Payload>> | false | null,
  id?: string | null,
  ...rest: (Markup | DialogOptions | false | null | undefined)[]
): DialogForm<Payload> {
  const title = rest.find(isMarkup);
  const options = rest.find((item): item is DialogOptions => Boolean(item) && !isMarkup(item));
  if (path) dialogManager.dropLoading(id, path);
  const dialog = new DialogForm<Payload>(id || newDialogId(), onValidate, options);
  dialog.path = path || '';
  if (title) dialog.set('label', title);
  return dialog;
}

/** Shows a page of the server as a form. While a dialog of that id is open, nothing happens. */
export function showQIVDialog(
  path: string,
  onValidate?: FormValidation,
  id?: string | null,
  title?: Markup | false | null,
  options?: DialogOptions,
): void {
  createQIVDialog(path, onValidate, id, title, options).initAndShow();
}

const isMarkup = (value: unknown): value is Markup => typeof value === 'string' || value instanceof Html;
