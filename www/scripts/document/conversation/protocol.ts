import type { ClassicEvents } from '@classic/shell/events';
import type { Id } from '@/lib/mvc';

/** Something that happened in a group. All its fields are markup. */
export interface HistoryEntry {
  user: string;
  date: string;
  /** Names the group. */
  access: string;
  content: string;
}

/** A publication in a list. Its texts are markup. */
export interface ConversationEntry {
  id: Id;
  user_name: string;
  date: string;
  access: string;
  contributions_count: number;
  publication: { title: string; icon: string; description: string };
}

export type ConsoEntry = HistoryEntry | ConversationEntry;

/** An entry is of the view that was asked for, whatever further fields the server gives it. */
export const isOfHistory = (_entry: ConsoEntry, view: string): _entry is HistoryEntry =>
  /^histor(y|ique)$/i.test(view);

/** The codes by which lists are narrowed to one type of publication. */
export const PublicationType = { KM_DOCUMENT: 3, QUESTION: 4 } as const;

export const LIST_REQUEST = { mod: 'conso', section: 'main', action: 'data' };

/** Its texts are markup; its dates are seconds since 1970. */
export interface Publication {
  type: string;
  title?: string;
  attached?: { url: string; title: string }[];
  /** Of a "document". */
  content?: string;
  // Of a "kmdocument".
  date_from?: number;
  date_to?: number;
  ongoing?: string;
  groupName?: string;
  areaName?: string;
  countryName?: string;
  summary?: string;
  results?: string;
  learning?: string;
}

export interface PublishedItem {
  user_name: string;
  user_id: Id;
  time: number;
  group_name?: string[];
  contributions_count: number;
  publication: Publication;
}

export interface Contribution {
  _id: Id;
  _user_avatar: string;
  _user_name: string;
  _user_id: Id;
  _creation_time: number;
  /** Markup. */
  _content: string;
}

type InThread = { conversation_id: Id; page: number };

declare module '@classic/shell/io/ask' {
  interface Actions {
    /** Each section has its own answer. */
    'conso.data': { fields: { section: 'view' | 'group' }; payload: ConsoData };
    'conso.showConversation': { fields: InThread & { chronological: '0' | '1' } };
    'conso.addContribution': { fields: InThread & { content: string; id_user: Id } };
    'conso.updateContribution': { fields: InThread & { content: string; comment_id: Id } };
    'conso.removeContribution': { fields: InThread & { comment_id: Id } };
  }
}

/** Its name and description are markup. */
export interface Group {
  id: Id;
  name: string;
  description: string;
  /** Nobody can join it by himself. */
  private: boolean | number | string;
  users: Id[];
}

export interface ConsoData {
  data?: PublishedItem;
  groups?: Group[];
}

export interface FollowState {
  id: Id;
  name: string;
  followed: boolean;
}

declare module '@classic/shell/events' {
  interface ClassicPayloads {
    [ClassicEvents.ON_KMDOC_UPLOADED]: [];
    [ClassicEvents.ON_QUESTION_UPLOADED]: [];
    [ClassicEvents.ON_MESSAGE_UPLOADED]: [];
    [ClassicEvents.ON_QIV_DOC_DELETED]: [];
    [ClassicEvents.GROUP_FOLLOW_CHANGED]: [state: FollowState];
  }
}
