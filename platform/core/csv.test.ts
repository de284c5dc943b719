/*
 * Checks that the CSV reader copes with both separators, stray quotes and blank lines, and that
 * written files and older encodings read back.
 */
import { expect, it } from 'vitest';
import { decodeText, readCsv, writeCsv } from './csv';

// In the last case a comma comes first, yet each line holds a semicolon, so that one separates.
it.each([
  [
    'a, b ,c\r\n\r\nd,,\n',
    [
      ['a', 'b', 'c'],
      ['d', '', ''],
    ],
  ],
  ['"Lee, Ann","say ""hi""\nand go",', [['Lee, Ann', 'say "hi"\nand go', '']]],
  [
    '5" disk,"never closed\nb,c',
    [
      ['5" disk', '"never closed'],
      ['b', 'c'],
    ],
  ],
  [',,', [['', '', '']]],
  [
    '"Lee, Ann";a@b.c;;"so; what"\nBo;;;Paris, Lyon',
    [
      ['Lee, Ann', 'a@b.c', '', 'so; what'],
      ['Bo', '', '', 'Paris, Lyon'],
    ],
  ],
  [
    'Lee, Ann;a@b.c\r\nBo;b@b.c\r\n',
    [
      ['Lee, Ann', 'a@b.c'],
      ['Bo', 'b@b.c'],
    ],
  ],
])('reads %j', (text, lines) => {
  expect(readCsv(text)).toEqual(lines);
});

it('reads what it wrote, and the accents of an old spreadsheet', () => {
  const lines = [['Zoé "Z"', 'a,b', 'one\r\ntwo', '']];
  expect(readCsv(decodeText(Buffer.from(writeCsv(lines))))).toEqual(lines);
  // A lone E9 byte at the end is no valid UTF-8, so the windows-1252 fallback reads it.
  expect(decodeText(Buffer.from('Zoé', 'latin1'))).toBe('Zoé');
  expect(decodeText(Buffer.from('\ufeffZoé', 'utf16le'))).toBe('Zoé');
});
