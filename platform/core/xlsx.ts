/*
 * Writes lines of texts and numbers as an Excel workbook, without a library for either the XML or
 * the archive. `writeXlsx` builds the five parts that a workbook of one sheet needs, and `zip`
 * packs them uncompressed in memory.
 */
import { crc32 } from 'node:zlib';
import { escapeHtml } from './web';

const SCHEMAS = 'http://schemas.openxmlformats.org';
const SHEETS = 'application/vnd.openxmlformats-officedocument.spreadsheetml';

export const XLSX_TYPE = `${SHEETS}.sheet`;

/** Numbers of the given sizes in bytes, the lowest byte first. */
const fields = (...values: [value: number, size: number][]) =>
  Buffer.concat(
    values.map(([value, size]) => {
      const bytes = Buffer.alloc(size);
      bytes.writeUIntLE(value, 0, size);
      return bytes;
    }),
  );

/** An archive whose files are stored as they are. */
function zip(files: Record<string, string>): Buffer {
  // Each file is written twice: as an entry with its content, and as a line of the directory that
  // closes the archive.
  const [entries, directory]: [Buffer[], Buffer[]] = [[], []];
  let offset = 0;
  for (const [path, text] of Object.entries(files)) {
    const [name, content] = [Buffer.from(path), Buffer.from(text)];
    // Both records share these 26 bytes. The content's length stands twice because its packed and
    // unpacked sizes are equal. The four bytes of the name's length also cover the length of the
    // extra field, which stays zero.
    const head = fields(
      [20, 2],
      [0, 6],
      [0x21, 2],
      [crc32(content), 4],
      [content.length, 4],
      [content.length, 4],
      [name.length, 4],
    );
    entries.push(Buffer.concat([fields([0x04034b50, 4]), head, name, content]));
    directory.push(
      Buffer.concat([fields([0x02014b50, 4], [20, 2]), head, Buffer.alloc(10), fields([offset, 4]), name]),
    );
    // The first entry has 30 bytes of header and a name of 19, so the second starts at 49 plus the
    // length of the first content. After the loop, this is where the directory begins.
    offset += entries.at(-1)!.length;
  }
  const [list, count] = [Buffer.concat(directory), entries.length];
  const end = fields([0x06054b50, 4], [0, 4], [count, 2], [count, 2], [list.length, 4], [offset, 4], [0, 2]);
  return Buffer.concat([...entries, list, end]);
}

/**
 * The id must stay the one that `r:id` names in the workbook. Targets are relative to the folder
 * of the part they belong to.
 */
const relation = (type: string, target: string) =>
  `<Relationships xmlns="${SCHEMAS}/package/2006/relationships"><Relationship Id="r1" Type="${SCHEMAS}/officeDocument/2006/relationships/${type}" Target="${target}"/></Relationships>`;

/**
 * Texts stand in the cell itself, which saves a part for shared strings; “12” given as a string
 * stays text.
 */
const cell = (value: string | number) =>
  typeof value === 'number'
    ? `<c><v>${value}</v></c>`
    : `<c t="inlineStr"><is><t>${escapeHtml(value)}</t></is></c>`;

/** A workbook of one sheet. */
export const writeXlsx = (lines: readonly (readonly (string | number)[])[]) =>
  zip({
    '[Content_Types].xml': `<Types xmlns="${SCHEMAS}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/xl/workbook.xml" ContentType="${XLSX_TYPE}.main+xml"/><Override PartName="/xl/sheet.xml" ContentType="${SHEETS}.worksheet+xml"/></Types>`,
    '_rels/.rels': relation('officeDocument', 'xl/workbook.xml'),
    'xl/_rels/workbook.xml.rels': relation('worksheet', 'sheet.xml'),
    'xl/workbook.xml': `<workbook xmlns="${SCHEMAS}/spreadsheetml/2006/main" xmlns:r="${SCHEMAS}/officeDocument/2006/relationships"><sheets><sheet name="Export" sheetId="1" r:id="r1"/></sheets></workbook>`,
    'xl/sheet.xml': `<worksheet xmlns="${SCHEMAS}/spreadsheetml/2006/main"><sheetData>${lines.map((values) => `<row>${values.map(cell).join('')}</row>`).join('')}</sheetData></worksheet>`,
  });
