/* All that the sources have published, be it kept by the platform or not. */
import type { Call } from '../core/call';
import { notFound } from '../core/refusal';
import type { CapturedDocument } from '../data/captured';
import { commentsOn } from '../data/talk';
import type { User } from '../data/types';

export interface IndexEntry {
  /** A number, as the readers need it. */
  docid: string;
  document: CapturedDocument;
  /** The platform's document, if it has ever taken this one in. */
  taken?: CapturedDocument;
}

/** What a person's readers remember. */
interface Reading {
  read: Set<string>;
  /** By master document. */
  bookmarks: Map<string, { commentid: string; date: string }>;
  /** Where he captures into. */
  section?: string;
}

/** Sets the numbers of the documents that were only found apart from those of the platform. */
const FOUND = 100_000;

const readings = new WeakMap<User, Reading>();

export function readingOf({ user }: Call): Reading {
  if (!readings.has(user)) readings.set(user, { read: new Set(), bookmarks: new Map() });
  return readings.get(user)!;
}

export function indexOf({ table }: Call, sources?: string[]): IndexEntry[] {
  const own = table('capitalized-documents').all();
  const byOrigin = new Map(own.map((document) => [document.origin, document]));
  const found = table('indexed-documents')
    .all()
    .map((document) => ({
      docid: String(FOUND + Number(document.id.replace(/\D/g, ''))),
      document,
      taken: byOrigin.get(document.id),
    }));
  return [
    ...found,
    ...own
      .filter(({ origin }) => !origin)
      .map((document) => ({ docid: document.id, document, taken: document })),
  ]
    .filter(({ document: { source } }) => source && (!sources || sources.includes(source)))
    .toSorted((one, other) => other.document.timestamp - one.document.timestamp);
}

export function entryOf(call: Call, docid: string): IndexEntry {
  const entry = indexOf(call).find((one) => one.docid === docid);
  if (!entry) throw notFound();
  return entry;
}

/** The platform's document, unless that was refused. */
export const keptOf = ({ taken }: IndexEntry) =>
  taken && !['refuse', 'trash'].includes(taken.status) ? taken : undefined;

export const commentsOf = ({ world }: Call, { docid, document }: IndexEntry) =>
  commentsOn(docid, document, world.now);
