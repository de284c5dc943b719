import type { Arranged, Figure, Pivot, Measure } from '@/corvex/helpers/pivot';
import { unitOf, writeFormatted } from '@/corvex/helpers/sheet-numbers';
import type { SheetRecord } from '@/lib/helpers/pivotator';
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
  /** At each place, where the figures are of several kinds. */
  ownFormats?: Arranged<string>;
}

/** How the numbers of the attributes are written, as far as they have a format. */
export type Formats = ReadonlyMap<string, string>;

/** How the number of each record is written, as far as it is of one kind. */
export type OwnFormats = ReadonlyMap<SheetRecord, string>;

/** What these figures are measured in. Beside amounts, a bare number is an amount, too. */
export function unitsAmong(records: readonly SheetRecord[], own: OwnFormats): string[] {
  const units = new Set(records.flatMap((record) => (own.has(record) ? unitOf(own.get(record)) : [])));
  if (!units.has('%')) units.delete('');
  return [...units];
}

/** The format with room for all of these, which are of one kind. */
export const widestOf = (records: readonly SheetRecord[], own: OwnFormats): string =>
  records
    .map((record) => own.get(record) ?? '')
    .reduce((one, other) => (one.length >= other.length ? one : other), '');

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

export function drawTable(
  result: Pivot,
  { rows, cols, marks, formats, write, ownFormats }: TableOptions,
): Html {
  const { cells, columns } = result;
  if (result.rows.length === 0) return html`<p class="text-caption">${t('main:pivot.nothing')}</p>`;
  const writeFigure = (value: Figure, format?: string) => {
    if (value === null) return '';
    return format ? writeFormatted(value, format, currentLanguage()) : write(value);
  };
  const among = {
    all: () => [cells.flat()],
    row: () => cells,
    column: () => columns.map((_column, index) => cells.map((row) => row[index]!)),
  };
  const scales = marks
    ? among[marks.within]().map((figures) => strengths(figures, marks.look === 'bar'))
    : [];
  const cell = (value: Figure, row: number, column: number) => {
    const text = writeFigure(value, ownFormats?.cells[row]![column]);
    if (!marks || value === null) return html`<td class="sheet__number">${text}</td>`;
    const strength = scales[{ all: 0, row, column }[marks.within]]!(value);
    return html`<td class="sheet__number pivot__${marks.look}" style="--strength: ${strength}">${text}</td>`;
  };
  const total = (value: Figure, format?: string) =>
    html`<td class="sheet__number pivot__total">${writeFigure(value, format)}</td>`;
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
            ${hasColumns && total(result.rowTotals[index]!, ownFormats?.rowTotals[index])}
          </tr>`,
      )}
      ${
        hasRows &&
        html`<tr>
          <th scope="row" class="pivot__total" colspan="${rows.length}">${totalName}</th>
          ${result.columnTotals.map((value, index) => total(value, ownFormats?.columnTotals[index]))}
          ${hasColumns && total(result.total, ownFormats?.total)}
        </tr>`
      }
    </tbody>
  </table>`;
}
