import type { CellComponent, ColumnDefinition, Options, Tabulator as Table } from 'tabulator-tables';
import { writeCell, writeInput } from './figures';
import { cellName, columnName, placesIn, type Axis, type Place } from './formulas';
import PointedCells from './pointed-cells';
import type SheetDraft from './sheet-draft';
import type { Area } from './sheet-draft';
import Tabulator from './tabulator';
import { sizeOf, type Grid } from './workbook';

/** The sheet grows by so many, before its last ones are reached. */
const GROWTH = { rows: 30, columns: 10 };
const SPARE = 3;
/** Of a column, and of a letter in it. */
const WIDTH = { least: 120, most: 300, letter: 7 };
/** Shows a caret in the chosen cell. */
const INTERRUPTED = 'sheet-editor__interrupted';
const ORIGIN: Place = { row: 0, column: 0 };

/** The first column holds the numbers of the rows. */
const placeOf = (cell: CellComponent): Place => ({
  row: Number(cell.getRow().getIndex()) - 1,
  column: cell.getTable().getColumns().indexOf(cell.getColumn()) - 1,
});

/** Shows a draft in the library's sheet, which selects and scrolls. What the cells hold is the draft's alone. */
export default class SheetGrid {
  private readonly table: Table;
  /** What scrolls and takes the keys, once the sheet is built. */
  private holder?: HTMLElement;
  private size: { rows: number; columns: number };
  /** What stood in the last cell that was typed in, letter for letter: it may have been half a formula. */
  private lastTyped = '';
  /** What a cell opens with, if it isn't what it holds: nothing for a letter, or the word that was interrupted. */
  private opening?: string;
  /** Of the cell that is being typed. */
  private pointed?: PointedCells;
  private marked: HTMLElement[] = [];
  /** The rows that show. */
  private drawn: Grid = [];

  constructor(
    element: HTMLElement,
    private readonly draft: SheetDraft,
    private readonly handlers: { type(place: Place, text: string): void; select(): void },
  ) {
    this.size = this.neededSize();
    const column: Partial<ColumnDefinition> = {
      width: WIDTH.least,
      resizable: 'header',
      formatter: (cell) => this.drawCell(cell),
      editor: (cell, onRendered, _success, close) =>
        this.createInput(cell, onRendered, () => close(undefined)),
    };
    const options: Options = {
      height: '100%',
      // A cell keeps what is typed as long as it is in the page: whoever sums up a long table scrolls to its first row.
      renderVerticalBuffer: 2000,
      // As in the style sheet: whatever changes in a long sheet, no row has to be measured.
      rowHeight: 28,
      spreadsheet: true,
      spreadsheetRows: GROWTH.rows,
      spreadsheetColumns: GROWTH.columns,
      // The spreadsheet turns off a sorting that isn't loaded here.
      debugInvalidOptions: false,
      rowHeader: { field: '_id', hozAlign: 'center', frozen: true, resizable: false, width: 44 },
      editTriggerEvent: 'dblclick',
      selectableRange: 1,
      selectableRangeColumns: true,
      selectableRangeRows: true,
    };
    // The library's types lack two of these, and know a sheet's editors by name only.
    this.table = new Tabulator(
      element,
      Object.assign(options, {
        spreadsheetData: this.texts(),
        selectableRangeAutoFocus: false,
        spreadsheetColumnDefinition: column,
      }),
    );
    this.table.on('tableBuilt', () => {
      this.holder = element.querySelector<HTMLElement>('.tabulator-tableholder')!;
      this.setWidths(this.neededWidths());
      // The element that takes the focus has to be a part of the grid.
      this.holder.role = 'rowgroup';
      element.querySelector('.tabulator-table')!.role = 'none';
      // After a drag a single cell has it, which would take it along when it is drawn anew.
      this.holder.addEventListener('focusin', ({ target }) => {
        if (target instanceof Element && target.matches('.tabulator-cell')) this.focus();
      });
      // Tab moves within the sheet. Back from the first column it leaves, or nobody would get out by keys.
      this.holder.addEventListener('keydown', (event) => {
        const isBack = event.key === 'Tab' && event.shiftKey && event.target === this.holder;
        if (isBack && this.selection()[0].column === 0) event.stopPropagation();
      });
      const header = element.querySelector<HTMLElement>('.tabulator-header')!;
      header.tabIndex = -1;
      // Whoever has chosen columns by their heads goes on with keys, as with cells. A head that grew with the sheet gets no click.
      header.addEventListener('mouseup', () => {
        // A formula that waits for cells is still being typed, also when a drag over them ends up here.
        if (!this.pointed) this.focus();
      });
    });
    // Before the library, which would end the edit and choose the cell: the next sign would replace what it holds.
    for (const type of ['mousedown', 'mousemove', 'click', 'dblclick'] as const)
      element.addEventListener(type, (event) => this.onPress(event), { capture: true });
    this.table.on('rangeChanged', () => {
      this.isInterrupted = false;
      handlers.select();
    });
  }

  destroy(): void {
    this.table.destroy();
  }

  /**
   * Whether the last edit ended without a choice of what comes next: its cell was scrolled out of sight, or a button pressed.
   * Whoever comes back from a question, or a refused save, goes on with his word.
   */
  get isInterrupted(): boolean {
    return this.holder?.matches(`.${INTERRUPTED}`) ?? false;
  }

  private set isInterrupted(isIt: boolean) {
    this.holder?.classList.toggle(INTERRUPTED, isIt);
  }

  focus(): void {
    this.isInterrupted = false;
    this.holder?.focus({ preventScroll: true });
  }

  selection(): Area {
    const [range] = this.holder ? this.table.getRanges() : [];
    if (!range) return [ORIGIN, ORIGIN];
    return [
      { row: range.getTopEdge(), column: Math.max(0, range.getLeftEdge() - 1) },
      { row: range.getBottomEdge(), column: Math.max(0, range.getRightEdge() - 1) },
    ];
  }

  /** Where copied cells go. In whole columns or rows, or all of it, a table stands once: only a single cell fills them. */
  areaFor(cells: readonly unknown[][]): Area {
    const [from, to] = this.selection();
    if (cells.flat().length === 1) return [from, to];
    const end = (axis: Axis, size: number, needed: number) =>
      to[axis] - from[axis] + 1 < size ? to[axis] : from[axis] + needed - 1;
    return [
      from,
      {
        row: end('row', this.size.rows, cells.length),
        column: end('column', this.size.columns, cells[0]?.length || 1),
      },
    ];
  }

  chooseAll(): void {
    const { rows, columns } = this.size;
    this.table
      .getRanges()[0]!
      .setBounds(this.cellAt(ORIGIN)!, this.cellAt({ row: rows - 1, column: columns - 1 })!);
  }

  /** Opens the first chosen cell for the letter whose key is being pressed, which replaces what the cell holds. */
  typeOver(): void {
    this.open('');
  }

  /** Opens the first chosen cell with what it holds, or what was being typed there. */
  open(text = this.isInterrupted ? this.lastTyped : undefined): void {
    const cell = this.cellAt(this.selection()[0]);
    if (!cell) return;
    this.opening = text;
    // Only what is near the rows in sight is in the page.
    if (!cell.getElement().isConnected) void cell.getRow().scrollTo('top', false);
    cell.edit(true);
  }

  /** Shows what the draft holds now. */
  refresh(): void {
    // Whoever takes his word back doesn't go on with it.
    this.isInterrupted = false;
    const { rows, columns } = this.neededSize();
    if (rows > this.size.rows || columns > this.size.columns) {
      this.size = { rows: Math.max(rows, this.size.rows), columns: Math.max(columns, this.size.columns) };
      return this.grow();
    }
    const { drawn } = this;
    this.drawn = this.draft.grid;
    for (const [index, row] of this.table.getRows().entries()) {
      if (drawn[index] === this.drawn[index]) continue;
      const shown = row.getData() as Record<string, string>;
      const cells = this.textsOf(index).map((text, column) => [columnName(column), text] as const);
      const changed = cells.filter(([name, text]) => text !== shown[name]);
      // Each row that is updated is measured, too, which takes long in a long sheet.
      if (changed.length > 0) void row.update(Object.fromEntries(changed));
    }
  }

  /** All in one go: between two turns, the next letter would go into the first cell, which a new sheet chooses. */
  private grow(): void {
    const holder = this.holder!;
    const { scrollTop: top, scrollLeft: left } = holder;
    const [from, to] = this.selection();
    const widths = this.columns().map((column) => column.getWidth());
    this.table.getSheet('').setData(this.texts());
    this.setWidths(widths);
    holder.scrollTo({ top, left });
    this.table.getRanges()[0]!.setBounds(this.cellAt(from)!, this.cellAt(to)!);
  }

  private columns() {
    return this.table.getColumns().slice(1);
  }

  private setWidths(widths: readonly number[]): void {
    for (const [index, column] of this.columns().entries()) {
      const width = widths[index] ?? WIDTH.least;
      if (width !== column.getWidth()) column.setWidth(width);
    }
  }

  /** So that nobody has to widen the column of his remarks each time that he comes back. */
  private neededWidths(): number[] {
    const lengths = Array.from({ length: this.size.columns }, (_column, column) =>
      this.draft.grid.reduce((most, { cells }) => Math.max(most, writeCell(cells[column]).length), 0),
    );
    return lengths.map((length) => Math.min(WIDTH.most, Math.max(WIDTH.least, (length + 3) * WIDTH.letter)));
  }

  private neededSize() {
    const used = sizeOf(this.draft.grid);
    const enough = (side: 'rows' | 'columns') =>
      Math.ceil((used[side] + SPARE) / GROWTH[side]) * GROWTH[side];
    return { rows: enough('rows'), columns: enough('columns') };
  }

  private texts(): string[][] {
    this.drawn = this.draft.grid;
    return Array.from({ length: this.size.rows }, (_row, row) => this.textsOf(row));
  }

  private textsOf(row: number): string[] {
    return Array.from({ length: this.size.columns }, (_cell, column) =>
      writeCell(this.draft.at({ row, column })),
    );
  }

  private cellAt({ row, column }: Place): CellComponent | undefined {
    return this.table.getRows()[row]?.getCells()[column + 1];
  }

  /** While a formula waits for a cell, a press names it, and a drag all that it passes. */
  private onPress(event: MouseEvent): void {
    const { type, target, buttons, shiftKey } = event;
    const { pointed } = this;
    if (!pointed || !(target instanceof Element) || target instanceof HTMLInputElement) return;
    // Who widens the column for what he types goes on typing.
    if (target.matches('.tabulator-col-resize-handle')) return event.preventDefault();
    // Who presses the scroll bar goes on typing, too.
    if (target !== this.holder && !pointed.isAwaited()) return;
    event.preventDefault();
    event.stopPropagation();
    const isDrag = type === 'mousemove';
    const row = target.closest<HTMLElement>('.tabulator-row');
    if (!row || buttons !== 1 || (isDrag && !pointed.isPointing())) return;
    const cell = this.table
      .getRow(row)
      .getCells()
      .find((one) => one.getElement().contains(target));
    const isOther = cell && placeOf(cell).column >= 0 && !cell.getElement().matches('.tabulator-editing');
    if (isOther) this.point(placeOf(cell), isDrag || shiftKey);
  }

  private point(to: Place, isMore: boolean): void {
    const cell = this.cellAt(to);
    if (!cell) return;
    this.mark(placesIn(this.pointed!.point(to, isMore)));
    cell.getElement().scrollIntoView({ block: 'nearest', inline: 'nearest' });
  }

  /** Shows which cells a formula has just been given. */
  private mark(places: Place[]): void {
    for (const element of this.marked) element.classList.remove('sheet-editor__pointed');
    this.marked = places.flatMap((place) => this.cellAt(place)?.getElement() ?? []);
    for (const element of this.marked) element.classList.add('sheet-editor__pointed');
  }

  /** An element, since the library would take a text for markup. */
  private drawCell(cell: CellComponent): HTMLElement {
    const isNumber = typeof this.draft.at(placeOf(cell))?.value === 'number';
    // The sheet takes the keys. Who came to it backwards would find himself at its last cell.
    cell.getElement().tabIndex = -1;
    const className = isNumber ? 'sheet-editor__number' : '';
    return Object.assign(document.createElement('div'), {
      className,
      textContent: String(cell.getValue() ?? ''),
    });
  }

  private createInput(
    cell: CellComponent,
    onRendered: (run: () => void) => void,
    close: () => void,
  ): HTMLElement {
    const place = placeOf(cell);
    const former = writeInput(this.draft.at(place));
    const isTypedOver = this.opening === '';
    const input = Object.assign(document.createElement('input'), { value: this.opening ?? former });
    this.opening = undefined;
    input.ariaLabel = cellName(place);
    const pointed = new PointedCells(input, place);
    this.pointed = pointed;
    let isOpen = true;
    // An accent may have been given up before its letter came.
    let isChanged = false;
    input.addEventListener('input', () => (isChanged = true));
    const end = (keeps: boolean) => {
      if (!isOpen) return;
      isOpen = false;
      this.lastTyped = input.value;
      this.pointed = undefined;
      this.mark([]);
      close();
      if (keeps && isChanged && input.value !== former) this.handlers.type(place, input.value);
    };
    onRendered(() => {
      input.focus({ preventScroll: true });
      // It may be half under the numbers of the rows.
      cell.getElement().scrollIntoView({ block: 'nearest', inline: 'nearest' });
    });
    input.addEventListener('blur', ({ relatedTarget: next }) => {
      const holder = this.holder!;
      // Who looks something up in another window isn't done yet.
      if (document.activeElement === input) return;
      if (!(next instanceof Node)) {
        end(true);
        this.isInterrupted = true;
        return;
      }
      if (holder.contains(next)) return end(true);
      // With the edit, the library would take the focus back from the field that was pressed, and its text.
      const endWithoutFocus = () => {
        holder.inert = true;
        end(true);
        holder.inert = false;
        // In another field he has ended his word.
        this.isInterrupted = next instanceof HTMLButtonElement;
      };
      next.addEventListener('focusin', endWithoutFocus, { once: true });
    });
    input.addEventListener('keydown', (event) => {
      const { key } = event;
      if (event.isComposing) return event.stopPropagation();
      if (key === 'Enter' && (event.altKey || event.ctrlKey || event.metaKey)) {
        // In other spreadsheets this begins a line, and the dialog would take it for its button. Here a cell holds one.
        event.preventDefault();
        event.stopPropagation();
        document.execCommand('insertText', false, ' ');
        return;
      }
      // These go on to the sheet, which moves to the next cell.
      const leaves = /^(Enter|Tab|ArrowUp|ArrowDown)$/.test(key) || (isTypedOver && key.startsWith('Arrow'));
      if ((leaves || !former) && key.startsWith('Arrow') && pointed.isAwaited()) {
        event.preventDefault();
        event.stopPropagation();
        this.point(pointed.next(key), event.shiftKey);
        return;
      }
      if (leaves) return end(true);
      event.stopPropagation();
      if (key === 'Escape') end(false);
    });
    return input;
  }
}
