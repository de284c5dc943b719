/*
 * Draws any kind of rows as a table on a card, and short texts as coloured statuses. The caller
 * describes the columns; heads and cells are both made from that one list, so they keep the same
 * order and classes.
 */
import { html, type HtmlValue } from '../../core/html';

export interface Column<Row> {
  title: string;
  cell(row: Row): HtmlValue;
  /** For numbers and buttons. */
  atEnd?: boolean;
  /** A phone has no room for it. */
  isExtra?: boolean;
}

/** Rows on a card, or some words where there are none. */
export function table<Row>(rows: readonly Row[], columns: Column<Row>[], whenEmpty = '') {
  // Without rows the heads are left out too, and only the text for the empty case shows.
  if (rows.length === 0)
    return html`<div class="classic-card"><p class="classic-card__empty">${whenEmpty}</p></div>`;
  const look = ({ atEnd, isExtra }: Column<Row>) =>
    html`class="${atEnd && 'classic-table__end'} ${isExtra && 'classic-table__extra'}"`;
  const heads = columns.map((column) => html`<th scope="col" ${look(column)}>${column.title}</th>`);
  const cells = (row: Row) => columns.map((column) => html`<td ${look(column)}>${column.cell(row)}</td>`);
  return html`<div class="classic-card">
    <table class="classic-table">
      <thead>
        <tr>
          ${heads}
        </tr>
      </thead>
      <tbody>
        ${rows.map(
          (row) =>
            html`<tr>
              ${cells(row)}
            </tr>`,
        )}
      </tbody>
    </table>
  </div>`;
}

/**
 * An undefined tone becomes "plain" as well, which is how a status without an entry among the
 * tones is shown.
 */
export const status = (text: string, tone: 'good' | 'info' | 'warn' | 'bad' | 'plain' = 'plain') =>
  html`<span class="classic-status classic-status--${tone}">${text}</span>`;
