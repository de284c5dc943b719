/* What people and pages wrote, without its markup. */

const CHARACTERS: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', nbsp: '\u00A0' };

/**
 * Decodes in one pass, so a doubly escaped text loses one level: "&amp;lt;" becomes "&lt;".
 */
export const decoded = (text: string) =>
  text.replace(/&(?:#(\d{1,5})|(\w+));/g, (whole, code: string | undefined, name: string) =>
    code ? String.fromCodePoint(Number(code)) : (CHARACTERS[name] ?? whole),
  );

/**
 * Tags are removed before decoding, so an escaped angle bracket survives as text.
 */
export const plainParagraphs = (markup: string) =>
  markup
    .split(/<\/(?:p|h\d|li|div)>/i)
    .map((piece) => decoded(piece.replace(/<[^>]*>/g, '')).trim())
    .filter(Boolean);
