/*
 * Draws the head's check box from the selection of the whole collection, and selects or clears all
 * rows when it is changed. The base's `checkAction` alters the selection and tells the grid; the
 * collection's events then bring the box up to date through `showState`.
 */
import { t } from '@/lib/i18n';
import type { AnyModel } from '@/lib/mvc';
import { gridListChannel } from '@/message-channels';
import CheckBoxCell, { type CheckColumn, type SelectionCount } from './check-box-cell.view';

/** The check box of the head, which selects all rows or none. */
export default class HeaderCheckCell<M extends AnyModel = AnyModel> extends CheckBoxCell<M> {
  collectionEvents() {
    const { selectLabel } = this.constructor as typeof CheckBoxCell;
    const changes = ['all', 'some', 'none'].map((state) => `select:${state}:${selectLabel}`);
    // Rows that come or go can change whether all are selected, so `update` and `reset` count too.
    return { [[...changes, 'update', 'reset'].join(' ')]: 'showState' };
  }

  boxLabel() {
    return t('main:grid.select-all');
  }

  onCheck() {
    this.checkAction(this.box.checked, this.collection);
    const name: CheckColumn = this.column.name;
    gridListChannel.trigger(`${name}:select`, this.count());
  }

  showState() {
    if (!this.isRendered()) return;
    const { collection, selection } = this;
    // `every` is true for an empty collection, hence the check of the length. With 2 of 3 rows
    // selected, the box is indeterminate.
    const isAll = collection.length > 0 && collection.every((row) => selection.has(row));
    this.box.checked = isAll;
    this.box.indeterminate = !isAll && selection.length > 0;
  }
}

declare module '@/message-channels' {
  interface GridListNotifications {
    [change: `${CheckColumn}:toggle-header`]: (count: SelectionCount) => void;
    [change: `${CheckColumn}:toggle-select-mode`]: (count: SelectionCount) => void;
    [change: `${CheckColumn}:select`]: (count: SelectionCount) => void;
    [change: `${CheckColumn}:change`]: () => void;
  }
}
