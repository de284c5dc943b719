import { html } from '@/lib/html';
import { View } from '@/lib/mvc';

/** Stands where the cards would be, when there are none. */
export default class EmptyCardsView extends View<{ message: string }> {
  className() {
    return 'explorer-empty';
  }

  /** The last card may have taken the focus along: the next Tab leads on from the page's content. */
  onAttach() {
    if (document.activeElement === document.body)
      this.el.closest<HTMLElement>('main')?.focus({ preventScroll: true });
  }

  template() {
    return html`${this.options.message}`;
  }
}
