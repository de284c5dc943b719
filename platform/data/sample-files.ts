import { readFileSync } from 'node:fs';
import { join } from 'node:path';

/* Files that show something when they are opened. */

/** The id of the one video that the media store begins with. */
export const SAMPLE_VIDEO = 'sample-video';

const latin = (text: string) =>
  text
    .replace(/[’‘]/g, "'")
    .replace(/[“”«»]/g, '"')
    .replace(/[–—]/g, '-')
    .replace(/€/g, 'EUR')
    .replace(/[^\u0020-\u00FF]/g, ' ');

function lines(text: string, length: number): string[] {
  const result = [''];
  for (const word of text.split(/\s+/)) {
    if (result.at(-1)!.length + word.length > length) result.push('');
    result[result.length - 1] += `${word} `;
  }
  return result;
}

/** How many lines a sheet has room for. */
const SHEET = 42;

/** A heading and a text, on as many pages as they take. */
export function pdf(title: string, text: string): Buffer {
  const escape = (line: string) => latin(line).replace(/[\\()]/g, '\\$&');
  const write = (rows: string[]) => rows.map((line) => `(${escape(line)}) Tj T*`);
  const rows = text.split('\n').flatMap((line) => lines(line, 88));
  const sheets = Array.from({ length: Math.max(1, Math.ceil(rows.length / SHEET)) }, (_, index) =>
    [
      'BT /F1 16 Tf 56 780 Td 20 TL',
      ...(index === 0 ? write(lines(title, 58)) : []),
      '/F1 11 Tf 16 TL T*',
      ...write(rows.slice(index * SHEET, (index + 1) * SHEET)),
      'ET',
    ].join('\n'),
  );
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    `<</Type/Pages/Kids[${sheets.map((_, index) => `${4 + 2 * index} 0 R`).join(' ')}]/Count ${sheets.length}>>`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica/Encoding/WinAnsiEncoding>>',
    ...sheets.flatMap((content, index) => [
      `<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents ${5 + 2 * index} 0 R/Resources<</Font<</F1 3 0 R>>>>>>`,
      `<</Length ${content.length}>>stream\n${content}\nendstream`,
    ]),
  ];
  let file = '%PDF-1.4\n';
  const offsets = objects.map((object, index) => {
    const offset = file.length;
    file += `${index + 1} 0 obj${object}endobj\n`;
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  const start = file.length;
  file += `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${offsets.join('')}trailer<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${start}\n%%EOF`;
  return Buffer.from(file, 'latin1');
}

const SECONDS = 20;

/** Wind turbines that turn, drawn for the purpose. */
export const video = (): Buffer => readFileSync(join(import.meta.dirname, 'sample-video.mp4'));

/** What two people say in a video, sentence by sentence. */
export function speech(text: string): object[] {
  const sentences = text.split(/(?<=[.?!])\s+/);
  const length = SECONDS / sentences.length;
  const segments = sentences.map((transcript, index) => ({
    start: index * length,
    end: (index + 1) * length,
    speaker_id: `speaker-${1 + (Math.floor(index / 2) % 2)}`,
    hypotheses: [{ transcript }],
  }));
  return [{ channels: [{ segments }] }];
}
