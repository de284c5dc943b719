import { hashtagValueRegExpModel } from '@/lib/helpers/helpers-string';

/** A text and the place in it where the user writes. */
export interface Writing {
  text: string;
  cursor: number;
}

const VALUE = hashtagValueRegExpModel().slice(0, -1);
const WORD_START = new RegExp(`#?${VALUE}*$`);
const WORD_END = new RegExp(`^${VALUE}*`);

/** Where the word under the cursor begins and ends. A "#" behind the cursor belongs to the next one. */
function wordBounds({ text, cursor }: Writing): [start: number, end: number] {
  const end = cursor + WORD_END.exec(text.slice(cursor))![0].length;
  return [text.slice(0, cursor).search(WORD_START), end];
}

/** The value of the hashtag under the cursor, as far as it is written; nothing when there is none. */
export function hashtagAt(writing: Writing): string | undefined {
  const word = writing.text.slice(...wordBounds(writing));
  return word.startsWith('#') ? word.slice(1) : undefined;
}

/** Whether a term would cut a word in two. */
export function isCursorOnATerm(writing: Writing): boolean {
  const [start, end] = wordBounds(writing);
  return start < writing.cursor && writing.cursor < end;
}

/** Puts a term at the cursor, or behind the word that it is in; blanks only where there are none. */
export function addTerm(writing: Writing, term: string, leftSpace: boolean, rightSpace: boolean): Writing {
  const { text } = writing;
  const at = isCursorOnATerm(writing) ? wordBounds(writing)[1] : writing.cursor;
  const before = text.slice(0, at) + (leftSpace && /[^( ]$/.test(text.slice(0, at)) ? ' ' : '') + term;
  const after = (rightSpace && /^[^) ]/.test(text.slice(at)) ? ' ' : '') + text.slice(at);
  return { text: before + after, cursor: before.length };
}

/** Completes the hashtag under the cursor, or adds one. */
export function takeHashtag(writing: Writing, value: string): Writing {
  const name = `#${value}`;
  if (hashtagAt(writing) === undefined) return addTerm(writing, name, true, true);
  const [start, end] = wordBounds(writing);
  const before = writing.text.slice(0, start) + name;
  return { text: before + writing.text.slice(end), cursor: before.length };
}
