/*
 * Checks how Calendar.formatTextField reads the text of a field.
 */
import { expect, it } from 'vitest';
import { Calendar } from './calendar';

// Text after the year's digits is ignored, and 31 February rolls over to 3 March.
it.each([
  ['15/08/2020 10:20:30', new Date(2020, 7, 15)],
  ['31/02/2021', new Date(2021, 2, 3)],
  ['2020-08-15', false],
  ['a/b/c', false],
])('reads %s', (text, date) => {
  expect(Calendar.formatTextField(text)).toEqual(date);
});

it("takes the server's empty date for today", () => {
  expect(Number(Calendar.formatTextField('00/00/0000'))).toBeGreaterThan(Date.now() - 60_000);
});
