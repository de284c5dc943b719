/*
 * Builds a dialog from plain options, opens it and hands the answer to the caller's callbacks. The
 * template gives each button an action name, and that name comes back in the detail of the closing
 * event, where it selects the callback.
 */
import { cleanHtml, html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import DialogManager from '@/ui/mdc-dialog/mdc-dialog.manager';
import MDCDialog, { type DialogClosing } from '@/ui/mdc-dialog/mdc-dialog.view';

interface ConfirmOptions {
  title?: string;
  message?: string;
  /** Markup, such as a report from the server; what could run is taken out of a text. */
  messageHtml?: string | Html;
  cancel?: boolean;
  ok?: boolean;
  /** Only a button closes it. */
  persistent?: boolean;
  onOk?(): void;
  onCancel?(): void;
  /** Called after either of them. */
  onDismiss?(): void;
}

class ConfirmDialog extends MDCDialog<ConfirmOptions> {
  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    // Without any options for buttons there is just the ok button. An empty message or messageHtml
    // adds no content block, and if both are given, the plain message stands first.
    const { title, message, messageHtml = '', cancel = false, ok = true } = this.options;
    // Only a string passes through cleanHtml; an Html value is inserted as the caller built it.
    const markup = typeof messageHtml === 'string' ? cleanHtml(messageHtml) : messageHtml;
    return html`<h2 class="mdc-dialog__title">${title}</h2>
      ${message && html`<div class="mdc-dialog__content">${message}</div>`}
      ${markup.text && html`<div class="mdc-dialog__content">${markup}</div>`}
      <div class="mdc-dialog__actions">
        ${
          cancel &&
          html`<button mdc-button class="mdc-dialog__button" data-mdc-dialog-action="cancel">
            ${t('main:dialog.cancel')}
          </button>`
        }
        ${
          ok &&
          html`<button
            mdc-button
            class="mdc-dialog__button mdc-dialog__button--default"
            data-mdc-dialog-action="ok"
          >
            ${t('main:dialog.confirm')}
          </button>`
        }
      </div>`;
  }
}

/** Tells the user something, or asks him, and reports the answer. */
export default function dialog(options: ConfirmOptions): void {
  const view = new ConfirmDialog(options);
  DialogManager().addDialog(view);
  // Listens before the dialog opens, so that no closing is missed.
  view.on(view.strings.CLOSED_EVENT, ({ detail }: DialogClosing) => {
    // Whatever is not "ok" counts as a refusal, not just the cancel button.
    if (detail.action === 'ok') options.onOk?.();
    else options.onCancel?.();
    options.onDismiss?.();
  });
  view.open();
}
