/*
 * Builds small sheets by hand, turns them into records and passes these on to smartConf, which
 * looks only at the first record.
 */
import { expect, it } from 'vitest';
import { normalizeSheet, smartConf, type SheetCell } from './pivotator';

/**
 * An undefined value leaves a gap but keeps the numbering, so the 7 of Spain still has index 2 and
 * falls under "Sales".
 */
const row = (...values: SheetCell['value'][]) => ({
  cells: values.flatMap((value, index) => (value === undefined ? [] : { index, value })),
});

it('makes records of a sheet, and leaves out columns without a name', () => {
  const rows = [
    row('Country', '', 'Sales'),
    row('France', 'x', 5),
    { cells: [] },
    row('Spain', undefined, 7),
  ];
  const records = normalizeSheet({ rows });
  expect(records).toEqual([{ Country: 'France', Sales: 5 }, {}, { Country: 'Spain', Sales: 7 }]);
  expect(smartConf(records)).toEqual({ rows: ['Country'], cols: ['Sales'] });
});

it.each([
  [['Region', 2021], { rows: ['2021'], cols: ['Region'] }],
  [['Region'], { rows: ['Region'] }],
  [[], {}],
])('proposes how to look at the columns %j', (names, conf) => {
  expect(smartConf(normalizeSheet({ rows: [row(...names), row(...names.map(() => 1))] }))).toEqual(conf);
  expect(smartConf(normalizeSheet({ rows: [row(...names)] }))).toEqual({});
});
