import { expect, it } from 'vitest';
import { readWorkbook, sheetValues, writeCell } from './workbook';

it('changes the cells that were typed, and keeps everything else of a workbook', () => {
  const stored = {
    activeSheet: 'Plan',
    sheets: [
      {
        name: 'Plan',
        rows: [{ index: 1, height: 30, cells: [{ index: 2, value: 4, formula: 'A1*2', bold: true }] }],
      },
      { name: 'Second' },
    ],
  };
  const workbook = readWorkbook(JSON.stringify(stored));
  writeCell(workbook, 1, 2, '5,5');
  writeCell(workbook, 1, 0, '007');
  writeCell(workbook, 0, 1, 'Sales');
  writeCell(workbook, 3, 1, '');
  expect(workbook).toMatchObject({
    activeSheet: 'Plan',
    sheets: [
      {
        rows: [
          { index: 0, cells: [{ index: 1, value: 'Sales' }] },
          {
            index: 1,
            height: 30,
            cells: [
              { index: 0, value: '007' },
              { index: 2, value: 5.5, bold: true },
            ],
          },
          { index: 3, cells: [] },
        ],
      },
      { name: 'Second' },
    ],
  });
  expect(JSON.stringify(workbook)).not.toContain('formula');
  expect(sheetValues(workbook).slice(0, 2)).toEqual([
    [undefined, 'Sales', undefined],
    ['007', undefined, 5.5],
  ]);
});

it('starts a workbook with what is typed first', () => {
  const workbook = readWorkbook('');
  writeCell(workbook, 0, 0, 'Country');
  expect(sheetValues(workbook)).toEqual([['Country']]);
});
