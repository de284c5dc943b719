import type { SheetCell } from '@/lib/helpers/pivotator';
import type { WidgetAttributes } from '@/corvex/models/widget/widget.model';

/* The stored form of workbooks. They hold more than is read here, such as colours; all of it is kept. */

interface Row {
  index?: number;
  cells?: (SheetCell & { formula?: string })[];
}

export interface Workbook {
  sheets?: { name?: string; rows?: Row[] }[];
}

export interface SpreadsheetAttributes extends WidgetAttributes {
  /** A workbook as JSON. */
  spreadsheetContent?: string | null;
}

export const readWorkbook = (content?: string | null): Workbook =>
  content ? (JSON.parse(content) as Workbook) : {};

/** The values of the first sheet, where they stand in it. */
export function sheetValues({ sheets }: Workbook): SheetCell['value'][][] {
  const cells = (sheets?.[0]?.rows ?? []).flatMap((row, place) =>
    (row.cells ?? []).map(({ index = 0, value }) => ({ row: row.index ?? place, column: index, value })),
  );
  const sizeOf = (places: number[]) => Math.max(-1, ...places) + 1;
  const height = sizeOf(cells.map(({ row }) => row));
  const width = sizeOf(cells.map(({ column }) => column));
  const values = Array.from({ length: height }, () => Array<SheetCell['value']>(width).fill(undefined));
  for (const { row, column, value } of cells) values[row]![column] = value;
  return values;
}

/** A typed number is one, also with a decimal comma; "007" is a text. */
export function readInput(text: string): SheetCell['value'] {
  const trimmed = text.trim();
  return /^-?(0|[1-9]\d*)([.,]\d+)?$/.test(trimmed) ? Number(trimmed.replace(',', '.')) : trimmed;
}

/** Puts what was typed into the first sheet. */
export function writeCell(workbook: Workbook, rowIndex: number, index: number, text: string): void {
  const [sheet = {}] = (workbook.sheets ??= [{ name: 'Sheet1' }]);
  const rows = (sheet.rows ??= []);
  let row = rows.find((other, place) => (other.index ?? place) === rowIndex);
  if (!row) {
    row = { index: rowIndex, cells: [] };
    const next = rows.findIndex((other, place) => (other.index ?? place) > rowIndex);
    rows.splice(next < 0 ? rows.length : next, 0, row);
  }
  const cells = (row.cells ??= []);
  const value = readInput(text);
  const cell = cells.find((other) => other.index === index);
  if (cell) {
    cell.value = value;
    delete cell.formula;
  } else if (value !== '') {
    const next = cells.findIndex((other) => other.index! > index);
    cells.splice(next < 0 ? cells.length : next, 0, { index, value });
  }
}
