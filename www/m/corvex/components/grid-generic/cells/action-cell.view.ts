import { createActionsBtnMenu, type MenuHandle } from '@/corvex/helpers/actions/menus';
import type { AnyModel } from '@/lib/mvc';
import { gridListChannel, mainChannel } from '@/message-channels';
import type { GridAction, GridSeparator } from '@/corvex/components/grid-generic/column';
import { CellBase } from './grid-cell.view';

/** A button with the menu of a row: the column's `actions`, or what a subclass offers for the row. */
export default class ActionCell<M extends AnyModel = AnyModel> extends CellBase<M, 'action'> {
  static readonly kind = 'action';

  declare private menu?: MenuHandle;

  className() {
    return 'tableCell-action';
  }

  getActions(): readonly (GridAction | GridSeparator)[] {
    return this.column.actions ?? [];
  }

  onRender() {
    if (mainChannel.request('states:isInPrintMode')) return;
    const items = this.getActions()
      .filter((item) => 'separator' in item || item.permission !== false)
      .map((item) =>
        'separator' in item
          ? item
          : {
              label: item.label,
              fn: () => gridListChannel.trigger(`contextMenu:${item.action}`, this.model),
            },
      );
    this.menu = createActionsBtnMenu(items, { end: true });
    const anchor = document.createElement('a');
    this.el.replaceChildren(anchor);
    this.menu?.mount(anchor);
  }

  onBeforeDestroy() {
    this.menu?.destroy();
  }

  openMenu(): void {
    this.menu?.show().catch(console.error);
  }
}

/** Screens declare their own rows: a listener may take the model that it knows to be there. */
type RowListener = { listen(row: AnyModel): void }['listen'];

declare module '@/message-channels' {
  interface GridListNotifications {
    [action: `contextMenu:${string}`]: RowListener;
  }
}
