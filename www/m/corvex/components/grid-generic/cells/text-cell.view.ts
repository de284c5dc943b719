/*
 * Puts an input in a grid cell and carries its text to the row's attribute and back. `commit` is
 * the way in and `showValue` the way out, which also clears an error mark. Nothing is sent to the
 * channel or saved.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyModel } from '@/lib/mvc';
import type { ColumnBase, TextOptions } from '@/corvex/components/grid-generic/column';

/** A cell of an `editable` column. Enter and leaving it write to the row, Escape takes back what was typed. */
export default class TextCell<M extends AnyModel> extends View<
  { column: ColumnBase<M> & TextOptions<M> },
  M
> {
  initialize() {
    this.listenTo(this.model, `change:${this.options.column.name}`, this.showValue);
  }

  className() {
    return 'editable';
  }

  events() {
    return { 'change input': 'commit', 'keydown input': 'onKey' };
  }

  template() {
    const { label, name, numeric } = this.options.column;
    return html`<input
      class="tableCell-input"
      dir="auto"
      autocomplete="off"
      aria-label="${label ?? name}"
      ${numeric && html`inputmode="decimal"`}
    />`;
  }

  onRender() {
    this.showValue();
  }

  /**
   * Escape with nothing typed passes through untouched, so whatever is around the grid can still
   * react to it.
   */
  onKey(event: JQuery.KeyDownEvent) {
    const isTyped = this.input.value !== this.text;
    if (event.key === 'Enter') this.commit();
    else if (event.key === 'Escape' && isTyped) this.showValue();
    else return;
    // The dialog around the grid stays open.
    event.preventDefault();
    event.stopPropagation();
  }

  commit(): void {
    const { name, numeric } = this.options.column;
    const text = this.input.value.trim();
    // For a numeric column "2,5" becomes 2.5 and an empty text becomes null. "many" gives NaN: the
    // input is marked, keeps its text, and the row stays as it was.
    const figure = text ? Number(text.replace(',', '.')) : null;
    if (numeric && Number.isNaN(figure)) {
      Object.assign(this.input, { ariaInvalid: 'true', title: t('main:formErrorGeneric.error-number') });
      return;
    }
    if (text !== this.text) this.model.set(name, numeric ? figure : text);
    // Needed even when the row doesn't change: "2.50" over 2.5 sets an equal number, which
    // announces nothing, and the input must still go back to "2.5".
    this.showValue();
  }

  showValue(): void {
    if (this.isRendered()) Object.assign(this.input, { value: this.text, ariaInvalid: null, title: '' });
  }

  private get text(): string {
    return String((this.model.get(this.options.column.name) as string | number | null) ?? '');
  }

  private get input(): HTMLInputElement {
    return this.el.querySelector('input')!;
  }
}
