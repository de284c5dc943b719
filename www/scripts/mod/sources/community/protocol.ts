import type { Flag } from '@classic/shell/settings';
import type { Id } from '@/lib/mvc';

export const DEFAULT_NB_MAX_COMMMENTS = 10;

/** What was collected from a discussion. All its texts come from outside. */
export interface TalkMessage {
  docid: Id;
  /** "0" for the document that opens a discussion. */
  masterid?: Id;
  date_article: string;
  formated_date_article?: string;
  author?: string;
  /** Markup. */
  text?: string;
}

export interface TalkComment extends TalkMessage {
  modelDate?: Date;
}

export interface MasterDocument extends TalkMessage {
  /** The name of its site. */
  server?: string;
  title?: string;
  /** The page where it was found. */
  xurl?: string;
  url?: string;
  nbcomments?: Id;
  thumbnail?: string | false;
  /** On the scale of the rate bar, and before that. */
  normalizedRelevance?: Id;
  originalRelevance?: Id;
  rubrique?: Id;
  sourcekey?: Id;
  collected?: Flag;
  id_article?: Id;
  base64_res?: string;
}

/** The search that a discussion was found by, which its comments are asked with too. */
export interface TalkSearch {
  age_restrict?: Id;
  query?: string;
  hyp?: Id | boolean;
  nbmaxcomments?: number;
}

export interface TalkPage {
  result?: MasterDocument[] | null;
  totalhits?: Id;
  nbMaxResults?: Id;
  /** Markup; anything but the empty text is a failure. */
  error?: string;
}

/** How far a reader has read. */
export interface StickyComment {
  date: string;
  commentid: Id;
  masterid?: Id;
}

export type Direction = 'prec' | 'next';

export interface CommentBatch {
  /** The offset of the next request in the same direction. */
  next?: Id;
  remaining?: Id;
  coms?: TalkComment[];
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    'main.get_sticky_comment': {
      fields: { master_id: string | false };
      payload: { stickyComment?: StickyComment | false | null };
    };
    'main.set_sticky_comment': {
      fields: { master_id: string | false; comment_id: Id; comment_date: string };
    };
    'main.otherFilComments': { fields: { direction: Direction; offset: Id }; payload: CommentBatch };
  }
}
