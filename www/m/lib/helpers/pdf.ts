/** A PDF file of one page, which a JPEG picture fills. Sizes are in pixels of the screen. */
export function pictureToPdf(
  jpeg: Uint8Array<ArrayBuffer>,
  picture: { width: number; height: number },
): Blob {
  // The screen has 96 pixels to the inch, a page 72 points.
  const [width, height] = [picture.width, picture.height].map((length) => (length * 0.75).toFixed(2));
  // A picture is drawn into a square of one by one unit; the matrix stretches that square over the
  // whole page.
  const drawing = `q ${width} 0 0 ${height} 0 0 cm /P Do Q`;
  // An object's number is its place in this list plus one, and references such as "5 0 R" rely on
  // it: whoever moves or inserts an entry must renumber them.
  const objects: (string | Uint8Array<ArrayBuffer>)[][] = [
    ['<</Type/Catalog/Pages 2 0 R>>'],
    ['<</Type/Pages/Kids[3 0 R]/Count 1>>'],
    [
      `<</Type/Page/Parent 2 0 R/MediaBox[0 0 ${width} ${height}]/Contents 4 0 R`,
      '/Resources<</XObject<</P 5 0 R>>>>>>',
    ],
    [`<</Length ${drawing.length}>>\nstream\n${drawing}\nendstream`],
    [
      `<</Type/XObject/Subtype/Image/Width ${picture.width}/Height ${picture.height}/ColorSpace/DeviceRGB`,
      `/BitsPerComponent 8/Filter/DCTDecode/Length ${jpeg.length}>>\nstream\n`,
      jpeg,
      '\nendstream',
    ],
  ];
  const parts: (string | Uint8Array<ArrayBuffer>)[] = ['%PDF-1.4\n'];
  const offsets = objects.map((object, index) => {
    // Offsets are in bytes, but `length` of a text counts characters, so the texts must stay
    // ASCII. The header has 9, so the first object begins at 9.
    const offset = parts.reduce((sum, { length }) => sum + length, 0);
    parts.push(`${index + 1} 0 obj\n`, ...object, '\nendobj\n');
    return offset;
  });
  const end = parts.reduce((sum, { length }) => sum + length, 0);
  // Each entry must take exactly 20 bytes, including the space before the line end.
  const table = offsets.map((offset) => `${String(offset).padStart(10, '0')} 00000 n \n`).join('');
  // Entry 0, the head of the free list, counts too: five objects make 6.
  const count = objects.length + 1;
  parts.push(
    `xref\n0 ${count}\n0000000000 65535 f \n${table}trailer\n<</Size ${count}/Root 1 0 R>>\nstartxref\n${end}\n%%EOF`,
  );
  return new Blob(parts, { type: 'application/pdf' });
}
