import { pictureAddress } from '../core/picture';
import { Dice } from './dice';
import type { Document, DocumentText, Seconds, User } from './types';
import type { World } from './world';

/** A document as the platform keeps it, with the ids of what it is related to. */
export interface CapturedDocument extends DocumentText {
  id: string;
  docType: Document['docType'];
  lang: string;
  /** The languages that it can be read in too; `null` where the sample data has the text. */
  translations: Record<string, DocumentText | null>;
  /** What somebody has written into a translation: it outlasts the next one. */
  corrections?: Record<string, Partial<DocumentText>>;
  url: string;
  author: string;
  authorName: string;
  authorComment: string;
  /** The text that it came with, once another one has taken its place. */
  originalBody?: string;
  picture: string;
  source: string | null;
  /** The name that an editor has given its source. */
  sourceName?: string;
  rubriques: string[];
  hashtags: string[];
  /** On platforms without hashtags. */
  tags: string[];
  entities: string[];
  /** Who brought it. */
  user: string;
  timestamp: Seconds;
  datetimeCapitalize: Seconds;
  datetimePublish: Seconds;
  datetimeExpire: Seconds;
  datetimeValidation: Seconds;
  status: Document['status'] | 'trash';
  /** What a deleted document was, and is again once it is restored. */
  statusBefore?: Document['status'];
  state: string;
  votes: Record<string, number>;
  truth: number;
  mood: number;
  weight: number;
  collectWeight: number;
  reads: number;
  duplicateUrls: string[];
  /** The documents that a synthesis is made of. */
  cited: string[];
  /** The document of another data source that it was made of. */
  origin: string | null;
  /** The scenario that has collected it since the platform started. */
  broughtBy?: string;
  /** The SharePoint folders that rules have sent it to. */
  exportedTo?: string[];
  metadata: Record<string, unknown>;
}

const DAY = 86_400;
const REVIEWED = new Set(['validated', 'publie']);

/** Some articles have a picture in their text, with what the platform knows of it. */
function illustrate({ id, docType, body, picture }: Document): string {
  if (docType !== 'article' || Number(id) % 4 !== 0) return body;
  const address = pictureAddress(picture);
  const known = `src=${encodeURIComponent(address)}&amp;id=${picture}&amp;cc=camera`;
  return body.replace('</p>', `</p>\n<p><img src="${address}" alt="" data-mmdata="${known}"></p>`);
}

export function capture(document: Document, now: Seconds): CapturedDocument {
  const dice = new Dice(Number(document.id.replace(/\D/g, '')));
  const { comment, translated, date, captured, sourceId, userId, ...others } = document;
  const { rubriqueIds, hashtagIds, entityIds, citedIds, themeId: _theme, copyOf: _copy, ...own } = others;
  const { status, url } = own;
  const validated = REVIEWED.has(status) ? Math.min(now, captured + dice.between(1, 30) * 3600) : 0;
  return {
    ...own,
    body: illustrate(document),
    authorComment: comment,
    translations: translated ? { [translated]: null } : {},
    source: sourceId,
    rubriques: rubriqueIds,
    hashtags: hashtagIds,
    tags: [],
    entities: entityIds,
    user: userId,
    timestamp: date,
    datetimeCapitalize: captured,
    datetimeValidation: validated,
    datetimePublish: status === 'publie' ? Math.min(now, validated + dice.between(1, 20) * 3600) : 0,
    datetimeExpire: dice.chance(0.08) ? captured + dice.between(200, 700) * DAY : 0,
    state: dice.pick(['unprocessed', 'unprocessed', 'unprocessed', 'validated', 'discarded']),
    weight: dice.between(20, 100),
    collectWeight: dice.chance(0.5) ? dice.between(5, 100) : -1,
    duplicateUrls: dice.chance(0.1) ? [`${url}?from=newsletter`] : [],
    cited: citedIds,
    origin: null,
    metadata: {},
  };
}

/** Copies of old documents, which somebody has deleted. The kit's test page of sections files these. */
const DELETED = ['1936', '1953', '1972', '1976', '2003', '2004', '2011'];

export const createCapturedDocuments = ({ documents, now }: World): CapturedDocument[] => [
  ...documents.map((document) => capture(document, now)),
  ...DELETED.map((id, index) => ({
    ...capture({ ...documents.at(-1 - index)!, id, translated: null }, now),
    status: 'trash' as const,
  })),
];

/** What somebody writes himself. */
export function blankDocument(user: User): Omit<CapturedDocument, 'id'> {
  const now = Math.floor(Date.now() / 1000);
  return {
    title: '',
    summary: '',
    body: '',
    docType: 'article',
    // Nobody has said yet which language it is in.
    lang: 'xx',
    translations: {},
    url: '',
    author: user.name,
    authorName: '',
    authorComment: '',
    picture: '',
    source: null,
    rubriques: [],
    hashtags: [],
    tags: [],
    entities: [],
    user: user.id,
    timestamp: now,
    datetimeCapitalize: now,
    datetimePublish: 0,
    datetimeExpire: 0,
    datetimeValidation: 0,
    status: 'prop',
    state: 'unprocessed',
    votes: {},
    truth: -1,
    mood: 0,
    weight: 50,
    collectWeight: -1,
    reads: 0,
    duplicateUrls: [],
    cited: [],
    origin: null,
    metadata: {},
  };
}
