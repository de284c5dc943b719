/*
 * Shows a cancel and a confirm button that only trigger events on `ventChannel`. The `ModalView`
 * around them listens there, passes the answer on and removes itself.
 */
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import FlatButton from '@/ui/Button/FlatButton.view';

interface ModalButtonOptions {
  buttonPositiveLabel?: string;
  buttonNegativeLabel?: string;
}

/** The two answers to a question in the generic modal. */
export default class ModalButtonConfirm extends View<ModalButtonOptions> {
  className() {
    return 'generic-modal__buttons';
  }

  regions() {
    return { cancel: '.js-cancel', confirm: '.js-confirm' };
  }

  template() {
    return html`<div class="js-cancel"></div>
      <div class="js-confirm"></div>`;
  }

  onRender() {
    // Defaults also replace labels passed as undefined, which `ModalView` does when the record
    // names none.
    const {
      buttonPositiveLabel = 'main:modalGeneric.confirm',
      buttonNegativeLabel = 'main:modalGeneric.cancel',
    } = this.options;
    this.addButton('cancel', buttonNegativeLabel, () => ventChannel.trigger(Events.BUTTON_CANCEL_MODAL));
    // Called without values, unlike the confirmation of a form.
    const confirm = () => ventChannel.trigger(Events.BUTTON_CONFIRM_MODAL);
    this.addButton('confirm', buttonPositiveLabel, confirm, 'submit');
  }

  private addButton(region: string, label: string, onClick: () => void, type?: 'submit'): void {
    // A label may be a key or, as in "Delete", the text itself.
    this.showChildView(region, new FlatButton({ label: t(label), styleType: 'primary', type, onClick }));
  }
}
