import { htmlLabel } from '@classic/shell/labels';
import { asHtml, type Markup } from '@classic/shell/markup/fragments';
import { html } from '@/lib/html';
import { noteQuestion } from '@/lib/navigation/leaving';
import { DialogPanel, type DialogOptions, type Validation } from './dialog-panel';
import { DialogForm, newDialogId, type FormValidation } from './form-dialog';
import { returnToField } from './refused-field';

type Title = Markup | false | null;

const withMessage = (text: Markup, options?: DialogOptions): DialogOptions => ({
  modal: true,
  ...options,
  content: { html: html`<div class="labelDialogInform">${asHtml(text)}</div>` },
});

/** A message with one button. */
export class InformationDialog extends DialogPanel {
  protected createFooter(): void {
    const label = asHtml(this.options.validateLabel ?? htmlLabel('main_close'));
    this.frame.announce();
    this.frame.setButtons(
      this.get('editable') ? [{ name: 'Validate', label, press: () => this.handleSubmit() }] : [],
    );
  }
}

class ConfirmationDialog extends DialogForm {
  protected createFooter(): void {
    this.frame.announce();
    super.createFooter();
  }
}

function titled<Dialog extends DialogPanel>(dialog: Dialog, title?: Title): Dialog {
  if (title) dialog.set('label', title);
  return dialog;
}

/** Its one button runs `onValidate` and closes it, unless that answers false. */
export function createInformDialog(
  text: Markup,
  onValidate?: Validation<InformationDialog> | false | null,
  title?: Title,
  options?: DialogOptions,
): InformationDialog {
  function acknowledge(this: InformationDialog) {
    return !onValidate || onValidate.call(this) !== false;
  }
  return titled(new InformationDialog(newDialogId(), acknowledge, withMessage(text, options)), title);
}

/** `onClose` runs however the user leaves it. */
export function showInformDialog(text: Markup, onClose?: Validation | false | null, title?: Title): void {
  function handleClose(this: DialogPanel) {
    if (onClose) onClose.call(this);
  }
  createInformDialog(text, false, title, { handleClose }).initAndShow();
}

/** Says what is wrong with a field, and leads back to it. */
export function showFieldProblem(text: Markup, field?: HTMLElement | null): void {
  showInformDialog(text, () => field && returnToField(field));
}

export function createConfirmDialog(
  text: Markup,
  onValidate: FormValidation,
  title?: Title,
  options?: DialogOptions,
) {
  return titled<DialogForm>(
    new ConfirmationDialog(newDialogId(), onValidate, withMessage(text, options)),
    title,
  );
}

/** Asks before something is done: `onValidate` does it, and answers true once it is. */
export function showConfirmDialog(
  text: Markup,
  onValidate: FormValidation,
  title?: Title,
  options?: DialogOptions,
) {
  noteQuestion();
  createConfirmDialog(text, onValidate, title, options).initAndShow();
}

/** Shows some markup without any button; false while another one of its id is open. */
export function showCustomDialog(
  text: Markup,
  title?: Title,
  options?: DialogOptions & { id?: string },
): boolean {
  const content = { html: text };
  const dialog = new InformationDialog(options?.id ?? 'customDialog', null, {
    ...options,
    content,
    editable: false,
  });
  titled(dialog, title || '!').initAndShow();
  return !dialog.alreadyFound;
}
