/*
 * Writes a chart's figures as a table with a row for each category and a column for each series,
 * and moves the focus between the figures in it. `chartTable` makes the markup and `walkTable`
 * answers keys pressed in it. The buttons have a tabindex of -1, so Tab stops once at the table
 * and the arrow keys do the rest.
 */
import type { ChartSeries } from '@/corvex/components/charts-translator/graph-record';
import { html, type Html } from '@/lib/html';
import { pointOf } from './kit-options';

export interface Figures {
  title: string;
  categories: readonly string[];
  series: readonly Pick<ChartSeries, 'name' | 'data'>[];
  /** How a value is written. */
  write(value: number): string;
  hasDocuments(seriesIndex: number, dataIndex: number): boolean;
}

/** A chart's figures for those who can't see it or use no mouse. It appears when it gets the focus. */
export function chartTable({ title, categories, series, write, hasDocuments }: Figures): Html {
  const cell = ({ data }: Figures['series'][number], column: number, row: number) => {
    const { value } = pointOf(data[row]);
    const text = value === null ? '' : write(value);
    // Null, zero and figures without documents stay plain text, so the arrow keys pass over them.
    if (!value || !hasDocuments(column, row)) return html`<td>${text}</td>`;
    return html`<td>
      <button type="button" tabindex="-1" data-series="${column}" data-point="${row}">${text}</button>
    </td>`;
  };
  return html`<div class="chart-table" tabindex="0" role="group" aria-label="${title}">
    <table>
      ${
        series.some(({ name }) => name) &&
        html`<tr>
          <td></td>
          ${series.map(({ name }) => html`<th scope="col">${name}</th>`)}
        </tr>`
      }
      ${categories.map(
        (category, row) =>
          html`<tr>
            <th scope="row">${category}</th>
            ${series.map((item, column) => cell(item, column, row))}
          </tr>`,
      )}
    </table>
  </div>`;
}

const STEPS: Partial<Record<string, number>> = { ArrowUp: -1, ArrowLeft: -1, ArrowDown: 1, ArrowRight: 1 };

/** Leads through the figures that have documents by the arrow keys. */
export function walkTable(event: KeyboardEvent): void {
  const step = STEPS[event.key];
  if (!step) return;
  event.preventDefault();
  const table = event.currentTarget as Element;
  const buttons = [...table.querySelectorAll('button')];
  // From the table itself the index is -1, so ArrowDown leads to the first button. After the last
  // one `at` finds nothing and the focus stays.
  buttons.at(buttons.indexOf(event.target as HTMLButtonElement) + step)?.focus();
}
