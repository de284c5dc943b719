import { readOutside } from '@/lib/html';

/** What may stand around a table, line by line. */
const LINES = 'table, p, div, li, br';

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
  const lines = grid.map((line) => Array.from(line, (text = '') => text));
  return caption ? [...readLine(caption), ...lines] : lines;
}

/** Tables within tables only arrange a mail: the innermost ones hold its figures. */
function readPart(part: Node): string[][] {
  if (part instanceof HTMLTableElement && !part.querySelector('table')) return readTable(part);
  if (part instanceof Element && part.querySelector(LINES)) return [...part.childNodes].flatMap(readPart);
  return part instanceof Comment || part instanceof HTMLStyleElement ? [] : readLine(part);
}

/**
 * The cells that were copied from a page or a mail, of whose tables the plain text tells little: it has no place for merged
 * cells, leaves out empty ones, and writes the lines within a cell like rows. That of spreadsheets is right.
 */
export function readCopiedPage(markup: string, texts: string[][]): string[][] {
  if (!/<table\b/i.test(markup)) return texts;
  const cells = readPart(readOutside(markup));
  // Who drags a little beyond a cell copies the next one, too, as an empty one.
  const filled = cells.flat().filter(Boolean);
  if (filled.length === 1 && markup.includes('Apple-interchange-newline')) return [filled];
  const width = Math.max(...cells.map(({ length }) => length));
  const isRight = texts.length <= cells.length && texts.every(({ length }) => length === width);
  return isRight ? texts : cells;
}
