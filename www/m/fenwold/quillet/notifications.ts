/* What the views of the news feed tell each other. The home layout alone asks the stores. */
import type { Consts } from '@/consts';
import type Document from '@/corvex/models/documents/document.model';
import type Widget from '@/corvex/models/widget/widget.model';
import type { Events } from '@/events';
import type { AnyModel, Collection, Id } from '@/lib/mvc';
import type { StateIds } from '@/lib/navigation/graph';

/** Whether a widget's list is shown, or the inbox. */
export type DisplayMode = typeof Consts.TYPE_DASHBOARD | typeof Consts.TYPE_BASKET;

/** The list that is shown. */
export interface ListPlace {
  displayMode: DisplayMode;
  /** The widget and its dashboard, or the basket. */
  contextIds: StateIds;
  state: string;
}

/** Which list to open. */
export interface ListFilters {
  /** A dashboard, or `Consts.INBOX`; the first dashboard that has lists when none is named. */
  id?: Id | null;
  widget?: Widget | Id | null;
  widgetId?: Id | null;
  state?: string | null;
  articleToDisplay?: { docId: Id; docType: string };
  /** The address names it already. */
  fromAddress?: boolean;
}

/** Where a selection or an action comes from. It travels with them, and those who handle it write into it. */
export interface Referrer extends StateIds {
  /** The state that the document was in. */
  state?: string;
  view?: string;
  /** The last notification that handled it. */
  event?: typeof Events.ARTICLE_OPEN | typeof Events.ARTICLE_PROCESSED;
  /** The indexed document whose place the processed one has taken. */
  originalIndexedDoc?: Document;
  /** The reader hasn't waited for it: nothing opens in the document's place. */
  isLeft?: boolean;
}

export interface TriageRequest {
  model: Document;
  collection?: Collection<Document>;
  referrer: Referrer;
  /** The editor whose text is saved with it. */
  editor?: HTMLElement;
}

export interface Selection {
  article: Document;
  referrer: Referrer;
  widgetId?: Id | null;
}

export interface Processed {
  article: Document;
  collection?: Collection<Document>;
  referrer: Referrer;
}

declare module '@/events' {
  interface EventPayloads {
    [Events.ARTICLE_LIST_OPEN](filters: ListFilters): void;
    [Events.ARTICLE_SELECT](selection: Selection): void;
    [Events.ARTICLE_OPEN](selection: Selection): void;
    /** The list has no document left. */
    [Events.ARTICLE_CLOSE](closed: { referrer: Referrer }): void;
    /** Back from the viewer to the list, where one shows at a time. */
    [Events.ARTICLE_HIDE](hidden: { referrer?: Referrer }): void;
    [Events.ARTICLE_VALIDATE](request: TriageRequest): void;
    [Events.ARTICLE_DISCARD](request: TriageRequest): void;
    [Events.ARTICLE_UNPROCESS](request: TriageRequest): void;
    [Events.BASKET_ARTICLE_SAVE](request: TriageRequest): void;
    [Events.BASKET_ARTICLE_REMOVE](request: TriageRequest): void;
    /** An action on the viewer's document has begun. */
    [Events.ARTICLE_PROCESS](): void;
    [Events.ARTICLE_PROCESSED](processed: Processed): void;
    /** An action has failed. It comes again, without the document, when the user has read a failed capture's alert. */
    [Events.DOCUMENT_PROCESS_ERROR](failed?: { model: Document }): void;
    [Events.ARTICLE_EDIT](edition: { model: Document }): void;
    [Events.ARTICLE_EDITED](edition: { model: Document }): void;
    [Events.ARTICLE_CLEANED](edition: { model: Document }): void;
    [Events.CONTENT_BLOCK_CLICKED](blocks: { selected: AnyModel[] }): void;
    [Events.HIDE_HELP](): void;
  }
}

declare module '@/corvex/models/documents/document.model' {
  interface DocumentAttributes {
    /** In the news feed: the widget or the basket in whose list it is the chosen one. */
    selected?: Id | boolean;
  }
}
