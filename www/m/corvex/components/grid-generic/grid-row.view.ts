/*
 * Draws one table row of a grid from its model and its columns. A column with neither a cell view
 * of its own nor an editable value has its text written straight into a td; for the others a view
 * takes the place of that td once the row is rendered. The regions made then also steer later
 * changes: texts are written anew only in cells without one. A finished row goes to onRowRender
 * first and is then announced on the grid channel.
 */
import { html, type Html } from '@/lib/html';
import { View, type AnyModel, type AnyView, type Collection, type ViewClass } from '@/lib/mvc';
import { gridListChannel } from '@/message-channels';
import { showMarkup } from '@/ui/core/markup';
import TextCell from './cells/text-cell.view';
import type { ColumnBase, GridColumn, TextOptions } from './column';

export interface GridRowOptions<M extends AnyModel> {
  collection: Collection<M>;
  columns: readonly GridColumn<M>[];
  /** Gets each row once it is drawn, for a screen that marks its rows. */
  onRowRender?: { hear(view: AnyView, row: M): void }['hear'];
}

/** Gives a cell the width and the alignment that its column asks for. */
export function shapeCell(
  cell: HTMLElement,
  column: Pick<ColumnBase & TextOptions<AnyModel>, 'expand' | 'numeric'>,
): void {
  const { expand, numeric } = column;
  if (numeric) cell.classList.add('tableCell--numeric');
  if (expand === undefined || expand === false) return;
  cell.classList.add('tableCell--expand');
  // An expand of 120 gives a width of 120px, '20%' is taken as it stands, and true adds the class
  // alone.
  if (expand !== true) cell.style.width = typeof expand === 'number' ? `${expand}px` : expand;
}

/** The view in a cell; a plain text has none. */
function viewOf<M extends AnyModel>(column: GridColumn<M>, row: M): ViewClass | undefined {
  // The column's own view goes before editable, which can differ from row to row when it is a
  // function.
  if (column.cell) return column.cell;
  const { editable } = column;
  return (typeof editable === 'function' ? editable(row) : editable) ? TextCell : undefined;
}

function textOf<M extends AnyModel>(column: GridColumn<M>, row: M): Html {
  const formatter = column.cell ? undefined : column.formatter;
  return html`${formatter ? formatter(row) : (row.get(column.name) as string | number | null)}`;
}

/**
 * A row without a status isn't off: undefined, null and '' match none of these.
 */
const isOff = (status: unknown) => status === '0' || status === 0 || status === false;

/** One row. Texts are written by the row itself; what does something is a view in its cell. */
export default class GridRow<M extends AnyModel = AnyModel> extends View<
  GridRowOptions<M>,
  M,
  Collection<M>
> {
  tagName() {
    return 'tr';
  }

  modelEvents() {
    return { change: 'refreshTexts', 'change:status': 'refreshStatus' };
  }

  template() {
    return html`${this.options.columns.map(
      (column) => html`<td>${!viewOf(column, this.model) && textOf(column, this.model)}</td>`,
    )}`;
  }

  onRender() {
    const { collection, columns } = this.options;
    for (const [index, column] of columns.entries()) {
      const Cell = viewOf(column, this.model);
      let el = this.cellAt(index);
      if (Cell) {
        this.addRegion(`cell${index}`, { el, replaceElement: true });
        const cell = new Cell({ tagName: 'td', model: this.model, collection, column });
        // The view's td has replaced the one from the template, so shapeCell must get the new
        // element; the old one is no longer in the row.
        ({ el } = this.showChildView(`cell${index}`, cell));
      }
      shapeCell(el, column);
    }
    this.refreshStatus();
    this.options.onRowRender?.(this, this.model);
    gridListChannel.trigger('row:rendered', this.model);
  }

  refreshTexts(): void {
    for (const [index, column] of this.options.columns.entries()) {
      // The region made at render decides, so that a text never overwrites a view.
      if (!this.hasRegion(`cell${index}`)) showMarkup(this.cellAt(index), textOf(column, this.model));
    }
  }

  refreshStatus(): void {
    this.el.classList.toggle('disabled', isOff(this.model.get('status')));
  }

  private cellAt(index: number): HTMLElement {
    // Cells are found by position: the template writes one td per column, and a view that replaces
    // one keeps its place.
    return this.el.children[index] as HTMLElement;
  }
}

declare module '@/message-channels' {
  interface GridListNotifications {
    'row:rendered'(row: AnyModel): void;
  }
}
