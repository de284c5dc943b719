import { readOutside } from '@/lib/html';

/** What may stand around a table, line by line. */
const LINES = 'table, tr, p, div, li, br';
/** What goes on with its line. */
const INLINE = 'a, b, strong, i, em, u, s, font, span, small, sub, sup, code, img';

const read = ({ textContent }: Node) => (textContent ?? '').replaceAll(/\s+/g, ' ').trim();
const readLine = (part: Node) => (read(part) ? [[read(part)]] : []);

/** Each cell at its place: a merged one takes several, and its text stands in the first. */
function readTable({ caption, rows }: HTMLTableElement): string[][] {
  const grid: string[][] = Array.from(rows, () => []);
  for (const [top, { cells }] of [...rows].entries()) {
    for (const cell of cells) {
      let left = 0;
      while (left in grid[top]!) left++;
      for (const line of grid.slice(top, top + (cell.rowSpan || 1)))
        for (let right = 0; right < cell.colSpan; right++) line[left + right] = '';
      grid[top]![left] = read(cell);
    }
  }
  const lines = grid.map((line) => Array.from(line, (text: string | undefined) => text ?? ''));
  return caption ? [...readLine(caption), ...lines] : lines;
}

/** Tables of others, or of a single cell, only arrange a mail: the innermost ones hold its figures. */
function readPart(part: Node): string[][] {
  const holdsCells =
    part instanceof Element && !part.querySelector('table') && part.querySelectorAll('td, th').length > 1;
  if (holdsCells && part instanceof HTMLTableElement) return readTable(part);
  if (holdsCells && part instanceof HTMLTableRowElement) return [Array.from(part.cells, read)];
  if (part instanceof Element && part.querySelector(LINES)) return [...part.childNodes].flatMap(readPart);
  return part instanceof Comment || part instanceof HTMLStyleElement ? [] : readLine(part);
}

/**
 * The cells that were copied from a page or a mail, of whose tables the plain text tells little: it has no place for merged
 * cells, leaves out empty ones, and writes the lines within a cell like rows. That of spreadsheets is right.
 */
export function readCopiedPage(markup: string, texts: string[][]): string[][] {
  if (!/<table\b/i.test(markup)) return texts;
  const page = readOutside(markup);
  for (const part of page.querySelectorAll(INLINE)) part.replaceWith(...part.childNodes);
  page.normalize();
  const cells = readPart(page);
  // Who drags a little beyond a cell copies the next one, too, as an empty one.
  const filled = cells.flat().filter(Boolean);
  if (filled.length === 1 && markup.includes('Apple-interchange-newline')) return [filled];
  const width = Math.max(...cells.map(({ length }) => length));
  const isRight = texts.length <= cells.length && texts.every(({ length }) => length === width);
  return isRight ? texts : cells;
}
