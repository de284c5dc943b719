/*
 * Shows a choice of two as a select that follows the row's `detectionLevel`. Rendering and model
 * changes both end in `showLevel`, while the user's choice leaves only as a `selectedCell:change`
 * message and isn't written to the row here.
 */
import { html } from '@/lib/html';
import type { AnyModel } from '@/lib/mvc';
import { gridListChannel } from '@/message-channels';
import { CellBase } from './grid-cell.view';

/** What changed in a choice: the number of the chosen option, from 1. */
export interface SelectedCellChange {
  changed: { selectedValue: 1 | 2 };
}

/** A choice between the column's two `optionValues`, for the row's detection level. */
export default class SelectionCell<M extends AnyModel = AnyModel> extends CellBase<M, 'selection'> {
  static readonly kind = 'selection';

  className() {
    return 'tableCell-select';
  }

  events() {
    return { 'change select': 'onChoose' };
  }

  modelEvents() {
    return { 'change:detectionLevel': 'showLevel' };
  }

  template() {
    const { label = '', optionValues } = this.column;
    return html`<select class="form-control" aria-label="${label}">
      ${optionValues.map((option, index) => html`<option value="${index + 1}">${option}</option>`)}
    </select>`;
  }

  onRender() {
    this.showLevel();
  }

  /**
   * The level counts from 0 and the options from 1: level 0, or none at all, shows option "1", and
   * level 1 shows "2".
   */
  showLevel() {
    const select = this.el.querySelector('select');
    if (select) select.value = String(Number(this.model.get('detectionLevel') ?? 0) + 1);
  }

  /**
   * The row keeps its old level after this; the select shows the user's choice until the next
   * `change:detectionLevel` or render.
   */
  onChoose({ target }: JQuery.ChangeEvent<HTMLElement, unknown, HTMLSelectElement, HTMLSelectElement>) {
    const selectedValue = Number(target.value) as 1 | 2;
    gridListChannel.trigger('selectedCell:change', { changed: { selectedValue } }, this.model);
  }
}

declare module '@/message-channels' {
  interface GridListNotifications {
    'selectedCell:change'(state: SelectedCellChange, row: AnyModel): void;
  }
}
