import type { Call } from '../core/call';
import { foldText } from '../core/fold-text';
import { words } from '../core/words';
import type { CapturedDocument } from '../data/captured';
import type { TermList } from '../data/lists';
import { noteJob } from './jobs';

/* A document that holds a term of an active list gets the list's hashtags. None is ever taken away again. */

/** With a blank on either side of each word, so that "rail" isn't found in "trail". */
export const spaced = (text: string) =>
  ` ${
    foldText(text)
      .match(/[\p{L}\p{N}]+/gu)
      ?.join(' ') ?? ''
  } `;

/** Answers whether the document got a hashtag that it didn't have. */
function give(list: TermList, document: CapturedDocument): boolean {
  const missing = list.hashtags.filter((id) => !document.hashtags.includes(id));
  if (!list.activeAutoHashtags || missing.length === 0) return false;
  const { title, summary, body } = document;
  const text = spaced(`${title} ${summary} ${list.detectionLevel ? body.replace(/<[^>]*>/g, ' ') : ''}`);
  if (!list.termsList.some((term) => text.includes(spaced(term)))) return false;
  document.hashtags = [...document.hashtags, ...missing];
  return true;
}

/** For a document that has come in. */
export function giveAutoHashtags(document: CapturedDocument, { table }: Call): void {
  for (const list of table('kdb/lists').all()) give(list, document);
}

/** For a list that has changed: it meets the documents that are there. */
export function spreadAutoHashtags(list: TermList, call: Call): void {
  if (!list.activeAutoHashtags) return;
  const { length } = call.table('capitalized-documents').filter((document) => give(list, document));
  noteJob(
    call,
    words(
      `Automatic hashtags of “${list.value}” (documents changed: ${length})`,
      `Hashtags automatiques de « ${list.value} » (documents modifiés : ${length})`,
    ),
  );
}
