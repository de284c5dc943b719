import { asHtml, type Markup } from '@classic/shell/markup/fragments';
import { html, Html } from '@/lib/html';

export type Row = Record<string, unknown>;

export interface Cell<R extends Row = Row> {
  value: unknown;
  data: R;
  /** A formatter may add to it. */
  className: string;
}

export interface Column<R extends Row = Row> {
  key?: string;
  /** The key when not given. */
  label?: Markup;
  sortable?: boolean;
  /** "desc" makes the first sort descending. */
  defaultOrder?: 'asc' | 'desc';
  resizable?: boolean;
  /** A CSS length. */
  width?: string;
  /** Takes the cells' strings as markup, which `Html` always is. */
  allowHTML?: boolean;
  className?: string;
  formatter?(cell: Cell<R>): Markup | number | undefined;
  /** Fills the cell by itself. */
  nodeFormatter?(cell: Cell<R> & { cell: HTMLElement }): unknown;
  /** Makes it a head over other columns. */
  children?: Column<R>[];
}

/** The columns that have cells. */
export const leavesOf = <R extends Row>(columns: Column<R>[]): Column<R>[] =>
  columns.flatMap((column) => (column.children ? leavesOf(column.children) : [column]));

/** The heads line by line, from the top. */
export const levelsOf = <R extends Row>(columns: Column<R>[]): Column<R>[][] =>
  columns.length > 0 ? [columns, ...levelsOf(columns.flatMap(({ children = [] }) => children))] : [];

/** A structured value says by itself how it reads. */
export const textForm = (value: unknown) => (value as { toString(): string } | null)?.toString() ?? '';

export function cellMarkup<R extends Row>(column: Column<R>, data: R): Html {
  const cell = { value: data[column.key ?? ''], data, className: column.className ?? '' };
  const value = column.nodeFormatter ? '' : (column.formatter?.(cell) ?? cell.value);
  const text = value instanceof Html ? value : textForm(value);
  return html`<td class="${cell.className}">${column.allowHTML ? asHtml(text) : text}</td>`;
}
