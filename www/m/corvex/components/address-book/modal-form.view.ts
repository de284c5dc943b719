/*
 * Gives the address book's modals a common form with an optional introduction, an error line,
 * fields and two buttons. Cancelling and confirming both end in an event on the vent channel, and
 * subclasses override single steps.
 */
import { Events } from '@/events';
import { html, type Html } from '@/lib/html';
import { ventChannel } from '@/message-channels';
import Form from '@/ui/form/form.view';
import { bookText, type ModalParams } from './modal-params';

export const modalButtons = (acceptLabel: string): Html =>
  html`<div class="address-book-modal__buttons" data-dialog-actions>
    <button type="button" class="btn btn-flat btn-primary js-cancel">${bookText('btn-modal-cancel')}</button>
    <button type="submit" class="btn btn-raised btn-primary js-accept">${acceptLabel}</button>
  </div>`;

/** A form in one of the address book's modals. It saves nothing: its opener acts on what is confirmed. */
export default class ModalForm<M> extends Form<{ params: ModalParams<M> }> {
  className() {
    return 'dialog-modal-content';
  }

  events() {
    return { 'click .js-cancel': 'onCancel' };
  }

  template() {
    return html`${this.introduction()}
      <p class="help-block" global-data-error role="alert"></p>
      <div data-fieldsets></div>
      ${modalButtons(this.acceptLabel())}`;
  }

  onAttach() {
    // Read-only fields are passed over, so the focus lands on something that can be edited; if
    // there is nothing, it stays put.
    this.el.querySelector<HTMLElement>(':is(input, textarea):not([readonly], [type="file"])')?.focus();
  }

  onCancel() {
    ventChannel.trigger(Events.HIDE_MODAL);
  }

  onSubmit(): void {
    // What validate returns is truthy when there are errors, and then nothing is confirmed.
    if (!this.validate()) this.onValidate();
  }

  protected onValidate(): void {
    ventChannel.trigger(Events.BUTTON_CONFIRM_MODAL, this.getValue());
  }

  protected introduction(): Html | undefined {
    return undefined;
  }

  protected acceptLabel(): string {
    // The action is part of the text's key: "add" looks up "btn-modal-add".
    return bookText(`btn-modal-${this.options.params.action}`);
  }
}
