import type { CapturedDocument } from '../data/captured';

/** Who wrote a document, as people read it. The `author` of a post is the account that it came from. */
export const writerOf = ({ author, authorName }: Pick<CapturedDocument, 'author' | 'authorName'>): string =>
  authorName || author;

/** What a document gets when its author is changed: a post keeps its account. */
export const writtenBy = ({ docType }: CapturedDocument, name: string): Partial<CapturedDocument> =>
  docType === 'tweet' ? { authorName: name } : { author: name };
