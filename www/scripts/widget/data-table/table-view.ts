/*
 * Draws a table with sortable, resizable and grouped heads, and keeps the shown rows in step with
 * its columns and sorting. Rows come in through setRows, which sorts a copy and writes the markup,
 * then lets the columns fill cells that need real nodes. Changes of columns redraw the heads and
 * then the rows from the kept list. Clicks are heard on the table itself, so heads and rows can be
 * replaced freely. The line at a given place in the body belongs to the row at the same place in
 * the list, and records and redrawing rely on that.
 */
import { T } from '@classic/shell/labels';
import { colon } from '@/lib/helpers/formats';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { removeNode } from '@classic/shell/owner';
import { Splitter } from '@classic/page/splitter';
import { html, type Html } from '@/lib/html';
import { cellMarkup, leavesOf, levelsOf, type Column, type Row } from './columns';
import { sortRows, type Sorting } from './sorting';

/**
 * A function, so that the labels are looked up when a table is made. Each table gets its own
 * object, whose texts can be changed for that table alone.
 */
export const tableTexts = () => ({
  empty: T('nodatadisplay'),
  sortBy: T('sources_order_sort').trim(),
  ascending: T('sources_order_asc'),
  descending: T('sources_order_desc'),
});

export interface RowModel<R extends Row = Row> {
  /**
   * Reads the row itself, so a value that was set silently is seen at once.
   */
  get<Name extends keyof R>(name: Name): R[Name];
  /** Draws the row again, unless it is silent. */
  set<Name extends keyof R>(name: Name, value: R[Name], options?: { silent?: boolean }): void;
}

/** Of a column, in pixels. */
const WIDTHS = { min: 32, max: 900 };

const labelOf = ({ label, key }: Pick<Column, 'label' | 'key'>) =>
  label === undefined ? html`${key}` : asHtml(label);

/** The heads, rows and message line of a table, in the look of the shared grid. */
export class TableView<R extends Row = Row> {
  readonly node = createNode<HTMLTableElement>(html`<table class="table data-table"></table>`);
  rows: R[] = [];
  sorting?: Sorting;
  texts = tableTexts();

  private readonly head = this.node.createTHead();
  private readonly body = this.node.createTBody();
  /**
   * The message has a table body of its own: new rows don't wipe it out, and it doesn't shift the
   * count of the lines in the other body.
   */
  private readonly messageLine = this.node.createTBody();
  private readonly messageCell = this.messageLine.insertRow().insertCell();

  /**
   * The array is kept, not copied, and adding or modifying columns changes it and its objects in
   * place.
   */
  constructor(readonly columns: Column<R>[]) {
    this.messageCell.parentElement!.className = 'empty';
    this.delegate('click', (_event, button) => this.sortByHead(button.dataset.column!), '.table__sort');
  }

  render(place: HTMLElement): void {
    place.append(this.node);
    this.drawColumns();
    // Sent while the heads are in place, so a handler must have been added before render is
    // called. The event doesn't bubble, nor does "sort".
    this.node.dispatchEvent(new Event('render'));
  }

  /** "sort" comes once `sorting` has changed, before the rows follow it. */
  after(event: 'render' | 'sort', handler: () => void): void {
    this.node.addEventListener(event, handler);
  }

  /** Hears an event of the elements of a selector, whenever they were drawn. */
  delegate<Type extends keyof HTMLElementEventMap>(
    type: Type,
    handler: (event: HTMLElementEventMap[Type], element: HTMLElement) => void,
    selector: string,
    context?: object,
  ): void {
    // Works for events that bubble up to the table; focus and blur, for example, don't. The search
    // for the selector may climb past the table, hence the check that the element found lies
    // within it.
    this.node.addEventListener(type, (event) => {
      const element = (event.target as Element).closest<HTMLElement>(selector);
      if (element && this.node.contains(element)) handler.call(context, event, element);
    });
  }

  setRows(rows: R[]): void {
    // The result is a new array even without a sorting, so the caller's order stays untouched, and
    // sortByHead can tell by identity whether the rows were set anew. The row objects themselves
    // are shared with the caller.
    this.rows = sortRows(rows, this.sorting);
    showFragment(this.body, html`${this.rows.map((row) => this.rowMarkup(row))}`);
    // Runs once the markup is in the page's table, since node formatters get the real cell.
    for (const [index, row] of this.rows.entries()) this.fillNodes(row, this.body.rows[index]!);
    if (rows.length > 0) this.hideMessage();
    else this.showMessage(this.texts.empty);
  }

  getRecord(node: Element): RowModel<R> | null {
    // For a node outside the rows, such as one in a head, the index is -1, which finds no row. The
    // record then holds on to the row, not to its place, so it still fits after another sort.
    const row = this.rows[[...this.body.rows].findIndex((line) => line.contains(node))];
    if (!row) return null;
    return {
      get: (name) => row[name],
      set: (name, value, { silent = false } = {}) => {
        // Changes the caller's own object. The row isn't moved, even if the table is sorted by
        // this value.
        row[name] = value;
        if (!silent) this.redrawRow(row);
      },
    };
  }

  /** Answers the place of the message. */
  showMessage(text: Markup): HTMLElement {
    showFragment(this.messageCell, asHtml(text));
    this.messageLine.hidden = false;
    return this.messageCell;
  }

  hideMessage(): void {
    this.messageLine.hidden = true;
  }

  getColumn(key: string): Column<R> | undefined {
    // Looks through groups as well as the columns inside them; the first match from the top level
    // down wins.
    return levelsOf(this.columns)
      .flat()
      .find((column) => column.key === key);
  }

  /**
   * The position counts among the top-level columns, where a group is one. By default the column
   * goes last.
   */
  addColumn(column: Column<R>, position = this.columns.length): void {
    this.columns.splice(position, 0, column);
    this.drawColumns();
  }

  modifyColumn(key: string, changes: Partial<Column<R>>): void {
    // With an unknown key the changes go to a throwaway object, and the heads are merely drawn
    // again.
    Object.assign(this.getColumn(key) ?? {}, changes);
    this.drawColumns();
  }

  destroy(): void {
    removeNode(this.node);
  }

  private drawColumns(): void {
    // A column without children reaches down to the last line of heads: with two levels, one at
    // the top spans 2 lines and those in a group 1.
    const lines = levelsOf(this.columns).map(
      (columns, level, { length }) =>
        html`<tr>
          ${columns.map((column) => this.headMarkup(column, length - level))}
        </tr>`,
    );
    // Must be read before the heads are replaced, because the widths are kept nowhere but in the
    // style of the old elements.
    const widths = new Map(this.resizable().map(({ dataset, style }) => [dataset.key, style.width]));
    showFragment(this.head, html`${lines}`);
    for (const label of this.resizable()) {
      // A new label or column leaves the widths that the user gave.
      label.style.width = widths.get(label.dataset.key) ?? '';
      const name = `${T('table_column_width')}${colon()}${label.textContent.trim()}`;
      label.append(new Splitter(label, { ...WIDTHS, label: name }).node);
    }
    // Keeps the message as wide as the whole table, and one cell wide if there are no columns.
    this.messageCell.colSpan = leavesOf(this.columns).length || 1;
    this.showSorting();
    // The cells follow the order of the columns, so the rows are drawn again. An empty table keeps
    // its message, or the lack of one.
    if (this.rows.length > 0) this.setRows(this.rows);
  }

  private resizable(): HTMLElement[] {
    return [...this.head.querySelectorAll<HTMLElement>('.data-table__resizable')];
  }

  private headMarkup(column: Column<R>, linesLeft: number): Html {
    const { key, children, sortable, resizable, className, width } = column;
    if (children)
      return html`<th scope="colgroup" colspan="${leavesOf(children).length}" class="align-center">
        ${labelOf(column)}
      </th>`;
    const label = sortable
      ? html`<button type="button" class="table__sort" data-column="${key}">
          ${labelOf(column)}<i class="icon-arrow-upward" aria-hidden="true"></i>
        </button>`
      : labelOf(column);
    const size = width && html`style="width: ${width}"`;
    return html`<th scope="col" rowspan="${linesLeft}" class="${className}" ${size}>
      ${
        resizable
          ? html`<div class="data-table__resizable" data-key="${key}">
              <div class="data-table__label">${label}</div>
            </div>`
          : label
      }
    </th>`;
  }

  /** What a press on a head would do. */
  private nextSorting(key: string): Sorting {
    // Another press on the same head turns the order round. A column that isn't the current one
    // starts ascending, unless its default order is "desc".
    const isCurrent = this.sorting?.key === key;
    return {
      key,
      ascending: isCurrent ? !this.sorting?.ascending : this.getColumn(key)?.defaultOrder !== 'desc',
    };
  }

  private sortByHead(key: string): void {
    // Handlers of "sort" run within the dispatch below. If one of them has called setRows, the
    // list is another array by then, and sorting these rows again would undo its choice.
    const before = this.rows;
    this.sorting = this.nextSorting(key);
    this.node.dispatchEvent(new Event('sort'));
    this.showSorting();
    // A pager has put its first page by now.
    if (this.rows === before && before.length > 0) this.setRows(before);
  }

  /** The heads stay as they are, so that the one that was pressed keeps the focus. */
  private showSorting(): void {
    for (const button of this.head.querySelectorAll<HTMLElement>('.table__sort')) {
      const key = button.dataset.column!;
      const cell = button.closest('th')!;
      if (this.sorting?.key !== key) cell.removeAttribute('aria-sort');
      else cell.setAttribute('aria-sort', this.sorting.ascending ? 'ascending' : 'descending');
      // The attribute tells the present order, the title what a press would bring: a column sorted
      // ascending offers "descending".
      const way = this.texts[this.nextSorting(key).ascending ? 'ascending' : 'descending'];
      button.title = `${this.texts.sortBy} ${button.textContent.trim()} (${way})`;
    }
  }

  private rowMarkup(row: R): Html {
    return html`<tr>
      ${leavesOf(this.columns).map((column) => cellMarkup(column, row))}
    </tr>`;
  }

  private fillNodes(data: R, line: HTMLTableRowElement): void {
    // Relies on each column at the lowest level having exactly one cell, in the same order.
    for (const [index, column] of leavesOf(this.columns).entries()) {
      const cell = line.cells[index]!;
      column.nodeFormatter?.({ cell, data, value: data[column.key ?? ''], className: cell.className });
    }
  }

  private redrawRow(row: R): void {
    // A row that has been replaced since its record was taken has no line; its value is changed,
    // but nothing is drawn.
    const line = this.body.rows[this.rows.indexOf(row)];
    if (!line) return;
    showFragment(line, html`${leavesOf(this.columns).map((column) => cellMarkup(column, row))}`);
    this.fillNodes(row, line);
  }
}
