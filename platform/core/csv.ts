/** A quoted value, or a plain one, with what ends it. French spreadsheets write semicolons. */
const FIELDS = {
  ',': /(?:[ \t]*"((?:[^"]|"")*)"[ \t]*|([^,\r\n]*))(,|\r\n|\n|\r|$)/g,
  ';': /(?:[ \t]*"((?:[^"]|"")*)"[ \t]*|([^;\r\n]*))(;|\r\n|\n|\r|$)/g,
};
const QUOTED = /"(?:[^"]|"")*"/g;

/** How a text file is written: spreadsheets still save in the old Windows encoding, or in one with two bytes a letter. */
export function encodingOf(file: ArrayBuffer | Uint8Array): string {
  const [first, second] = new Uint8Array(file);
  if (first === 0xff && second === 0xfe) return 'utf-16le';
  try {
    new TextDecoder('utf-8', { fatal: true }).decode(file);
    return 'utf-8';
  } catch {
    return 'windows-1252';
  }
}

/** The text of a file, without its byte-order mark. */
export const decodeText = (file: ArrayBuffer | Uint8Array): string =>
  new TextDecoder(encodingOf(file)).decode(file);

/** A name may hold a comma where semicolons separate: these stand in each line. */
function separatorOf(text: string): keyof typeof FIELDS {
  const bare = text.replaceAll(QUOTED, '');
  const lines = bare.split(/[\r\n]+/).filter((line) => line.trim());
  return lines.every((line) => line.includes(';')) || /[,;]/.exec(bare)?.[0] === ';' ? ';' : ',';
}

/** The values of each line that isn't blank. A quoted value may hold commas, line breaks and doubled quotes. */
export function readCsv(text: string, separator = separatorOf(text)): string[][] {
  const lines: string[][] = [];
  let values: string[] = [];
  for (const [, quoted, plain = '', end] of text.matchAll(FIELDS[separator])) {
    values.push(quoted?.replaceAll('""', '"') ?? plain.trim());
    if (end === separator) continue;
    if (values.length > 1 || values[0]) lines.push(values);
    values = [];
  }
  return lines;
}

/** With a byte-order mark, by which spreadsheets know how to read the accents. */
export function writeCsv(lines: readonly (readonly string[])[], separator = ','): string {
  const quoted = (value: string) => `"${value.replaceAll('"', '""')}"`;
  return `\uFEFF${lines.map((values) => `${values.map(quoted).join(separator)}\r\n`).join('')}`;
}

/** A spreadsheet would run a cell that begins like a formula. */
export const harmless = (text: string) => text.replace(/^[=+\-@]/, "'$&");
