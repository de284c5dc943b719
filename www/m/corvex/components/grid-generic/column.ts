import type { Html } from '@/lib/html';
import type { AnyModel, ViewClass } from '@/lib/mvc';
import type { ToggleNotification } from './cells/toggle-cell.view';

/** What the user can do with a row: an entry of its menu, or a button beside it. */
export interface GridAction {
  /** The screen hears "contextMenu:" with this name. */
  action: string;
  label: string;
  /** The glyph of a button. */
  iconName?: string;
  /** `false` leaves the action out. */
  permission?: boolean;
}

export interface GridSeparator {
  separator: true;
}

/** What every column can say. */
export interface ColumnBase<M extends AnyModel = AnyModel> {
  /** The attribute that is shown. */
  name: string;
  label?: string;
  headerCell?: ViewClass;
  /** `false`: a click on the head doesn't order the rows. */
  sortable?: boolean;
  /** The server's name for the order, when it isn't the attribute's. */
  sortKey?: string;
  /** What orders the rows in the browser, when that isn't the attribute itself. */
  sortValue?(row: M, name: string): unknown;
  /** A third click on the head takes the order back ("cycle", the usual way), or turns it round again ("toggle"). */
  sortType?: 'cycle' | 'toggle';
  /** Takes the width that is left, or the given one: "33%", or pixels. */
  expand?: boolean | string | number;
}

export interface TextOptions<M extends AnyModel> {
  /** What the cells say, when that isn't the attribute itself. */
  formatter?(row: M): Html | string | number | null | undefined;
  /** The user can write into the cells, or into those of some rows. The row changes when he leaves one; nothing is saved. */
  editable?: boolean | { isEditable(row: M): boolean }['isEditable'];
  /** The cells hold figures. */
  numeric?: boolean;
}

/** What the cells read of their column, by their static `kind`. */
export interface CellOptions {
  /** The name must be alone on the page: it begins the names of the notifications. */
  check: { name: `${string}-check` };
  action: { actions?: readonly (GridAction | GridSeparator)[] };
  inlineAction: { actions: readonly GridAction[]; showOnHover?: boolean };
  selection: { optionValues: readonly [string, string] };
  tag: { attributeName?: string; disabled?: boolean; showMax?: number };
  toggle: { fieldName?: string } & (
    { customEvent: ToggleNotification; disabled?: boolean } | { customEvent?: undefined; disabled: true }
  );
}

/** The static `selectLabel` names the selection that a cell's check box belongs to. */
type CellClass<Kind> = ViewClass & { kind: Kind; selectLabel?: string };

type KindColumn = {
  [Kind in keyof CellOptions]: { cell: CellClass<Kind> } & CellOptions[Kind];
}[keyof CellOptions];

/** One column of a grid: texts, one of the shared cells with what that needs, or a cell of the screen's own. */
export type GridColumn<M extends AnyModel = AnyModel> = ColumnBase<M> &
  (({ cell?: undefined } & TextOptions<M>) | KindColumn | { cell: CellClass<'own'> });
