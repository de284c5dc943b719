import type { Figure, Measure, Pivot } from '@/corvex/helpers/pivot';
import { writeFormatted } from '@/corvex/helpers/sheet-numbers';
import { formatAxisValue } from '@/lib/helpers/helpers-graphs';
import { html, type Html } from '@/lib/html';
import { currentLanguage, t } from '@/lib/i18n';
import { formatFigure, formatShare } from '@/lib/numbers';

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
  formats: Formats;
  write: (value: number) => string;
}

/** How the numbers of the attributes are written, as far as they have a format. */
export type Formats = ReadonlyMap<string, string>;

/** A value that stands for its records, as it is written in the sheet. */
export function nameOf(text: string, format?: string): string {
  const value = Number(text);
  const isNumber = Number.isFinite(value) && String(value) === text;
  return isNumber ? writeFormatted(value, format, currentLanguage()) : text || t('main:pivot.empty');
}

/** The names of a row or a column, one for each of its attributes. */
export const namesOf = (texts: readonly string[], attributes: readonly string[], formats: Formats) =>
  texts.map((text, index) => nameOf(text, formats.get(attributes[index]!)));

/** How the figures of a measure are written in a table, and where a chart has little room. */
export function writersOf(how: Measure, formats: Formats) {
  const language = currentLanguage();
  const isShare = how.method === 'share';
  const format = how.method === 'count' || how.method === 'distinct' ? undefined : formats.get(how.attribute);
  // What lies between two figures may need more decimals than they have.
  const most = how.method === 'average' || how.method === 'median' ? 2 : 0;
  const writeWith = (decimals: number) => (value: number) => {
    if (isShare) return formatShare(value, language);
    return format ? writeFormatted(value, format, language, decimals) : formatFigure(value, language);
  };
  // Between 1 % and 2 %, an axis has more steps.
  const writeStep = writeWith(2);
  const shorten = formatAxisValue();
  const isLong = (value: number) => !isShare && !format && Math.abs(value) >= 1000;
  return {
    write: writeWith(most),
    writeLabel: (value: number) => (isLong(value) ? shorten(value) : writeStep(value)),
  };
}

/** From 0 to 1. Bars begin at zero, so a loss has none; colours begin at the lowest figure. */
function strengths(figures: readonly Figure[], fromZero: boolean): (value: number) => number {
  const values = figures.filter((value) => value !== null);
  const least = fromZero ? 0 : values.reduce((one, other) => Math.min(one, other), Infinity);
  const most = values.reduce((one, other) => Math.max(one, other), -Infinity);
  return (value) => (most > least ? Math.max(0, value - least) / (most - least) : 0);
}

export function drawTable(result: Pivot, { rows, cols, marks, formats, write }: TableOptions): Html {
  const { cells, columns } = result;
  if (result.rows.length === 0) return html`<p class="text-caption">${t('main:pivot.nothing')}</p>`;
  const writeFigure = (value: Figure) => (value === null ? '' : write(value));
  const among = {
    all: () => [cells.flat()],
    row: () => cells,
    column: () => columns.map((_column, index) => cells.map((row) => row[index]!)),
  };
  const scales = marks
    ? among[marks.within]().map((figures) => strengths(figures, marks.look === 'bar'))
    : [];
  const cell = (value: Figure, row: number, column: number) => {
    if (!marks || value === null) return html`<td class="sheet__number">${writeFigure(value)}</td>`;
    const strength = scales[{ all: 0, row, column }[marks.within]]!(value);
    return html`<td class="sheet__number pivot__${marks.look}" style="--strength: ${strength}">
      ${writeFigure(value)}
    </td>`;
  };
  const total = (value: Figure) => html`<td class="sheet__number pivot__total">${writeFigure(value)}</td>`;
  const totalName = t('main:pivot.total');
  const [hasRows, hasColumns] = [rows.length > 0, cols.length > 0];
  return html`<table class="sheet">
    <thead>
      <tr>
        ${hasRows ? rows.map((name) => html`<th scope="col">${name}</th>`) : html`<td></td>`}
        ${columns.map((column) => html`<th scope="col" class="sheet__number">${namesOf(column, cols, formats).join(', ') || totalName}</th>`)}
        ${hasColumns && html`<th scope="col" class="sheet__number">${totalName}</th>`}
      </tr>
    </thead>
    <tbody>
      ${result.rows.map(
        (row, index) =>
          html`<tr>
            ${(hasRows ? namesOf(row, rows, formats) : [totalName]).map((text) => html`<th scope="row">${text}</th>`)}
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
