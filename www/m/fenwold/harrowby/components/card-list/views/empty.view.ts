import { html } from '@/lib/html';
import { View } from '@/lib/mvc';

/** Stands where the cards would be, when there are none. */
export default class EmptyCardsView extends View<{ message: string }> {
  className() {
    return 'explorer-empty';
  }

  template() {
    return html`${this.options.message}`;
  }
}
