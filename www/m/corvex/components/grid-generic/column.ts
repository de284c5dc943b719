import type { Html } from '@/lib/html';
import type { AnyModel, ViewClass } from '@/lib/mvc';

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

/** A cell that does something. Its static `selectLabel` names the selection that its check box belongs to. */
export type GridCellClass = ViewClass & { selectLabel?: string };

/** One column of a grid. What only some cells read is told there. */
export interface GridColumn<M extends AnyModel = AnyModel> {
  /** The attribute that is shown; columns of check boxes are named "…-check", alone on the page. */
  name: string;
  label?: string;
  /** What the cells say, when that isn't the attribute itself. */
  formatter?(row: M): Html | string | number | null | undefined;
  cell?: GridCellClass;
  headerCell?: GridCellClass;
  /** `false`: a click on the head doesn't order the rows. */
  sortable?: boolean;
  /** The server's name for the order, when it isn't the attribute's. */
  sortKey?: string;
  /** Takes the width that is left, or the given one: "33%", or pixels. */
  expand?: boolean | string | number;

  actions?: readonly (GridAction | GridSeparator)[];
  showOnHover?: boolean;
  optionValues?: readonly [string, string];
  attributeName?: string;
  disabled?: boolean;
  showMax?: number;
  customEvent?: string;
  fieldName?: string;
}
