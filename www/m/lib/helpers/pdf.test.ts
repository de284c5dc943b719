/*
 * Reads the file back as a binary string, where one character is one byte, so that the offsets
 * written in its table can be used directly as positions in the text.
 */
import { expect, it } from 'vitest';
import { pictureToPdf } from './pdf';

it('says where each part of the file begins', async () => {
  const file = pictureToPdf(new Uint8Array([255, 216, 200, 217]), { width: 400, height: 200 });
  const text = await new Promise<string>((resolve) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.readAsBinaryString(file);
  });
  const table = text.slice(Number(/startxref\n(\d+)/.exec(text)![1]));
  const offsets = [...table.matchAll(/(\d{10}) 00000 n/g)].map(([, offset]) => Number(offset));
  expect(offsets.map((offset) => text.slice(offset, offset + 7))).toEqual(
    [1, 2, 3, 4, 5].map((id) => `${id} 0 obj`),
  );
  // 400 * 0.75 and 200 * 0.75.
  expect(text).toContain('/MediaBox[0 0 300.00 150.00]');
});
