import type { SheetCell } from '@/lib/helpers/pivotator';
import type { WidgetAttributes } from '@/corvex/models/widget/widget.model';

/* The stored form of workbooks. They hold more than is read here, such as colours; all of it is kept. */

export interface Cell extends SheetCell {
  /** What its value was computed by, without the "=". */
  formula?: string;
  /** How its number is written, such as "#,##0.00" or "0%". */
  format?: string;
}

interface Row {
  index?: number;
  cells?: Cell[];
}

export interface Workbook {
  sheets?: { name?: string; rows?: Row[] }[];
}

export interface SpreadsheetAttributes extends WidgetAttributes {
  /** A workbook as JSON. */
  spreadsheetContent?: string | null;
}

/** A sheet in which each row and each cell stands at its place. */
export type Grid = { cells: (Cell | undefined)[] }[];

/** A copy of the first sheet. */
export function gridOf({ sheets }: Workbook): Grid {
  const grid: Grid = [];
  for (const [place, { index = place, cells = [], ...looks }] of (sheets?.[0]?.rows ?? []).entries()) {
    const row: Grid[number] = { ...looks, cells: [] };
    for (const { index: column = 0, ...cell } of cells) row.cells[column] = cell;
    grid[index] = row;
  }
  return Array.from(grid, (row) => row ?? { cells: [] });
}

/** The workbook with another first sheet. What holds nothing is left out. */
export function withGrid(workbook: Workbook, grid: Grid): Workbook {
  const [first = { name: 'Sheet1' }, ...others] = workbook.sheets ?? [];
  const rows = grid.flatMap(({ cells, ...looks }, index) => {
    const kept = cells.flatMap((cell, column) =>
      cell && Object.keys(cell).length > 0 ? { index: column, ...cell } : [],
    );
    return kept.length + Object.keys(looks).length > 0 ? { index, ...looks, cells: kept } : [];
  });
  return { ...workbook, sheets: [{ ...first, rows }, ...others] };
}

/** How far the values of a sheet reach. */
export function sizeOf(grid: Grid): { rows: number; columns: number } {
  const widths = grid.map(({ cells }) => cells.findLastIndex((cell) => (cell?.value ?? '') !== '') + 1);
  return {
    rows: widths.findLastIndex(Boolean) + 1,
    columns: widths.reduce((most, width) => Math.max(most, width), 0),
  };
}
