/*
 * Draws a small label with an optional delete icon. The callback in the options decides whether
 * the icon shows, and `setOnRequestDelete` applies it at each drawing and whenever it changes. A
 * press only calls the callback: the chip doesn't remove itself, that is up to the owner.
 */
import { html } from '@/lib/html';
import UIView from '@/ui/UIView/UIView.view';
import { holdFocus, showDeleteIcon } from './delete-icon';

export interface ChipOptions {
  label?: string;
  dense?: boolean;
  tooltip?: string;
  /** The delete icon shows while there is one. Called as a method of the options. */
  onRequestDelete?: ((event: MouseEvent) => void) | null;
}

/** A small labelled thing that code creates, such as a section or a recipient. */
export default class Chip extends UIView<ChipOptions> {
  tagName() {
    return 'span';
  }

  className() {
    return 'chip';
  }

  events() {
    return { 'click .chip_deleteIcon': 'requestDelete' };
  }

  template() {
    const { label, tooltip } = this.options;
    return html`<span class="chip_label" title="${tooltip}">${label}</span>
      <span class="chip_deleteIcon"></span>`;
  }

  initialize() {
    this.setDense(Boolean(this.options.dense));
  }

  onRender() {
    // Each drawing brings an empty place for the icon, so the callback is applied again to fill
    // it.
    this.setOnRequestDelete(this.options.onRequestDelete ?? null);
  }

  setLabel(label: string): void {
    this.options.label = label;
    if (this.isRendered()) this.el.querySelector('.chip_label')!.textContent = label;
  }

  setDense(dense: boolean): void {
    this.options.dense = dense;
    this.el.classList.toggle('dense', dense);
  }

  setOnRequestDelete(callback: ChipOptions['onRequestDelete']): void {
    this.options.onRequestDelete = callback;
    this.el.classList.toggle('chip--deletable', Boolean(callback));
    if (this.isRendered()) showDeleteIcon(this.el.querySelector('.chip_deleteIcon')!, Boolean(callback));
  }

  requestDelete(event: JQuery.ClickEvent): void {
    event.preventDefault();
    // Must come before the callback, which may destroy the chip: afterwards nobody could tell
    // whether it had the focus. `passFocus` moves the focus only if the chip has left the
    // document.
    const passFocus = holdFocus(this.el);
    this.options.onRequestDelete?.(event.originalEvent as MouseEvent);
    passFocus();
  }
}
