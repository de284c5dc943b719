import type { Arranged, Figure, Pivot, Measure } from '@/corvex/helpers/pivot';
import { writeFormatted } from '@/corvex/helpers/sheet-numbers';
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
  formatOf: FormatOf;
  hasTotals: boolean;
  /** The order of the columns, where there is one for each attribute. */
  columns?: readonly string[];
}

/** What a measure says of the records at each place. */
export interface Measured {
  how: Measure;
  /** Several records share a row: a sum is told from a figure that stands in the sheet. */
  isJoined: boolean;
  result: Pivot;
  write: (value: number, format?: string) => string;
  writeLabel: (value: number) => string;
  /** What stands there in place of numbers, and their own format, where they have one. */
  details?: Arranged<{ text: string; format?: string }>;
}

/** How the numbers of an attribute are written, or a certain one of them. */
export type FormatOf = (attribute: string, text?: string) => string | undefined;

/** What the figures of some records are measured in, and how they are written if that is one. */
export type KindOf = (records: readonly SheetRecord[]) => { units: readonly string[]; format?: string };

/** A value that stands for its records, as it is written in the sheet. */
export function nameOf(text: string, attribute: string, formatOf: FormatOf): string {
  const value = Number(text);
  const isNumber = Number.isFinite(value) && String(value) === text;
  if (!isNumber) return text || t('main:pivot.empty');
  return writeFormatted(value, formatOf(attribute, text), currentLanguage());
}

/** The names of a row or a column, one for each of its attributes. One that is missing beside others is no value. */
export const namesOf = (texts: readonly string[], attributes: readonly string[], formatOf: FormatOf) =>
  texts.map((text, index) =>
    !text && texts.some(Boolean) ? '' : nameOf(text, attributes[index]!, formatOf),
  );

/** The same where there is one place for them. */
export const nameAll = (...names: Parameters<typeof namesOf>) =>
  namesOf(...names)
    .filter(Boolean)
    .join(', ');

export const isMeasured = (how: Measure): how is Measure & { attribute: string } =>
  how.method !== 'count' && how.method !== 'distinct';

export const nameMeasure = (how: Measure | { method: 'figures' }) =>
  t(`main:pivot.measures.${how.method}`, { attribute: 'attribute' in how ? how.attribute : '' });

/** Where a column isn't named by a value, it is by what it measures. */
export const nameColumns = (measured: readonly Measured[], cols: readonly string[], formatOf: FormatOf) =>
  measured.flatMap(({ how, isJoined, result }) => {
    const isNamed = cols.length === 0 || measured.length > 1;
    const name = isNamed && (how.method === 'sum' && !isJoined ? how.attribute : nameMeasure(how));
    return result.columns.map((column) =>
      [cols.length > 0 && nameAll(column, cols, formatOf), name].filter(Boolean).join(', '),
    );
  });

/** How the figures of a measure are written in a table, and where a chart has little room. */
export function writersOf(how: Measure, formatOf: FormatOf) {
  const language = currentLanguage();
  const isShare = how.method === 'share';
  const format = isMeasured(how) ? formatOf(how.attribute) : undefined;
  // What lies between two figures may need more decimals than they have.
  const most = how.method === 'average' || how.method === 'median' ? 2 : 0;
  const writeWith =
    (decimals: number) =>
    (value: number, own = format) => {
      if (isShare) return formatShare(value, language);
      return own ? writeFormatted(value, own, language, decimals) : formatFigure(value, language);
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

/** The columns of a measure: their heads, their cells by row, and their totals. */
function drawFigures({ result, write, details }: Measured, marks: TableOptions['marks']) {
  const { cells, columns } = result;
  const among = {
    all: () => [cells.flat()],
    row: () => cells,
    column: () => columns.map((_column, index) => cells.map((row) => row[index]!)),
  };
  // A figure that is alone in its row is set against those above and below.
  const within = columns.length === 1 ? 'column' : (marks?.within ?? 'all');
  const scales = among[within]().map((figures) => strengths(figures, marks?.look === 'bar'));
  const cell = (value: Figure, row: number, column: number) => {
    const detail = details?.cells[row]![column];
    const text = value === null ? detail?.text : write(value, detail?.format);
    if (!marks || value === null) return html`<td class="sheet__number">${text}</td>`;
    const strength = scales[{ all: 0, row, column }[within]]!(value);
    return html`<td class="sheet__number pivot__${marks.look}" style="--strength: ${strength}">${text}</td>`;
  };
  const total = (value: Figure, detail?: { format?: string }) =>
    html`<td class="sheet__number pivot__total">${value !== null && write(value, detail?.format)}</td>`;
  return {
    cells: cells.map((row, index) => row.map((value, column) => cell(value, index, column))),
    rowTotals: result.rowTotals.map((value, index) => total(value, details?.rowTotals[index])),
    totals: result.columnTotals.map((value, index) => total(value, details?.columnTotals[index])),
    total: total(result.total, details?.total),
  };
}

/** The names of the rows, and beside them what each measure says. */
export function drawTable(
  names: readonly string[][],
  measured: readonly Measured[],
  { rows, cols, marks, formatOf, hasTotals, columns }: TableOptions,
): Html {
  if (names.length === 0) return html`<p class="text-caption">${t('main:pivot.nothing')}</p>`;
  const figures = measured.map((one) => drawFigures(one, marks));
  const totalName = t('main:pivot.total');
  const hasRows = rows.length > 0;
  // What several measures say has no sum.
  const [sums] = cols.length > 0 && figures.length === 1 ? figures : [];
  const heads = nameColumns(measured, cols, formatOf);
  const places = columns?.map((name) => [...rows, ...heads].indexOf(name)).filter((place) => place >= 0);
  const inOrder = (cells: readonly Html[]) => places?.map((place) => cells[place]!) ?? cells;
  return html`<table class="sheet">
    <thead>
      <tr>
        ${inOrder([
          ...(hasRows ? rows.map((name) => html`<th scope="col">${name}</th>`) : [html`<td></td>`]),
          ...heads.map((head) => html`<th scope="col" class="sheet__number">${head}</th>`),
        ])}
        ${sums && html`<th scope="col" class="sheet__number">${totalName}</th>`}
      </tr>
    </thead>
    <tbody>
      ${names.map(
        (row, index) =>
          html`<tr>
            ${inOrder([
              ...(hasRows ? namesOf(row, rows, formatOf) : [totalName]).map(
                (text) => html`<th scope="row">${text}</th>`,
              ),
              ...figures.flatMap(({ cells }) => cells[index]!),
            ])}
            ${sums?.rowTotals[index]}
          </tr>`,
      )}
      ${
        hasRows &&
        hasTotals &&
        html`<tr>
          <th scope="row" class="pivot__total" colspan="${rows.length}">${totalName}</th>
          ${figures.map(({ totals }) => totals)} ${sums?.total}
        </tr>`
      }
    </tbody>
  </table>`;
}
