import { kindOf, readOver, writeExactly, widen } from './figures';
import {
  cellName,
  evaluate,
  follow,
  FormulaError,
  placesOfFormula,
  shift,
  UNKNOWN,
  usedBy,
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
const SUMS = /\b(?:sum|somme|average|moyenne|min|max)\(/i;
const FIGURE_AS_TEXT = /^(?:env\.?|ca\.?|[~≈+−-]|\s)*\d|\d\s*(?:\p{Sc}|eur)|\p{Sc}\s*\d/iu;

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

/** What was copied is repeated as often as it fits exactly into all that is chosen: one cell fills it. */
export function fill<T>(area: Area, cells: T[][]): T[][] {
  const places = placesOf(area);
  const [height, width] = [cells.length, cells[0]?.length ?? 0];
  const isWhole = width > 0 && cells.every(({ length }) => length === width);
  if (!isWhole || places.length % height > 0 || places[0]!.length % width > 0) return cells;
  return places.map((line, row) => line.map((_place, column) => cells[row % height]![column % width]!));
}

/**
 * The first sheet of a workbook while it is edited. Every change is one step, which can be taken back. It leaves the rows
 * that it doesn't concern as they are, and puts new ones in place of the others: a long sheet is quickly compared.
 */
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
    const wasCut = ({ row, column }: Place) =>
      row >= from.row && row <= last.row && column >= from.column && column <= last.column;
    // Until anything else is changed, the other formulas go with what was cut.
    const isMoved = isCut && this.grid === this.afterCut;
    this.change(() => {
      const way = { row: to.row - from.row, column: to.column - from.column };
      if (isMoved) this.rewriteFormulas((formula) => follow(formula, way, wasCut));
      for (const [down, line] of fill(into, cells).entries()) {
        for (const [right, cell] of line.entries()) {
          const place = { row: to.row + down, column: to.column + right };
          const source = {
            row: from.row + (down % cells.length),
            column: from.column + (right % cells[0]!.length),
          };
          const by = { row: place.row - source.row, column: place.column - source.column };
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
      // Where nothing is left, another table begins: its years are no euros.
      const isLeft = ({ column }: Place) =>
        this.grid.some(({ cells }) => (cells[column]?.value ?? '') !== '');
      const emptied = new Set(placesOf(area)[0]!.flatMap((place) => (isLeft(place) ? [] : place.column)));
      this.rewrite((cell, { column }) => {
        const { format, ...others } = cell;
        return format && emptied.has(column) ? others : cell;
      });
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
      at < list.length
        ? list.toSpliced(at, Math.max(0, -count), ...Array.from({ length: count }, create))
        : list;
    this.change(() => {
      if (axis === 'row') this.grid = apply(this.grid, () => ({ cells: [] }));
      else this.grid = this.grid.map((row) => ({ ...row, cells: apply(row.cells, () => undefined) }));
      /** At once, or behind other results: an average stands below the total. */
      const follows = (place: Place) =>
        count > 0 &&
        place[axis] >= at + count &&
        Array.from({ length: place[axis] - at - count }, (_, step) => at + count + step).every(
          (between) => this.at({ ...place, [axis]: between })?.formula,
        );
      this.rewriteFormulas((formula, place) => shift(formula, axis, at, count, () => follows(place)));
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

  /** The first text that a sum leaves out although it is a figure: "890 € HT", "dès 20 €", "18 m²". Names stand above. */
  findUnsummed(): string | undefined {
    const formulas = this.grid.flatMap(({ cells }) => cells.flatMap((cell) => cell?.formula ?? []));
    const isSummed = usedBy(formulas.filter((formula) => SUMS.test(formula)));
    for (const [row, { cells }] of this.grid.entries()) {
      for (const [column, cell] of cells.entries()) {
        const text = String(cell?.value ?? '');
        const isFigure = row > 0 && FIGURE_AS_TEXT.test(text) && Number.isNaN(Number(text));
        if (isFigure && isSummed({ row, column })) return text;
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
    this.grid = [...before];
    apply();
    this.compute();
    const longest = before.length > this.grid.length ? before : this.grid;
    // Whoever empties an empty cell has nothing to take back, and nothing to lose.
    if (longest.every((_row, index) => isSame(before[index], this.grid[index]))) {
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
    const cells = placesOfFormula(formula).flatMap((place) => this.at(place) ?? []);
    // Of a table that is pasted whole, other results aren't there yet.
    return kindOf(cells.map((cell) => (cell.formula ? { value: 0, ...cell } : cell))).format;
  }

  private put({ row, column }: Place, cell: Cell): void {
    while (this.grid.length <= row) this.grid.push({ cells: [] });
    const { cells, ...looks } = this.grid[row]!;
    const others = [...cells];
    others[column] = cell;
    this.grid[row] = { ...looks, cells: others };
  }

  /** Puts other cells in place of some. */
  private rewrite(change: (cell: Cell, place: Place) => Cell): void {
    this.grid = this.grid.map((line, row) => {
      const cells = line.cells.map((cell, column) => cell && change(cell, { row, column }));
      return cells.every((cell, column) => cell === line.cells[column]) ? line : { ...line, cells };
    });
  }

  private rewriteFormulas(change: (formula: string, place: Place) => string): void {
    this.rewrite((cell, place) => {
      const formula = cell.formula && change(cell.formula, place);
      return formula === cell.formula ? cell : { ...cell, formula };
    });
  }

  private compute(): void {
    const results = new Map<Cell, Cell['value'] | FormulaError>();
    const resultOf = (cell: Cell): Cell['value'] | FormulaError => {
      if (!cell.formula) return cell.value;
      if (!results.has(cell)) {
        // Whoever asks for it before it is done is part of a circle.
        results.set(cell, new FormulaError('#CIRC!'));
        try {
          results.set(cell, evaluate(cell.formula, valueAt));
        } catch (error) {
          const failure = error instanceof FormulaError ? error : new FormulaError('#VALUE!');
          // What another spreadsheet computed stays, where this one can't do it again. What another cell lacks is missing here, too.
          const isOwn = failure.message === UNKNOWN && ![...results.values()].includes(failure);
          const isForeign = isOwn && cell.value != null && cell.value !== UNKNOWN;
          results.set(cell, isForeign ? cell.value : failure);
        }
      }
      return results.get(cell);
    };
    const valueAt = (place: Place): Cell['value'] => {
      const cell = this.at(place);
      const result = cell && resultOf(cell);
      if (result instanceof FormulaError) throw result;
      return result;
    };
    this.rewrite((cell) => {
      if (!cell.formula) return cell;
      const result = resultOf(cell);
      const value = result instanceof FormulaError ? result.message : result;
      // Whole euros may give cents, at once or once they are changed: 3.17 € mustn't read as 3 €.
      const hasCents = typeof value === 'number' && !Number.isInteger(value);
      const format = hasCents && /\p{Sc}/u.test(cell.format ?? '') ? widen(cell.format!, 2) : cell.format;
      const isKept = value === cell.value && format === cell.format;
      return isKept ? cell : { ...cell, value, ...(format && { format }) };
    });
  }
}

/** Whether two rows are stored alike. */
function isSame(one?: Grid[number], other?: Grid[number]): boolean {
  const write = (row?: Grid[number]) => JSON.stringify(withGrid({}, row ? [row] : []));
  return one === other || write(one) === write(other);
}

function placesOf([from, to]: Area): Place[][] {
  const between = (axis: Axis) =>
    Array.from({ length: to[axis] - from[axis] + 1 }, (_, step) => from[axis] + step);
  return between('row').map((row) => between('column').map((column) => ({ row, column })));
}
