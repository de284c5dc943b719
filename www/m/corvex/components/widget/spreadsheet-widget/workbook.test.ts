/*
 * Pins down how cells are read, computed, edited and summed up, from typed text to the figures
 * that a page gets. Many tests type a block of texts into a new draft, one inner array per row
 * from the given cell on, then change it and compare what is written, stored or found. A draft
 * carries its state from call to call, so the order of steps within a test matters. The last tests
 * need no draft: they read stored content, and turn copied text and HTML into such blocks.
 */
import { expect, it } from 'vitest';
import { normalizeSheet } from '@/lib/helpers/pivotator';
import { readCopiedPage } from './copied-page';
import {
  formatsOf,
  isAmountAsText,
  kindOf,
  lackingPercentOf,
  mixedOf,
  namelessOf,
  readInput,
  readWorkbook,
  summariesOf,
  withNames,
  writeCell,
  writeInput,
} from './figures';
import { shift, type Place } from './formulas';
import SheetDraft, { readCopied, type Area } from './sheet-draft';

// Each row holds a text, its value in English and its value in French. "27,600" is grouped in
// English but has decimals in French, while "5,5" can't be a group and is 5.5 in both. A currency
// can decide: "-1.234" keeps its decimals in French, but "€ 1.500" is 1500 there. What would lose
// something as a number stays text, such as the zeros of "007" or the last of twenty digits.
it.each([
  ['27,600', 27_600, 27.6],
  ['1,234,567', 1_234_567, 1_234_567],
  ['27\u202f600,5', 27_600.5, 27_600.5],
  ['1,234.5', 1234.5, 1234.5],
  ['1.234,5', 1234.5, 1234.5],
  ['5,5', 5.5, 5.5],
  ['0,125', 0.125, 0.125],
  ['-1.234', -1.234, -1.234],
  ['12.3 %', 0.123, 0.123],
  ['7%', 0.07, 0.07],
  ['1 500,20\u202f€', 1500.2, 1500.2],
  ['€ 1.500', 1.5, 1500],
  ['$1,500', 1500, 1500],
  ['1,859 €', 1859, 1.859],
  ['-$1,500.50', -1500.5, -1500.5],
  ['-      500,00 €', -500, -500],
  ['-   €', 0, 0],
  ['$ -', 0, 0],
  ['$ (1,234.50)', -1234.5, -1234.5],
  ['($1,234)', -1234, -1234],
  ['(1,234.50)', -1234.5, -1234.5],
  ['- 40', -40, -40],
  ['-', '-', '-'],
  ['(2026)', '(2026)', '(2026)'],
  ['15 k€', '15 k€', '15 k€'],
  ['007', '007', '007'],
  ['+33612345678', '+33612345678', '+33612345678'],
  ['+12500000', 12_500_000, 12_500_000],
  ['1,2,3', '1,2,3', '1,2,3'],
  ['24.12.2026', '24.12.2026', '24.12.2026'],
  ['12345678901234567890', '12345678901234567890', '12345678901234567890'],
  ['', undefined, undefined],
])('reads "%s" in English and in French, and reads again what it writes', (text, en, fr) => {
  for (const [language, value] of Object.entries({ en, fr })) {
    const cell = readInput(text, language);
    // Both ways of writing, for the editor and for the page, have to give a text that is read as
    // the same value again; otherwise opening and leaving a cell could change it.
    const again = [writeInput(cell, language), writeCell(cell, language)].map(
      (written) => readInput(written, language).value,
    );
    expect([cell.value, ...again]).toEqual([value, value, value]);
  }
});

// Grouping follows the language, but the place of the currency, the space beside it and the last
// zero of "5.10" stay as typed. No-break spaces are replaced for the comparison only.
it('shows amounts as they were typed', () => {
  const amounts = ['1 500 €', '€ 20', '-$1,500.50', '5.10'];
  const written = amounts.map((text) => writeCell(readInput(text, 'en'), 'en').replaceAll('\u{A0}', ' '));
  expect(written).toEqual(['1,500 €', '€ 20', '-$1,500.50', '5.10']);
});

/**
 * Places count from zero, so row 0 and column 2 are C1.
 */
const A1 = { row: 0, column: 0 };
const C1 = { row: 0, column: 2 };

// A1 is 2, A2 is 3, B1 is a text and the formula stands in C1. A minus sign binds tighter than a
// power: 2 - 3 is -1, negated 1, squared 1, halved 0.5. SUM passes over the text (2 + 3 + 0.1),
// and AVERAGE over empty cells too: 2.5 / 3 is rounded to 0.83. An empty cell divides as 0,
// missing brackets at the end are added, and a name such as "constructor", which every object
// inherits, is no function.
it.each([
  ['=A1+A2*2', 8],
  ['=0.1+0.2', 0.3],
  ['=-(a1-A2)^2/2', 0.5],
  ['=sum(A1:B2, 10%)', 5.1],
  ['=ROUND(AVERAGE(A1:A9)/3; 2)', 0.83],
  ['=B1+1', '#VALUE!'],
  ['=A1/A9', '#DIV/0!'],
  ['=C1', '#CIRC!'],
  ['=alert(1)', '#NAME?'],
  ['=constructor(1)', '#NAME?'],
  ['=sum(A1,(A2*2', 8],
  ['=1)', '#NAME?'],
])('computes %s', (formula, value) => {
  const draft = new SheetDraft({});
  draft.write(A1, [['2', 'text', formula], ['3']]);
  // Compared exactly, so 0.1 + 0.2 must come out as 0.3, without the binary remainder.
  expect(draft.at(C1)?.value).toBe(value);
});

it('lets formulas follow their cells, and takes back step by step', () => {
  const draft = new SheetDraft({});
  draft.write(A1, [['1', '', '=SUM(A1:A3)', '=A3'], ['2'], ['4']]);
  const read = () =>
    draft.grid[0]!.cells.flatMap((cell) => (cell?.formula ? `${cell.formula} ${cell.value}` : []));
  // Two rows go in above the 2, which moves to A4, and the 4 to A5; the sum grows with its range
  // and stays 7.
  draft.splice('row', 1, 2);
  expect(read()).toEqual(['SUM(A1:A5) 7', 'A5 4']);
  draft.splice('column', 0, 1);
  // The row of the 4 goes: the range shrinks to 1 + 2, while the formula that pointed to that very
  // cell has lost it for good.
  draft.splice('row', 4, -1);
  expect(read()).toEqual(['SUM(B1:B4) 3', '#REF! #REF!']);
  // Three steps undo the three splices and leave the first write, so the formula that had become
  // an error has to come back whole.
  for (let step = 0; step < 3; step++) draft.undo();
  expect(read()).toEqual(['SUM(A1:A3) 7', 'A3 4']);
  // Another sheet's cells stay where they are.
  expect(shift('SUM(Second!$A$1:B2)+A2', 'row', 0, 1)).toBe('SUM(Second!$A$1:B2)+A3');
});

// The sum is computed again when a cell in its range changes, and must not quietly become 2 by
// passing over the failed cell.
it('a sum over a formula that fails fails with it', () => {
  const draft = new SheetDraft({});
  draft.write(A1, [['2', '=SUM(A1:A2)'], ['3']]);
  draft.write({ row: 1, column: 0 }, [['=A1xA1']]);
  expect(draft.grid[0]!.cells[1]!.value).toBe('#NAME?');
});

// The format of whole euros has no decimals, but results get two when they need them: 3.165 is
// written as 3.17 and 3 + 4.5 as 7.50. The 4.5 is typed without a currency and takes that of the 5
// € it replaces.
it('keeps the cents of what is computed of whole euros', () => {
  const draft = new SheetDraft({});
  draft.write(A1, [['3 €', '=A1*1.055', '=SUM(A1:A2)'], ['5 €']]);
  draft.write({ row: 1, column: 0 }, [['4.5']]);
  expect(draft.grid[0]!.cells.map((cell) => writeCell(cell, 'en'))).toEqual([
    '3\u{A0}€',
    '3.17\u{A0}€',
    '7.50\u{A0}€',
  ]);
});

it('sums up a row that is inserted just above the sum', () => {
  const draft = new SheetDraft({});
  draft.write(A1, [['1'], ['2'], ['=SUM(A1:A2)', '=SUM(A1:A2)'], ['=SUM(A1:A2)']]);
  // The new row lies just below the range A1:A2, where an insertion wouldn't otherwise widen it.
  // All three sums must take it in, so that the 4 makes 7 of 3, also for the one a row further
  // down.
  draft.splice('row', 2, 1);
  draft.write({ row: 2, column: 0 }, [['4']]);
  // Other results may stand below it.
  expect(draft.grid.slice(3).map(({ cells }) => cells.map((cell) => cell?.value))).toEqual([[7, 7], [7]]);
});

it('repeats what was copied where it fits into what is chosen', () => {
  const draft = new SheetDraft({});
  draft.write(A1, [['1', '2', '=A1+B1', '=A1*B1'], ['3', '4'], ['5', '6'], ['7']]);
  // One row of two cells is copied, C1 and D1. The first target is two by two, so it fits in
  // twice, and each row computes with its own A and B: 3 + 4 and 3 * 4, then 5 + 6 and 5 * 6.
  const area: Area = [C1, { row: 0, column: 3 }];
  const copied = { area, isCut: false, cells: draft.cellsIn(area) };
  draft.paste(
    [
      { row: 1, column: 2 },
      { row: 2, column: 3 },
    ],
    copied,
  );
  const results = () => draft.grid.map(({ cells }) => cells.slice(2).map((cell) => cell?.value));
  expect(results()).toEqual([[3, 2], [7, 12], [11, 30], []]);
  // Otherwise it stands there once.
  draft.paste(
    [
      { row: 3, column: 2 },
      { row: 3, column: 4 },
    ],
    copied,
  );
  // Three columns can't be filled evenly by two, so the copy is pasted once and the third stays
  // empty. B4 is empty and counts as 0: 7 + 0 and 7 * 0.
  expect(results()[3]).toEqual([7, 0]);
});

it('copies formulas for their new row, and amounts with their currency', () => {
  const draft = new SheetDraft({});
  const F1 = { row: 0, column: 5 };
  const copy = (area: Area, to: Place, isCut = false, last = to) => {
    // Taken before the cut, so that the paste gets the cells as they stood.
    const cells = draft.cellsIn(area);
    if (isCut) draft.cut(area);
    draft.paste([to, last], { area, isCut, cells });
  };
  const read = (row: number) =>
    draft.grid[row]!.cells.map((cell) => [cell?.formula, writeCell(cell, 'en')].filter(Boolean).join(' '));
  draft.write(A1, [['2', '4\u{A0}€', '=A1*$B$1'], ['3']]);
  copy([{ row: 0, column: 1 }, C1], { row: 1, column: 1 });
  expect(read(1)).toEqual(['3', '4\u{A0}€', 'A2*$B$1 12\u{A0}€']);
  // From C1 to D2 is one column and one row further, so A1 becomes B2, while $B$1 stays. B3 is
  // empty, yet the result of 0 keeps the currency.
  copy([C1, C1], { row: 1, column: 3 }, false, { row: 2, column: 3 });
  expect([read(1)[3], read(2)[3]]).toEqual(['B2*$B$1 16\u{A0}€', 'B3*$B$1 0\u{A0}€']);
  // Two columns to the left of A there is nothing to point to, so that reference is lost; the
  // fixed one beside it remains.
  copy([C1, C1], A1);
  expect(read(0)[0]).toBe('#REF!*$B$1 #REF!');
  // What is moved goes on with the same cells, and with those that are moved along.
  draft.write(A1, [['2', '5', '=SUM(A1:B1)+A2', '=$C1+A2']]);
  // A move differs from a copy: A1:B1 is moved along and becomes F1:G1, A2 isn't and stays as it
  // is, and D1, which is outside the move, now points to $H1 instead of $C1.
  copy([A1, C1], F1, true);
  expect(read(0).slice(3)).toEqual([
    '$H1+A2 13\u{A0}€',
    '',
    '2\u{A0}€',
    '5\u{A0}€',
    'SUM(F1:G1)+A2 10\u{A0}€',
  ]);
  // So does what only another spreadsheet can compute. A copy of it has no value of its own.
  const foreign = { formula: 'IF(A1>1,1,2)', value: 'yes' };
  const moved = new SheetDraft({});
  const area: Area = [A1, { row: 0, column: 1 }];
  // The formula follows the move from A1 to C1 either way. When cut, the cell keeps the value it
  // came with, as it can't be computed here; when copied, that value would belong to other cells,
  // so an error stands in its place.
  for (const isCut of [true, false]) {
    moved.paste([C1, C1], { area, isCut, cells: [[{ value: 3 }, foreign]] });
    expect(moved.at({ row: 0, column: 3 })).toEqual({
      formula: 'IF(C1>1,1,2)',
      value: isCut ? 'yes' : '#NAME?',
    });
  }
});

// A product with a plain number and a sum keep the currency; a quotient and a count have none.
// Unformatted results are written with fifteen significant digits.
it('writes what is computed of amounts as amounts', () => {
  const draft = new SheetDraft({});
  draft.write(A1, [['1,250.5 €', '3', '=A1*B1', '=A1/B1', '=A1/C1', '=COUNT(A1:B1)', '=B1+1', '=SUM(C1)']]);
  const written = draft.grid[0]!.cells.slice(2).map((cell) => writeCell(cell, 'en'));
  expect(written).toEqual([
    '3,751.50\u{A0}€',
    '416.833333333333',
    '0.333333333333333',
    '2',
    '4',
    '3,751.50\u{A0}€',
  ]);
});

// Emptying what is empty, or typing the same again, leaves nothing to take back. One undo
// therefore reaches the empty sheet after two equal writes.
it('takes only what changes something for a step', () => {
  const draft = new SheetDraft({});
  draft.clear([A1, C1]);
  draft.splice('row', 0, -1);
  expect(draft.canUndo()).toBe(false);
  draft.write(A1, [['1']]);
  draft.write(A1, [['1']]);
  draft.undo();
  expect([draft.at(A1), draft.canUndo()]).toEqual([undefined, false]);
});

it('keeps of a workbook whatever wasn’t typed over, and stores no empty cells', () => {
  const foreign = { index: 3, value: 9, formula: 'VLOOKUP(A1,Second!A:B,2)' };
  const cells = [{ index: 0, value: 1 }, { index: 2, value: 4, formula: 'A1*2', bold: true }, foreign];
  const stored = {
    activeSheet: 'Plan',
    sheets: [{ name: 'Plan', rows: [{ index: 1, height: 30, cells }] }, { name: 'Second' }],
  };
  const draft = new SheetDraft(stored);
  // The first cell is emptied and vanishes, the text 007 keeps its zeros, and 5.5 replaces the
  // value and the formula of its cell but not its bold. The formula not typed over keeps its
  // stored value. The empty text in the next row must not create a row.
  draft.write({ row: 1, column: 0 }, [['', '007', '5.5'], ['']]);
  const typed = [{ index: 1, value: '007' }, { index: 2, value: 5.5, bold: true }, foreign];
  expect(draft.toWorkbook()).toEqual({
    activeSheet: 'Plan',
    sheets: [{ name: 'Plan', rows: [{ index: 1, height: 30, cells: typed }] }, { name: 'Second' }],
  });
});

it('takes a bare number over a percentage for one', () => {
  const draft = new SheetDraft({});
  draft.write(A1, [['4 %', '4 %', '4 %', '4 %']]);
  // 5 over 4 % means 5%, not 500%. A unit of its own or a text wins over what stood there.
  draft.write(A1, [['5', '12.5', '$5', 'none']]);
  expect(draft.grid[0]!.cells.map((cell) => writeCell(cell, 'en'))).toEqual(['5%', '12.5%', '$5', 'none']);
  // What is copied and edited is a percentage, too.
  draft.write({ row: 0, column: 2 }, [[draft.copy([A1, A1])]]);
  expect([draft.at(C1)?.value, writeInput(draft.at(C1), 'fr')]).toEqual([0.05, '5\u{A0}%']);
});

it('forgets how the numbers of a column were written once all of it is emptied', () => {
  const draft = new SheetDraft({});
  const written = () => draft.grid[1]!.cells.map((cell) => writeCell(cell, 'en'));
  draft.write(A1, [['Rate'], ['4 %']]);
  const value = { row: 1, column: 0 };
  // The heading is still there, so the column isn't empty yet and the next 5 is a percentage. Only
  // when the heading goes as well is 2026 a plain number.
  draft.clear([value, value]);
  draft.write(value, [['5']]);
  expect(written()).toEqual(['5%']);
  draft.clear([A1, value]);
  draft.write(A1, [['Year'], ['2026']]);
  expect(written()).toEqual(['2026']);
});

it('keeps all that is typed over a number with fewer decimals, and its currency', () => {
  const draft = new SheetDraft({});
  draft.write(A1, [['1,500 €', '1,500', '1500€', '3 €', '5.10']]);
  draft.write(A1, [['12.5', '1500.5', '1,800', '5.10', '5.2']]);
  expect(draft.grid[0]!.cells.map((cell) => writeCell(cell, 'en'))).toEqual([
    '12.5\u{A0}€',
    '1,500.5',
    '1,800€',
    '5.10\u{A0}€',
    '5.2',
  ]);
});

// A zero fits in with percentages without a sign, a 3 doesn't. Among amounts of one currency, bare
// numbers are accepted and texts passed over; grouping and decimals are combined, so 1,500 € and
// 400.5 share a format with both. Different currencies share none.
it.each([
  [['12.5 %', '0.4 %', '0'], '0.0%'],
  [['12.5 %', '4 %', '0.0'], '0.0%'],
  [['12.5 %', '3'], undefined],
  [['1,500 €', '2000', '400.5', 'none'], '#,##0.00 €'],
  [['1500€', '2,000 €', '€ 5.50'], '#,##0.00€'],
  [['$5', '5 €'], undefined],
  [['2025', '2026', '7'], '0'],
  [['2025', '3000'], undefined],
  [['2025', '7.5'], undefined],
])('finds the format that the figures %j share', (texts, format) => {
  const draft = new SheetDraft({});
  draft.write(A1, [['Part'], ...texts.map((text) => [text])]);
  expect(formatsOf(draft.toWorkbook()).get('Part')).toBe(format);
});

// In Part, 20 is the one bare number beside two percentages, and 0 needs no sign. The other
// columns are left alone: Share has more bare numbers than percentages, Key figure has one of
// each, and Value has two bare numbers, so neither reading is clear.
it('names the number without "%" that takes it from its column', () => {
  const draft = new SheetDraft({});
  draft.write(A1, [
    ['Part', 'Share', 'Key figure', 'Value'],
    ['15 %', '4 %', '48', '87 %'],
    ['0', '=A2', '87 %', '12.5 %'],
    ['20', '7', '', '31 %'],
    ['5 %', '8', '', '48'],
    ['', '9', '', '3'],
  ]);
  const lacking = [...lackingPercentOf(draft.toWorkbook())];
  expect(lacking.map(([column, { value }]) => [column, value])).toEqual([['Part', 20]]);
});

// A bare number beside a currency adds no unit of its own, so Price has only the euro; beside a
// percentage it does, as the empty unit of Key figure shows. The text with a dollar sign in Price
// is no number and doesn't count.
it('knows the columns that mix units, and how each of their numbers is written', () => {
  const draft = new SheetDraft({});
  draft.write(A1, [
    ['Rent', 'Price', 'Key figure'],
    ['£80', '5 €', '4%'],
    ['1,500 €', '6', '1200'],
    ['7.5 €', '$ 7 or 8', 'n/a'],
  ]);
  const mixed = [...mixedOf(draft.toWorkbook())];
  expect(mixed.map(([name, cells]) => [name, kindOf(cells).units])).toEqual([
    ['Rent', ['£', '€']],
    ['Price', ['€']],
    ['Key figure', ['%', '']],
  ]);
  // Among amounts, a bare number is summed as one, and isn't written as one.
  expect(mixed[1]![1].slice(0, 2).map((cell) => kindOf([cell]).format)).toEqual(['0 €', '']);
  const rents = mixed[0]![1];
  expect(rents.map((cell) => kindOf([cell]).format)).toEqual(['£0', '#,##0 €', '0.0 €']);
  // A sum keeps the cents.
  expect(kindOf(rents.slice(1))).toEqual({ units: ['€'], format: '#,##0.0 €' });
});

// The first four texts name an amount in a currency but aren't read as numbers. "3 €" and "12 %"
// are numbers already, and the others lack a currency or a figure for it.
it('knows amounts that no sum counts', () => {
  const texts = [
    '1,2 M€',
    '$1.2M',
    '1 500 EUR',
    '3 millions €',
    '3 €',
    '12 %',
    '5 kg',
    'ISO 9001',
    'Euro 2028',
    'k€',
    '01 42 68',
  ];
  const uncounted = texts.filter((text) => isAmountAsText(readInput(text, 'fr')));
  expect(uncounted).toEqual(texts.slice(0, 4));
  const draft = new SheetDraft({});
  // The sum ends above the text with the amount, so nothing is missing from it. The next write
  // stretches the range over it, and then the text is named.
  draft.write(A1, [['2026'], ['3 €'], ['à voir'], ['890 € HT'], ['=SUM(A2:A3)']]);
  expect(draft.findUnsummed()).toBeUndefined();
  draft.write(A1, [['2026'], ['3 €'], ['à voir'], ['890 € HT'], ['=SUM(A1:A4)']]);
  expect(draft.findUnsummed()).toBe('890 € HT');
  draft.write({ row: 3, column: 0 }, [['environ 20 euros']]);
  expect(draft.findUnsummed()).toBe('environ 20 euros');
});

// A and D have content without a name; the 0 in D counts as content. C is empty throughout and
// isn't reported.
it('names the columns that the page can’t show', () => {
  const draft = new SheetDraft({});
  draft.write(A1, [['', 'Amount', '', ''], ['Rent', '5', '', '0'], ['Food']]);
  expect(namelessOf(draft.toWorkbook())).toEqual(['A', 'D']);
});

// The second and third Cost get a number, as records are keyed by name and would otherwise
// overwrite each other. The 8 has no name and is left out, and the plain 7 has no format to
// report.
it('keeps columns apart that have the same name', () => {
  const draft = new SheetDraft({});
  draft.write(A1, [
    ['Cost', 'Cost', '', 'Cost'],
    ['5 €', '7', '8', '4 %'],
  ]);
  const workbook = draft.toWorkbook();
  expect(normalizeSheet(withNames(workbook))).toEqual([{ Cost: 5, 'Cost (2)': 7, 'Cost (3)': 0.04 }]);
  expect([...formatsOf(workbook).keys()]).toEqual(['Cost', 'Cost (3)']);
});

// Rows hold a town, a rent and sometimes a year. A total may be a formula or typed, and typed
// shares may miss it by rounding: 33.3 + 66.6 is 99.9, not 100. A repeated total counts as well,
// and after it the adding starts anew, so 7 sums up Lille alone. Totals can also go by year, as 12
// + 20 and 13 + 22 do.
it.each([
  [
    ['Lyon', '12'],
    ['Paris', '20'],
    ['Together', '=SUM($B$2:B3)'],
    ['Mean', '=ROUND(AVERAGE(B2:B3),0)'],
  ],
  [
    ['Lyon', '33.3 %'],
    ['Paris', '66.6 %'],
    ['Total', '100 %'],
    ['Grand total', '100%'],
  ],
  [
    ['Lyon', '12'],
    ['Paris', '20'],
    ['Total', '32'],
    ['Total of both', '32'],
    ['Lille', '7'],
    ['Total of the north', '7'],
  ],
  [
    ['Lyon', '12', '2025'],
    ['Paris', '20', '2025'],
    ['Lyon', '13', '2026'],
    ['Paris', '22', '2026'],
    ['Total', '32', '2025'],
    ['Total', '35', '2026'],
  ],
  [
    ['Lyon', '12', '2025'],
    ['Lyon', '13', '2026'],
    ['Paris', '22', '2026'],
    ['Total', '12', '2025'],
    ['Total', '35', '2026'],
  ],
])('knows the rows that sum up others: %j, %j, %j and %j', (...rows) => {
  const draft = new SheetDraft({});
  draft.write(A1, [['Town', 'Rent'], ...rows]);
  // Positions count from the first row below the heading, which is 0.
  const expected = rows.flatMap(([name], row) => (/total|together|mean/i.test(name!) ? row : []));
  expect(summariesOf(draft.toWorkbook())).toEqual(expected);
});

// In each table either the name or a figure suggests a sum, but not both in a column that can be
// added up. In the first, Morvenne's 6 is 1 + 5, yet nothing in its name says so.
it('takes no figure for a sum that only looks like one', () => {
  const draft = new SheetDraft({});
  // A company may be called so, and a running total stands in a column of its own.
  draft.write(A1, [
    ['Company', 'Sales', 'So far'],
    ['Kelp', '1', '=SUM(B$2:B2)'],
    ['Total Energy', '5', '=SUM(B$2:B3)'],
    ['Morvenne', '6', '=SUM(B$2:B4)'],
  ]);
  expect(summariesOf(draft.toWorkbook())).toEqual([]);
  // Nor do years and ranks add up to anything.
  draft.write(A1, [
    ['Year', 'Company', 'Sales'],
    ['2026', 'Kelp', '1'],
    ['2026', 'Total Energy', '5'],
  ]);
  expect(summariesOf(draft.toWorkbook())).toEqual([]);
  draft.write(A1, [
    ['Rank', 'Company', 'Sales'],
    ['1', 'Kelp', '9'],
    ['2', 'Morvenne', '6'],
    ['3', 'Total', '5'],
    ['4', 'Totalvent', '4'],
  ]);
  expect(summariesOf(draft.toWorkbook())).toEqual([]);
  // Nor does a company that has nearly as many as those above it.
  const other = new SheetDraft({});
  // 12 + 15 is 27, and 22 is too far from it to be a matter of rounding.
  other.write(A1, [
    ['Name', 'Articles'],
    ['Kelp', '12'],
    ['Morvenne', '15'],
    ['Total', '22'],
  ]);
  expect(summariesOf(other.toWorkbook())).toEqual([]);
});

// Stored texts carry no language, so only those that mean the same in English and French become
// numbers. "1,500 €" would be 1500 or 1.5 and stays text, as do bare figures such as "2026".
it('reads stored texts as the numbers that they are in every language', () => {
  const values = ['1 500 €', '$1,500', '4 %', '1,500 €', '1 500', '2026', '15 k€'];
  const cells = values.map((value, index) => ({ index, value }));
  const content = JSON.stringify({ sheets: [{ rows: [{ cells }] }] });
  const read = readWorkbook(content).sheets![0]!.rows![0]!.cells!;
  expect(read.map(({ value }) => value)).toEqual([1500, 1500, 0.04, ...values.slice(3)]);
  // As names of columns, they are texts as they were written.
  expect(withNames(readWorkbook(content)).rows[0]!.cells![2]!.value).toBe('4%');
});

// Cells are split at tabs and rows at line ends, except within a quoted cell, where a doubled
// quote stands for one. A quote that doesn't open the cell is an ordinary character, and the last
// line end adds no row.
it('pastes what a spreadsheet has copied', () => {
  expect(readCopied('a\t"two\nlines ""x"""\r\n\t5"\t\r\n')).toEqual([
    ['a', 'two\nlines "x"'],
    ['', '5"', ''],
  ]);
});

// The markup tells which lines belong to one cell, which the plain text can't. Lines within a cell
// are joined by spaces, and merged cells leave empty ones, so that later columns stay in place.
// Tables inside others come out as rows of their own. What a spreadsheet has copied keeps its line
// break and its empty cell.
it.each([
  [
    'paragraphs and lines in cells',
    '<tr><th>Item</th><th>Price</th></tr><tr><td><p>Cards</p><p>blue</p></td><td>12<br>15</td></tr>',
    'Item\tPrice\nCards\n\nblue\n\n12\n15',
    [
      ['Item', 'Price'],
      ['Cards blue', '12 15'],
    ],
  ],
  [
    'merged cells',
    '<tr><td rowspan="2">2025</td><td>Lyon</td><td>3\n€</td></tr><tr><td>Paris</td><td>4 €</td></tr><tr><td colspan="2">Total</td><td>7 €</td></tr>',
    '2025\tLyon\t3 €\nParis\t4 €\nTotal\t7 €',
    [
      ['2025', 'Lyon', '3 €'],
      ['', 'Paris', '4 €'],
      ['Total', '', '7 €'],
    ],
  ],
  [
    'a table that arranges others',
    '<tr><td><p>Budget</p><table><tr><td><p>Cards</p></td><td><p>3 €</p></td></tr></table></td></tr>',
    'Budget\n\nCards\n\n3 €',
    [['Budget'], ['Cards', '3 €']],
  ],
  [
    'a table with another one in a cell',
    '<tr><th>Item</th><th>Price</th></tr><tr><td>Cards</td><td><table><tr><td><p>blue</p><p>red</p></td></tr></table></td></tr>',
    'Item\tPrice\nCards\t\nblue\n\nred',
    [['Item', 'Price'], ['Cards'], ['blue'], ['red']],
  ],
  ['a spreadsheet', '<tr><td>a<br>b</td><td></td></tr>', '"a\nb"\t\n', [['a\nb', '']]],
])('pastes what was copied from a page: %s', (_what, rows, text, cells) => {
  expect(readCopiedPage(`<table>${rows}</table>`, readCopied(text))).toEqual(cells);
});

// Inline tags don't split a text, but a line break starts a new row; styles and comments give
// none. The lone cell comes without the empty one beside it, which would otherwise overwrite a
// neighbour.
it('pastes the text around a copied table above and below it, and a single cell alone', () => {
  const table = '<table><tr><td><p>Cards</p></td><td><p>3 €</p></td></tr></table>';
  const around = `<style>p{}</style>Hello <b>you <i>two</i></b>,<br>see: ${table}<!--End--><p>Bye</p>`;
  const texts = readCopied('Hello you two,\nsee:\nCards\n\n3 €\n\nBye');
  expect(readCopiedPage(around, texts)).toEqual([['Hello you two,'], ['see:'], ['Cards', '3 €'], ['Bye']]);
  const beyond = '<table><tr><td>Cards</td><td></td></tr></table><br class="Apple-interchange-newline">';
  expect(readCopiedPage(beyond, readCopied('Cards\t'))).toEqual([['Cards']]);
});
