import type { Role } from '../core/roles';
import type { Language, Words } from '../core/words';

/** Dates are Unix timestamps in seconds; `picture`, `avatar` and `logo` are ids for "data.php". */
export type Seconds = number;

export interface User {
  id: string;
  login: string;
  name: string;
  email: string;
  role: Role;
  lang: string;
  avatar: string;
  job: string;
  /** What he chose to keep, by section of the configuration and name. */
  preferences: Record<string, Record<string, unknown>>;
  /** What he follows or subscribed to, as "<resource>/<id>". */
  follows: string[];
  phone?: Phone;
  /** Where his push messages go. */
  pushTokens?: string[];
}

/** The phone of a person: a key that waits for it, then the phone itself. */
export interface Phone {
  key?: string;
  token?: string;
  device?: string;
  expires: Seconds;
}

/** One of the twelve fields that the sample platform watches. */
export interface Sector {
  id: string;
  /** Short name for picture ids, such as "energy". */
  key: string;
  name: Words;
  color: string;
  themeIds: string[];
}

/** A subject within a sector; each has a topic page. */
export interface Theme {
  id: string;
  sectorId: string;
  name: Words;
  hashtagIds: string[];
}

export interface HashtagGroup {
  id: string;
  name: string;
}

export interface Hashtag {
  id: string;
  value: string;
  group: string | null;
}

export const ENTITY_TYPES = ['Concept', 'Event', 'Place', 'Organization', 'Person', 'Product'] as const;
export type EntityType = (typeof ENTITY_TYPES)[number];

/** Anything that the knowledge base knows. Ids are unique over all types. */
export interface Entity {
  id: string;
  type: EntityType;
  name: string;
  summary: Words;
  sectorId: string | null;
  /** Entities that it has to do with; each relation stands at one of its two ends. */
  relations: { to: string; label: Words }[];
  hashtagIds: string[];
  avatar: string;
}

export interface Place extends Entity {
  names: Words;
  /** Two letters. */
  country: string;
  lat: number;
  lng: number;
}

export interface Company extends Entity {
  sectorId: string;
  placeId: string;
  website: string;
  founded: number;
  employees: number;
  /** In millions of euros. */
  revenue: number;
  competitorIds: string[];
}

export interface Person extends Entity {
  job: Words;
  companyId: string;
}

export interface Product extends Entity {
  companyId: string;
  launched: number;
}

export interface Happening extends Entity {
  placeId: string;
  starts: Seconds;
}

export interface Source {
  id: string;
  name: string;
  type: 'press' | 'web' | 'blog' | 'social' | 'patents' | 'newsletter';
  lang: Language;
  country: string;
  url: string;
  sectorId: string | null;
  active: boolean;
}

/** A node of the tree that documents are filed in. */
export interface Rubrique {
  id: string;
  name: string;
  parentId: string | null;
  /** What its administration has set: related sections, and the bouquets that feed it. */
  seeAlso?: string[];
  bouquets?: string[];
}

/** A section of the portal, its groups of topic pages, and the pages. */
export interface Section {
  id: string;
  name: string;
  sectorId: string;
}

export interface Group {
  id: string;
  name: string;
  summary: string;
  sectionId: string;
  picture: string;
}

export interface Topic {
  id: string;
  name: string;
  summary: string;
  themeId: string;
  groupId: string;
  ownerIds: string[];
  color: string;
}

export const DOCUMENT_STATUSES = ['prepa', 'collect', 'prop', 'validated', 'publie', 'refuse'] as const;

/** A text in the form that documents have it. */
export interface DocumentText {
  title: string;
  summary: string;
  /** Paragraphs of HTML. */
  body: string;
}

export interface Document extends DocumentText {
  id: string;
  docType: 'article' | 'tweet' | 'synthesis';
  lang: Language;
  /** The other language that it can be read in, if any. */
  translated: Language | null;
  url: string;
  /** The login, for a tweet. */
  author: string;
  authorName: string;
  /** What whoever brought it has to say about it. */
  comment: string;
  picture: string;
  sourceId: string;
  themeId: string;
  rubriqueIds: string[];
  hashtagIds: string[];
  entityIds: string[];
  /** Who brought it into the platform. */
  userId: string;
  /** When it was published, and when it came into the platform. */
  date: Seconds;
  captured: Seconds;
  status: (typeof DOCUMENT_STATUSES)[number];
  /** What people think of its relevance, from 1 to 3, by their ids. */
  votes: Record<string, number>;
  /** 4 "reliable" to 0 "fake"; -1 for none. */
  truth: number;
  /** 1 positive, 2 neutral, 3 negative; 0 for none. */
  mood: number;
  reads: number;
  /** The document that it repeats, and how closely, in per cent. */
  copyOf: { id: string; level: number } | null;
  /** The documents that a synthesis is made of. */
  citedIds: string[];
}
