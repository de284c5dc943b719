/*
 * Checks how a list of records becomes a table: which attributes go on its sides, how their values
 * are grouped and ordered, and what cells and totals measure. Several tests share one small list
 * of sales and extend copies of it, so a change to its figures shifts results throughout.
 */
import { expect, it } from 'vitest';
import { amountsAsTexts, holdsAll, numericAttributes, pivot, proposeSides, valuesOf } from './pivot';

/**
 * France has two sales in 2026 to combine (5 + 7 = 12), and Spain has none, which must give null
 * even for a count.
 */
const records = [
  { Country: 'Spain', Year: 2025, Sales: 3 },
  { Country: 'France', Year: 2025, Sales: 4 },
  { Country: 'France', Year: 2026, Sales: 5 },
  { Country: 'France', Year: 2026, Sales: 7 },
];

it.each([
  [
    { method: 'count' } as const,
    [
      [1, 2],
      [1, null],
    ],
  ],
  [
    { method: 'sum', attribute: 'Sales' } as const,
    [
      [4, 12],
      [3, null],
    ],
  ],
  [
    { method: 'average', attribute: 'Sales' } as const,
    [
      [4, 6],
      [3, null],
    ],
  ],
])('sets attributes against each other by %j', (how, cells) => {
  expect(pivot(records, ['Country'], ['Year'], how)).toMatchObject({
    rows: [['France'], ['Spain']],
    columns: [['2025'], ['2026']],
    cells,
  });
});

// In a single record no value comes again, so the names stand together as rows. Year is a name
// because 2025 reads as a year, while 45 or 900 is a figure; a leading Rank stays though it is
// numeric.
it.each([
  [{ Country: 'Spain', Year: 2025, Sales: 3 }, { rows: ['Country', 'Year'] }],
  [{ Country: 'Spain', Sales: 3 }, { rows: ['Country'] }],
  [{ 2027: 'Rent', Budget: 900 }, { rows: ['2027'] }],
  // Years and weeks as names come before all others.
  [{ Country: 'Spain', 2024: 3, 2025: 4, Total: 7 }, { rows: ['Country'] }],
  [{ Name: 'Ann', 36: 35, 37: 28 }, { rows: ['Name'] }],
  [{ Town: 'Vigo', Area: 45, Rent: 900 }, { rows: ['Town'] }],
  [{ Day: '12/03/2026', What: 'Fair', Where: 'Lyon' }, { rows: ['Day', 'What', 'Where'] }],
  [{ Rank: 1, Town: 'Vigo', Rent: 900 }, { rows: ['Rank', 'Town'] }],
  [{ 2024: 3, 2025: 4 }, { rows: ['2024'] }],
])('proposes the names as sides, and not the figures: %j', (record, sides) => {
  expect(proposeSides([record])).toEqual(sides);
});

it('sets names against each other that come again, but never amounts', () => {
  expect(proposeSides(records)).toEqual({ rows: ['Country'], cols: ['Year'] });
  const spent = [
    { What: 'Travel', Amount: 45, Who: 'Ann' },
    { What: 'Meals', Amount: 12, Who: 'Bob' },
    { What: 'Travel', Amount: 30, Who: 'Bob' },
    { What: 'Meals', Amount: 20, Who: 'Ann' },
  ];
  // The format marks Amount as an amount and leaves What and Who. Without one, a number may name
  // something, so Amount takes part below.
  expect(proposeSides(spent, new Map([['Amount', '0 €']]))).toEqual({ rows: ['What'], cols: ['Who'] });
  expect(proposeSides(spent)).toEqual({ rows: ['What'], cols: ['Amount'] });
});

it.each([
  [{ rows: ['Country', 'Year'] }, false],
  [{ rows: ['Country'], cols: ['Year'] }, false],
  [{ rows: ['Country', 'Year', 'Sales'] }, true],
])('tells whether a table with the sides %j holds all of a list', (sides, expected) => {
  // By country and year, the two French sales of 2026 share a place: four records, three places.
  expect(holdsAll(records, sides, new Set())).toBe(expected);
  // Without the second sale of a year, a cross table says the same.
  expect(holdsAll(records.slice(0, 3), sides, new Set())).toBe(true);
  // A cross table has room for one attribute beside its sides, and Seller would be a second next
  // to Sales.
  expect(holdsAll([{ ...records[0], Seller: 'Ann' }], sides, new Set())).toBe(!('cols' in sides));
});

it('counts what sums up others in no total', () => {
  const total = { Country: 'Total', Sales: 19 };
  const sales = { method: 'sum', attribute: 'Sales' } as const;
  // The typed total keeps its own 19, as its row has nothing else to count, but the grand total is
  // 16 + 3 and not 38.
  expect(pivot([...records, total], ['Country'], [], sales, { summaries: new Set([total]) })).toMatchObject({
    cells: [[16], [3], [19]],
    columnTotals: [19],
    total: 19,
  });
  // Nor where it stands among them.
  const inSpain = { Country: 'Spain', City: 'Both', Sales: 3 };
  const about = { summaries: new Set([inSpain]) };
  expect(pivot([...records, inSpain], ['Country'], [], sales, about)).toMatchObject({ cells: [[16], [3]] });
});

it('measures only figures of one kind together', () => {
  const areAlike = (part: readonly { Country?: unknown }[]) =>
    new Set(part.map((one) => one.Country)).size < 2;
  const sales = { method: 'sum', attribute: 'Sales' } as const;
  // Each row has one country. 2025 mixes two, so its total is null, while 2026 is French only: 5 +
  // 7 = 12.
  expect(pivot(records, ['Country'], ['Year'], sales, { areAlike })).toMatchObject({
    rowTotals: [16, 3],
    columnTotals: [null, 12],
    total: null,
  });
});

it('puts values in their order, numbers by their size', () => {
  const values = ['Spain', 0.4, 10, 'B10', 0.125, '', -3, 'B9', -5];
  const sorted = valuesOf(
    values.map((Value) => ({ Value })),
    'Value',
  );
  // The empty text is compared as text: as the number 0 it would land between -3 and 0.125.
  expect(sorted).toEqual(['', '-5', '-3', '0.125', '0.4', '10', 'B9', 'B10', 'Spain']);
});

it.each([
  [['12/11/2025', '03/12/2025', '02/01/2026']],
  [['janvier', 'février', 'mars', 'avril', 'août']],
  [['Nov 2025', 'December 2025', 'Jan 2026']],
  [['1er mars', '2 mars', '12 mars', '3 avril']],
  [['', 'Monday', 'Tuesday', 'Sunday']],
  // Only a list of nothing but months is one.
  [['Bosch', 'Mars', 'Mattel', 'May']],
])('puts days and months in the order of time: %j', (values) => {
  // Sorted by character codes first, so that the order of time can't simply come from the input.
  const records = values.toSorted().map((When) => ({ When, Count: 1 }));
  const rowsOf = (some: typeof records) => pivot(some, ['When'], [], { method: 'count' }).rows.flat();
  expect(valuesOf(records, 'When')).toEqual(values);
  expect(rowsOf([...records, ...records])).toEqual(values);
  // A list of single days or towns is as its author has put it.
  expect(rowsOf(records)).toEqual(values.toSorted());
});

it('knows texts that were meant as amounts', () => {
  const records = [
    { City: 'Lyon', Budget: '15 k€', Day: '12 mai', Code: 'T1 2025', Sales: 1 },
    { City: 'Nice', Budget: '1 500 EUR', Day: '3 mai', Code: '2 A', Sales: '5 k€' },
    { City: 'Nice', Budget: 'none', Day: '3 mai', Code: 'B12', Sales: 7 },
  ];
  // Two of Budget's three texts are amounts, more than half. In Code only "2 A" looks like one,
  // Day holds dates, and Sales has enough numbers to be numeric.
  expect(amountsAsTexts(records)).toEqual(['1 500 EUR', '15 k€']);
});

it('works with attributes on one side only', () => {
  expect(pivot(records, ['Year'], [], { method: 'count' }).cells).toEqual([[2], [2]]);
});

it('totals are measured over the records, of which those without a number don’t count', () => {
  const gaps = [{ Country: 'Spain' }, ...records, { Country: 'Spain', Year: 2026, Sales: '' }];
  expect(numericAttributes(gaps)).toEqual(['Year', 'Sales']);
  // The total is 19 / 4 = 4.75, not the mean of the row averages. The first column is that of the
  // missing Year.
  expect(pivot(gaps, ['Country'], ['Year'], { method: 'average', attribute: 'Sales' })).toMatchObject({
    rowTotals: [16 / 3, 3],
    columnTotals: [null, 3.5, 6],
    total: 4.75,
  });
  expect(pivot(gaps, ['Country'], [], { method: 'share', attribute: 'Sales' }).rowTotals).toEqual([
    16 / 19,
    3 / 19,
  ]);
  const balance = [0.3, -0.1, -0.2].map((Sales) => ({ Sales }));
  // In binary the sum is about -2.8e-17, which rounds to -0, and toBe tells that from 0.
  expect(pivot(balance, [], [], { method: 'sum', attribute: 'Sales' }).total).toBe(0);
});
