/*
 * Shows a button that opens a dialog, and takes over what is chosen there. The value travels
 * through the model: the view in the dialog gets the model and the key, writes to that field, and
 * the model's change event brings the new value back here. From there it is announced like any
 * change made by the user.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Lazy } from '@/lib/lazy';
import type { ViewClass } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { loadView } from '@/lib/view-source';
import Dialog from '@/ui/Dialog/Dialog.view';
import Editor from '@/ui/form/editor';
import { registerEditor } from '@/ui/form/registry';

interface ModalSchema {
  buttonText: string;
  titleModal?: string;
  /** The view in the dialog, or its loader. It writes what the user chooses to the field of its `model`. */
  viewModal: ViewClass | Lazy<ViewClass>;
}

/** A value that is chosen in a dialog. */
export default class ButtonModal extends Editor<unknown, ModalSchema> {
  initialize() {
    super.initialize();
    const { key } = this.options;
    // Calls `change` rather than `setValue`, so that the form hears of the choice too. Without a
    // model there is nothing to listen to.
    if (this.model) this.listenTo(this.model, `change:${key}`, () => this.change(this.model.get(key!)));
  }

  events() {
    return { 'click button': 'openDialog' };
  }

  template() {
    return html`<button class="btn btn-raised" type="button">${t(this.schema.buttonText ?? '')}</button>`;
  }

  async openDialog(): Promise<void> {
    const { titleModal, viewModal } = this.schema as ModalSchema;
    const { key, schema } = this.options;
    // The same model and key that `initialize` listens to; with another model the choice would
    // never arrive here.
    const childViewOptions = { model: this.model, key, schema };
    await openLate(
      loadView(viewModal),
      (childView) =>
        new Dialog({
          title: titleModal && t(titleModal),
          childView,
          childViewOptions,
          confirmLabel: t('main:dialog.choose'),
        }),
    );
  }
}

registerEditor('ButtonModal', ButtonModal);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    ButtonModal: ModalSchema;
  }
}
