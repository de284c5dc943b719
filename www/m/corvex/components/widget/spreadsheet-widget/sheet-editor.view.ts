import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { sheetValues, writeCell, type Workbook } from './workbook';

interface SheetEditorOptions {
  workbook: Workbook;
}

type CellEvent<E extends Event = Event> = { currentTarget: HTMLTableCellElement; originalEvent?: E };

const FEWEST = { rows: 20, columns: 8 };
/** Free cells beyond what is filled in. */
const SPARE = { rows: 5, columns: 2 };
const STEPS: Partial<Record<string, [rows: number, columns: number]>> = {
  ArrowUp: [-1, 0],
  ArrowDown: [1, 0],
  Enter: [1, 0],
};

/** "A" to "Z", then "AA". */
const columnName = (index: number): string =>
  (index >= 26 ? columnName(Math.floor(index / 26) - 1) : '') + String.fromCodePoint(65 + (index % 26));

/** The cells of a sheet, to be typed or pasted from another spreadsheet. What is typed goes into the workbook. */
export default class SheetEditorView extends View<SheetEditorOptions> {
  className() {
    return 'sheet-editor';
  }

  events() {
    return { 'input td': 'onInput', 'paste td': 'onPaste', 'keydown td': 'onKey' };
  }

  template() {
    const values = sheetValues(this.options.workbook);
    const rows = Math.max(FEWEST.rows, values.length + SPARE.rows);
    const columns = Math.max(FEWEST.columns, (values[0]?.length ?? 0) + SPARE.columns);
    const numbers = (length: number) => [...Array.from({ length }).keys()];
    return html`<table class="sheet" aria-label="${t('korvane:widget.spreadsheetWidget.sheet')}">
      <thead>
        <tr>
          <th></th>
          ${numbers(columns).map((column) => html`<th scope="col">${columnName(column)}</th>`)}
        </tr>
      </thead>
      <tbody>
        ${numbers(rows).map(
          (row) =>
            html`<tr>
              <th scope="row">${row + 1}</th>
              ${numbers(columns).map((column) => {
                const value = values[row]?.[column];
                return html`<td contenteditable="plaintext-only">${value == null ? '' : String(value)}</td>`;
              })}
            </tr>`,
        )}
      </tbody>
    </table>`;
  }

  onInput({ currentTarget }: CellEvent): void {
    const { row, column } = this.placeOf(currentTarget);
    writeCell(this.options.workbook, row, column, currentTarget.textContent);
  }

  /** Several cells at once go into as many, from this one on. */
  onPaste(event: CellEvent<ClipboardEvent> & { preventDefault(): void }): void {
    const text = event.originalEvent?.clipboardData?.getData('text/plain').replace(/\r?\n$/, '') ?? '';
    if (!/[\t\n]/.test(text)) return;
    event.preventDefault();
    const { row, column } = this.placeOf(event.currentTarget);
    for (const [down, line] of text.split(/\r?\n/).entries()) {
      for (const [right, value] of line.split('\t').entries()) {
        writeCell(this.options.workbook, row + down, column + right, value);
      }
    }
    this.render();
    this.focusCell(row, column);
  }

  onKey(event: JQuery.KeyDownEvent<HTMLElement, unknown, HTMLTableCellElement>): void {
    const step = STEPS[event.key];
    if (!step) return;
    event.preventDefault();
    // The dialog around would take it as its own.
    event.stopPropagation();
    const { row, column } = this.placeOf(event.currentTarget);
    this.focusCell(row + step[0], column + step[1]);
  }

  private placeOf(cell: HTMLTableCellElement) {
    return { row: (cell.parentElement as HTMLTableRowElement).sectionRowIndex, column: cell.cellIndex - 1 };
  }

  private focusCell(row: number, column: number): void {
    const cell = this.el.querySelector('tbody')!.rows[row]?.cells[column + 1];
    if (!cell) return;
    cell.focus();
    getSelection()?.selectAllChildren(cell);
  }
}
