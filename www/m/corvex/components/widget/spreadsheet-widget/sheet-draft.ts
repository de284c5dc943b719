import { kindOf, readOver, writeExactly, widen } from './figures';
import {
  cellName,
  evaluate,
  follow,
  FormulaError,
  placesOfFormula,
  shift,
  UNKNOWN,
  type Axis,
  type Place,
} from './formulas';
import { gridOf, withGrid, type Cell, type Grid, type Workbook } from './workbook';

/** From one corner to the other, both included. */
export type Area = [from: Place, to: Place];

/** Cells as they are copied from one of our sheets to another place. */
export interface Copied {
  area: Area;
  isCut: boolean;
  cells: Cell[][];
}

const MOST_STEPS = 100;

/** Cells as other spreadsheets copy them: one that holds a tab or a line break stands in quotes. */
export function readCopied(text: string): string[][] {
  const rows: string[][] = [[]];
  const cells = text.replace(/\r?\n$/, '').matchAll(/(?:"((?:[^"]|"")*)"|([^\t\n]*?))(\t|\r?\n|$)/g);
  for (const [, quoted, plain = '', end] of cells) {
    rows.at(-1)!.push(quoted?.replaceAll('""', '"') ?? plain);
    if (!end) break;
    if (end !== '\t') rows.push([]);
  }
  return rows;
}

/** A single cell that was copied fills all that are chosen. */
export function fill<T>(area: Area, cells: T[][]): T[][] {
  const [cell, ...others] = cells.flat();
  if (cell === undefined || others.length > 0) return cells;
  return placesOf(area).map((line) => line.map(() => cell));
}

/** The first sheet of a workbook while it is edited. Every change is one step, which can be taken back. */
export default class SheetDraft {
  grid: Grid;
  private readonly past: Grid[] = [];
  private future: Grid[] = [];
  /** The sheet as a cut has left it. */
  private afterCut?: Grid;

  constructor(private readonly workbook: Workbook) {
    this.grid = gridOf(workbook);
  }

  toWorkbook(): Workbook {
    return withGrid(this.workbook, this.grid);
  }

  at({ row, column }: Place): Cell | undefined {
    return this.grid[row]?.cells[column];
  }

  /** Types texts into the cells from one on. */
  write(from: Place, texts: readonly (readonly string[])[]): void {
    this.change(() => {
      for (const [down, line] of texts.entries()) {
        for (const [right, text] of line.entries())
          this.type({ row: from.row + down, column: from.column + right }, text);
      }
    });
  }

  /** Puts copied cells, with their formulas and formats, where an area begins. */
  paste(into: Area, { area: [from, last], isCut, cells }: Copied): void {
    const [to] = into;
    const isOne = cells.flat().length === 1;
    const wasCut = ({ row, column }: Place) =>
      row >= from.row && row <= last.row && column >= from.column && column <= last.column;
    // Until anything else is changed, the other formulas go with what was cut.
    const isMoved = isCut && this.grid === this.afterCut;
    this.change(() => {
      const way = { row: to.row - from.row, column: to.column - from.column };
      if (isMoved) for (const cell of this.cells()) cell.formula &&= follow(cell.formula, way, wasCut);
      for (const [down, line] of fill(into, cells).entries()) {
        for (const [right, cell] of line.entries()) {
          const place = { row: to.row + down, column: to.column + right };
          const first = isOne ? place : to;
          const by = { row: first.row - from.row, column: first.column - from.column };
          const formula = cell.formula && follow(cell.formula, by, isCut ? wasCut : undefined);
          // A copy is computed of other cells. What was cut keeps its value, which may be another spreadsheet's.
          const value = isCut || formula === cell.formula ? cell.value : undefined;
          this.put(place, formula ? { ...cell, formula, value } : { ...cell });
        }
      }
    });
  }

  cut(area: Area): void {
    this.clear(area);
    this.afterCut = this.grid;
  }

  clear(area: Area): void {
    this.change(() => {
      for (const place of placesOf(area).flat()) this.type(place, '');
      for (const { column } of placesOf(area)[0]!) {
        const cells = this.grid.flatMap((row) => row.cells[column] ?? []);
        // Where nothing is left, another table begins: its years are no euros.
        if (cells.every(({ value = '' }) => value === '')) for (const cell of cells) delete cell.format;
      }
    });
  }

  setFormat(area: Area, format: string): void {
    this.change(() => {
      for (const place of placesOf(area).flat()) {
        const { format: _former, ...cell } = this.at(place) ?? {};
        this.put(place, format ? { ...cell, format } : cell);
      }
    });
  }

  /** For other programs. */
  copy(area: Area): string {
    const quote = (text: string) => (/[\t\n"]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text);
    return placesOf(area)
      .map((line) => line.map((place) => quote(writeExactly(this.at(place)))).join('\t'))
      .join('\n');
  }

  cellsIn(area: Area): Cell[][] {
    return placesOf(area).map((line) => line.map((place) => this.at(place) ?? {}));
  }

  /** Inserts rows or columns, or deletes them when `count` is negative. */
  splice(axis: Axis, at: number, count: number): void {
    const apply = <T>(list: T[], create: () => T) =>
      at < list.length && list.splice(at, Math.max(0, -count), ...Array.from({ length: count }, create));
    this.change(() => {
      if (axis === 'row') apply(this.grid, () => ({ cells: [] }));
      else for (const { cells } of this.grid) apply(cells, () => undefined);
      for (const [row, { cells }] of this.grid.entries()) {
        for (const [column, cell] of cells.entries()) {
          if (cell?.formula) cell.formula = shift(cell.formula, axis, at, count, { row, column }[axis]);
        }
      }
    });
  }

  /** The first formula without a result, and the name of its failure. */
  findFailed(): { cell: string; failure: string } | undefined {
    for (const [row, { cells }] of this.grid.entries()) {
      for (const [column, cell] of cells.entries()) {
        const failure = cell?.formula && /^#([A-Z]+)/.exec(String(cell.value))?.[1];
        if (failure) return { cell: cellName({ row, column }), failure };
      }
    }
    return undefined;
  }

  canUndo(): boolean {
    return this.past.length > 0;
  }

  canRedo(): boolean {
    return this.future.length > 0;
  }

  undo(): void {
    this.go(this.past, this.future);
  }

  redo(): void {
    this.go(this.future, this.past);
  }

  private go(from: Grid[], to: Grid[]): void {
    if (from.length === 0) return;
    to.push(this.grid);
    this.grid = from.pop()!;
  }

  private change(apply: () => void): void {
    const before = this.grid;
    const content = JSON.stringify(this.toWorkbook());
    this.grid = structuredClone(before);
    apply();
    this.compute();
    // Whoever empties an empty cell has nothing to take back, and nothing to lose.
    if (JSON.stringify(this.toWorkbook()) === content) {
      this.grid = before;
      return;
    }
    if (this.past.push(before) > MOST_STEPS) this.past.shift();
    this.future = [];
  }

  private type(place: Place, text: string): void {
    const { value: _value, formula: _formula, ...looks } = this.at(place) ?? {};
    const typed = readOver(looks, text);
    const format = looks.format ?? (typed.formula && this.formatFor(typed.formula));
    this.put(place, { ...looks, ...(format && { format }), ...typed });
  }

  /** What is computed of euros are euros, unless amounts are counted, or divided by each other. */
  private formatFor(formula: string): string | undefined {
    if (/\/\s*[$(a-z]|\b(?:count|nb)\(/i.test(formula)) return undefined;
    return kindOf(placesOfFormula(formula).flatMap((place) => this.at(place) ?? [])).format;
  }

  private put({ row, column }: Place, cell: Cell): void {
    while (this.grid.length <= row) this.grid.push({ cells: [] });
    this.grid[row]!.cells[column] = cell;
  }

  private cells(): Cell[] {
    return this.grid.flatMap(({ cells }) => cells.filter((cell) => cell !== undefined));
  }

  private compute(): void {
    const results = new Map<Cell, FormulaError | undefined>();
    const valueOf = (cell?: Cell): Cell['value'] => {
      if (cell?.formula && !results.has(cell)) {
        // Whoever asks for it before it is done is part of a circle.
        results.set(cell, new FormulaError('#CIRC!'));
        try {
          cell.value = evaluate(cell.formula, (place) => valueOf(this.at(place)));
          results.set(cell, undefined);
        } catch (error) {
          const failure = error instanceof FormulaError ? error : new FormulaError('#VALUE!');
          // What another spreadsheet computed stays, where this one can't do it again. What another cell lacks is missing here, too.
          const isOwn = failure.message === UNKNOWN && ![...results.values()].includes(failure);
          const isForeign = isOwn && cell.value != null && cell.value !== UNKNOWN;
          if (!isForeign) cell.value = failure.message;
          results.set(cell, isForeign ? undefined : failure);
        }
      }
      const failure = cell && results.get(cell);
      if (failure) throw failure;
      return cell?.value;
    };
    for (const cell of this.cells()) {
      try {
        valueOf(cell);
      } catch {
        // The cell says it.
      }
      const { format, formula, value } = cell;
      // Whole euros may give cents, at once or once they are changed: 3.17 € mustn't read as 3 €.
      const hasCents = formula && typeof value === 'number' && !Number.isInteger(value);
      if (hasCents && format && /\p{Sc}/u.test(format)) cell.format = widen(format, 2);
    }
  }
}

function placesOf([from, to]: Area): Place[][] {
  const between = (axis: Axis) =>
    Array.from({ length: to[axis] - from[axis] + 1 }, (_, step) => from[axis] + step);
  return between('row').map((row) => between('column').map((column) => ({ row, column })));
}
