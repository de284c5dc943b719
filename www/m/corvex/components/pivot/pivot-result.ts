import type { Figure, Pivot } from '@/corvex/helpers/pivot';
import { html, type Html } from '@/lib/html';
import { currentLanguage, t } from '@/lib/i18n';
import { formatNumber, formatShare } from '@/lib/numbers';

/** The tables: plain, or with each figure set against those of the whole, of its row or of its column. */
export const TABLES = {
  Table: undefined,
  'Table Barchart': { look: 'bar', within: 'row' },
  Heatmap: { look: 'heat', within: 'all' },
  'Row Heatmap': { look: 'heat', within: 'row' },
  'Col Heatmap': { look: 'heat', within: 'column' },
} as const;

interface TableOptions {
  /** The attributes that make the rows and the columns. */
  rows: readonly string[];
  cols: readonly string[];
  marks: (typeof TABLES)[keyof typeof TABLES];
  isShare: boolean;
}

export const nameOf = (value: string) => value || t('main:pivot.empty');

/** From 0 to 1. Bars begin at zero, colours at the lowest figure. */
function strengths(figures: readonly Figure[], fromZero: boolean): (value: number) => number {
  const values = figures.filter((value) => value !== null);
  const least = values.reduce((one, other) => Math.min(one, other), fromZero ? 0 : Infinity);
  const most = values.reduce((one, other) => Math.max(one, other), -Infinity);
  return (value) => (most > least ? (value - least) / (most - least) : 0);
}

export function drawTable(result: Pivot, { rows, cols, marks, isShare }: TableOptions): Html {
  const { cells, columns } = result;
  if (result.rows.length === 0) return html`<p class="text-caption">${t('main:pivot.nothing')}</p>`;
  const format = isShare ? formatShare : formatNumber;
  const write = (value: Figure) => (value === null ? '' : format(value, currentLanguage()));
  const among = {
    all: () => [cells.flat()],
    row: () => cells,
    column: () => columns.map((_column, index) => cells.map((row) => row[index]!)),
  };
  const scales = marks
    ? among[marks.within]().map((figures) => strengths(figures, marks.look === 'bar'))
    : [];
  const cell = (value: Figure, row: number, column: number) => {
    if (!marks || value === null) return html`<td class="sheet__number">${write(value)}</td>`;
    const strength = scales[{ all: 0, row, column }[marks.within]]!(value);
    return html`<td class="sheet__number pivot__${marks.look}" style="--strength: ${strength}">
      ${write(value)}
    </td>`;
  };
  const total = (value: Figure) => html`<td class="sheet__number pivot__total">${write(value)}</td>`;
  const totalName = t('main:pivot.total');
  const [hasRows, hasColumns] = [rows.length > 0, cols.length > 0];
  return html`<table class="sheet">
    <thead>
      <tr>
        ${hasRows ? rows.map((name) => html`<th scope="col">${name}</th>`) : html`<td></td>`}
        ${columns.map((column) => html`<th scope="col" class="sheet__number">${column.map(nameOf).join(', ') || totalName}</th>`)}
        ${hasColumns && html`<th scope="col" class="sheet__number">${totalName}</th>`}
      </tr>
    </thead>
    <tbody>
      ${result.rows.map(
        (row, index) =>
          html`<tr>
            ${(hasRows ? row.map(nameOf) : [totalName]).map((text) => html`<th scope="row">${text}</th>`)}
            ${cells[index]!.map((value, column) => cell(value, index, column))}
            ${hasColumns && total(result.rowTotals[index]!)}
          </tr>`,
      )}
      ${
        hasRows &&
        html`<tr>
          <th scope="row" class="pivot__total" colspan="${rows.length}">${totalName}</th>
          ${result.columnTotals.map(total)} ${hasColumns && total(result.total)}
        </tr>`
      }
    </tbody>
  </table>`;
}
