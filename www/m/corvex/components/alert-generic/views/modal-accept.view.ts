/*
 * Draws one accept button whose click runs confirm, which announces the confirmation on the vent
 * channel. The label and confirm can be overridden, so a subclass changes the text or adds a step
 * without building the button again.
 */
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import FlatButton from '@/ui/Button/FlatButton.view';

/** The one button of a modal that only tells something. */
export default class ModalAcceptView<O extends object = object> extends View<O> {
  label(): string {
    return 'main:modalGeneric.accept';
  }

  /**
   * A subclass with other markup has to keep a region called "button", because onRender fills it
   * by that name.
   */
  regions() {
    return { button: 'div' };
  }

  template() {
    return html`<div></div>`;
  }

  onRender() {
    const button = new FlatButton({
      label: t(this.label()),
      styleType: 'primary',
      onClick: () => this.confirm(),
    });
    this.showChildView('button', button);
  }

  protected confirm(): void {
    ventChannel.trigger(Events.BUTTON_CONFIRM_MODAL);
  }
}
