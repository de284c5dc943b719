import { safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { RelationalModel, type Collection, type Id } from '@/lib/mvc';
import type Attachment from '@/corvex/models/attachment.model';

/** What the signed-in user may do with a document. */
export interface DocumentPermissions {
  view?: boolean;
  edit?: boolean;
  /** Correct its texts, as whoever has proposed it may until somebody decides on it. */
  correct?: boolean;
  /** Change it as the duplicate of another document. */
  editduplicateslave?: boolean;
  comments?: { view?: boolean; add?: boolean };
  tags?: { view?: boolean; assign?: boolean };
}

/** Words of one kind that an analysis found in a document. */
export interface AnalysisTerms {
  id: Id;
  subTitle: string;
  rootType: string;
  terms: { value: string; syno?: string[]; categorie?: string }[];
}

export interface DocumentAttributes {
  id: Id;
  type: string;
  /** "article", "tweet", "synthesis" … */
  docType: string;
  title: string;
  /** Markup, like the body. */
  summary: string;
  abstract?: string;
  body: string;
  /** A language code; "xx" when it isn't known. */
  lang: string;
  originalLanguage?: string;
  url: string;
  /** Where it was published: the server's name and the site's. */
  server?: string;
  domain?: string;
  author?: string;
  /** The full name, where `author` is a login. */
  authorName?: string;
  /** A word of whoever brought it into the platform. */
  authorComment?: string;
  sourceLabel?: string;
  sourceKey?: string;
  thumbnail?: string;
  thumbnails?: string[];
  /** When it was written, in seconds; the other dates say what happened to it since. */
  timestamp?: number;
  datetimePublish?: number;
  datetimeCapitalize?: number;
  datetimeExpire?: number;
  datetimeValidation?: number;
  /** From 4 "reliable" down to 0 "fake"; -1 for none. */
  truth?: number;
  mood?: number;
  /** From 0 to 100; -1 for none. */
  collectWeight?: number;
  weight?: number;
  geoInfos?: { lat: string; lng: string } | null;
  nbReaders?: number;
  nbComments?: number;
  permissions?: DocumentPermissions;
  analysisTerms?: AnalysisTerms[];
  /** The words of the search that found it. */
  termsToHighLight?: readonly string[];
  /** Its place in a widget's triage: "unprocessed", "validated" or "discarded". */
  state?: string;
  attachments: Collection<Attachment>;
  mainAttachment?: Attachment;
}

export type DisplayedField = 'server' | 'domain' | 'sourceLabel' | 'author' | 'authorName' | 'url';

/** What viewers and lists ask of any document, whatever its kind. */
export default abstract class Document<
  A extends DocumentAttributes = DocumentAttributes,
  O extends object = object,
> extends RelationalModel<A, O> {
  static computed() {
    return {
      // A request may take the stored type away.
      type: { get: (document: Document) => document.getType() },
      mainAttachment: { get: (document: Document) => document.getMainAttachment(), transient: true },
    };
  }

  /** The kind of the store that serves it. */
  abstract getStoreName(): 'capitalized-document' | 'indexed-document';

  getType(): string {
    return (this.constructor as typeof Document).type!;
  }

  /** A field as people read it; an address that can't be followed safely reads as none. */
  getForDisplay(field: DisplayedField): string {
    const text = ((this.attributes as DocumentAttributes)[field] ?? '').trim();
    if (field === 'url') return safeUrl(text);
    return field === 'server' || field === 'domain' ? text.replace(/^(https?:\/\/)?(www\.)?/i, '') : text;
  }

  /** Of the files that a reader can see. */
  getAttachmentCount(): number {
    return this.get('attachments').filter((file) => file.shouldBeDisplayed() && !file.isTmpVideoFile())
      .length;
  }

  getMainAttachment(): Attachment | undefined {
    return this.get('attachments').find((file) => file.get('isMain'));
  }

  /** The languages in which the text can be shown, its own first. */
  getLanguages(): string[] {
    const own = this.get('originalLanguage') ?? this.get('lang');
    return own ? [own] : [];
  }

  getSelectedLang(): string {
    return this.getLanguages()[0] ?? '';
  }

  getDeleteDialogMsg(): string {
    return t('main:document-viewer.delete-message', { title: this.get('title') });
  }

  /** Whether it can be shared by its address. */
  hasHTTPUrl(): boolean {
    return /^https?:\/\//i.test(this.get('url') ?? '');
  }

  hasEditRights(): boolean {
    return this.get('permissions')?.edit === true;
  }

  isDeleted(): boolean {
    return false;
  }

  canBeEdited(): boolean {
    return this.hasEditRights() && !this.isDeleted();
  }
}
