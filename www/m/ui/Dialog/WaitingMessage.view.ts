/*
 * Draws its `msg` option in an element whose status role lets screen readers announce it unasked.
 */
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';

/** Says what is being waited for. */
export default class WaitingMessageView extends View<{ msg: string }> {
  className() {
    return 'waiting-message';
  }

  attributes() {
    return { role: 'status' };
  }

  template() {
    return html`${this.options.msg}`;
  }
}
