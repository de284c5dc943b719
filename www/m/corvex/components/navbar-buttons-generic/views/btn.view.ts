/*
 * Draws a button with an icon between two optional texts, and turns a DOM click into an event of
 * the view, so that its owner listens to the view and not to the element.
 */
import { Events } from '@/events';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';

export interface BtnOptions {
  cssClasses?: string;
  iconName?: string;
  textLeft?: string;
  textRight?: string;
  /** Names a button without a text. */
  label?: string;
}

/** A button of a top bar. Triggers `BTN_CLICK`. */
export default class BtnBase<O extends BtnOptions = BtnOptions> extends View<O> {
  tagName() {
    return 'button';
  }

  className() {
    return `btn ${this.options.cssClasses ?? 'btn-link'}`;
  }

  attributes() {
    return { type: 'button', 'aria-label': this.options.label };
  }

  events() {
    return { click: () => this.trigger(Events.BTN_CLICK) };
  }

  template() {
    const { textLeft, textRight } = this.options;
    return html`${textLeft}
      <span class="icon icon-${this.getIcon()} icon-lg" aria-hidden="true"></span>
      ${textRight}`;
  }

  /**
   * The template asks for the icon on each render, so a subclass can override this to name one
   * that changes.
   */
  protected getIcon(): string {
    return this.options.iconName ?? 'chevron-left';
  }
}
