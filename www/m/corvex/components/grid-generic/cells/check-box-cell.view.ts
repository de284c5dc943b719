import { html } from '@/lib/html';
import type { AnyModel, Collection, Selection } from '@/lib/mvc';
import { gridListChannel } from '@/message-channels';
import { CellBase } from './grid-cell.view';

/** How many rows there are, and how many of them are selected. */
export interface SelectionCount {
  collectionLength: number;
  selectedLength: number;
}

export type CheckColumn = `${string}-check`;

/** What the check boxes of the grid share: they select rows of the collection under `selectLabel`. */
export default abstract class CheckBoxCell<M extends AnyModel = AnyModel> extends CellBase<M, 'check'> {
  static readonly kind = 'check';
  static selectLabel = 'selected';

  className() {
    return 'tableCell-checkbox';
  }

  events() {
    return { 'change input': 'onCheck' };
  }

  get selectLabel(): string {
    return (this.constructor as typeof CheckBoxCell).selectLabel;
  }

  get selection(): Selection<M> {
    return this.collection.selection(this.selectLabel);
  }

  /** What the box selects, in words. */
  abstract boxLabel(): string;

  /** Draws the state of the selection. */
  abstract showState(): void;

  abstract onCheck(): void;

  template() {
    return html`<span class="mdc-checkbox">
      <input type="checkbox" class="mdc-checkbox__native-control" aria-label="${this.boxLabel()}" />
    </span>`;
  }

  onRender() {
    this.showState();
  }

  get box(): HTMLInputElement {
    return this.el.querySelector('input')!;
  }

  /** Selects or deselects a row, or all of them, and tells it. */
  checkAction(state: boolean, source: M | Collection<M>): void {
    const { collection, selection } = this;
    const name: CheckColumn = this.column.name;
    const isAll = source === collection;
    if (state) selection.select(source as M);
    else selection.deselect(source as M);
    const count = this.count();
    if (!isAll) gridListChannel.trigger(`${name}:toggle-header`, count);
    gridListChannel.trigger(`${name}:toggle-select-mode`, count);
    gridListChannel.trigger(`${name}:change`);
  }

  count(): SelectionCount {
    return { collectionLength: this.collection.length, selectedLength: this.selection.length };
  }
}
