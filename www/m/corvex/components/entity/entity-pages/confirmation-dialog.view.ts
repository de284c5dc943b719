/*
 * Builds a dialog with a title, a message and two buttons, and runs a callback if the user
 * accepts. `ask` creates the dialog, hands it to the manager and listens for its closing before it
 * opens it. The action named on each button in the template comes back in the closing event, where
 * it decides.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import DialogManager from '@/ui/mdc-dialog/mdc-dialog.manager';
import MDCDialog, { type DialogClosing, type MDCDialogOptions } from '@/ui/mdc-dialog/mdc-dialog.view';

interface ConfirmationOptions extends MDCDialogOptions {
  title: string;
  message: string;
  acceptLabel: string;
}

/** Asks before something is taken away. */
export default class ConfirmationDialog extends MDCDialog<ConfirmationOptions> {
  static ask(options: ConfirmationOptions, onAccept: () => void): void {
    const dialog = new ConfirmationDialog(options);
    DialogManager().addDialog(dialog);
    // Waits until the dialog has closed; any action other than 'accept' ends here, without a call
    // to `onAccept`.
    dialog.on(dialog.strings.CLOSED_EVENT, ({ detail }: DialogClosing) => {
      if (detail.action === 'accept') onAccept();
    });
    dialog.open();
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    const { title, message, acceptLabel } = this.options;
    return html`<h2 class="mdc-dialog__title">${title}</h2>
      <div class="mdc-dialog__content">${message}</div>
      <div class="mdc-dialog__actions">
        <button mdc-button class="mdc-dialog__button" data-mdc-dialog-action="cancel">
          ${t('main:dialog.cancel')}
        </button>
        <button
          mdc-button
          class="mdc-dialog__button mdc-dialog__button--default"
          data-mdc-dialog-action="accept"
        >
          ${acceptLabel}
        </button>
      </div>`;
  }
}
