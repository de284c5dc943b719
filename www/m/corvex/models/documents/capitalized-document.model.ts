import App from '@/app';
import Hashtags from '@/corvex/collections/hashtags.coll';
import Attachment from '@/corvex/models/attachment.model';
import type Entity from '@/corvex/models/entity.model';
import Rubrique from '@/corvex/models/rubrique.model';
import type { TagAttributes } from '@/corvex/models/tag.model';
import { Consts } from '@/consts';
import { many, onlySet, type Actions, type Collection, type Id } from '@/lib/mvc';
import Document, { type DocumentAttributes } from './document.model';

/** The text of a document in another language; its body is empty until it is asked for. */
export interface Translation {
  title?: string;
  summary?: string;
  body: string;
}

/** A synthesis that holds the document. */
export interface Annex {
  id: Id;
  title: string;
  summary: string;
}

export interface CapitalizedDocumentAttributes extends DocumentAttributes {
  /** Its place in the editors' work ("prop", "publie" …), or "trash". */
  status: string;
  /** The address that opens it here. */
  permalink: string;
  translations?: Record<string, Translation>;
  /** The language that a viewer shows: title, summary and body read in it. */
  lastDisplayedLanguage?: string;
  rubriques: Collection<Rubrique>;
  hashtags: Hashtags;
  /** What it is tagged with on platforms without hashtags. */
  tags?: TagAttributes[];
  entities: Collection<Entity>;
  duplicates: Collection<CapitalizedDocument>;
  /** From 0 to 100: how much other documents say the same. */
  duplicateScore?: number;
  /** The average of the votes, or the one value where nobody votes; from 1 to 3. */
  relevance?: number | null;
  hasVotedForRelevance?: boolean;
  annexes?: Annex[];
  nbAnnexes?: number;
  /** Its place in the user's inbox: a `BASKET_ARTICLE_` value. */
  userState?: string;
  /** Names those whose inbox it couldn't be put into, after it was recommended. */
  unreached?: string;
  /** What a contribution tells of itself. */
  metadata?: Record<string, unknown>;
}

/** What an answer holds beside the document itself. A flag stays set for all later requests of the document. */
export interface CapitalizedDocumentOptions {
  with_tags: boolean;
  withState: boolean;
  withAttachments: boolean;
  withRubrique: boolean;
  withRelevance: boolean;
  withDupScore: boolean;
  with_nbComments: boolean;
  /** The document as it was sent in that edition of a newsletter. */
  newsletterHistoryId: Id;
}

/** A text reads in the language shown, and is sent in its own. */
const translated = (field: keyof Translation) => ({
  get(document: CapitalizedDocument, stored?: string) {
    const language = document.get('lastDisplayedLanguage');
    return (language && document.get('translations')?.[language]?.[field]) || stored;
  },
  transient: true,
});

/** A document that the platform holds. */
export default class CapitalizedDocument extends Document<
  CapitalizedDocumentAttributes,
  CapitalizedDocumentOptions
> {
  static type = Consts.TYPE_CAPITALIZED_DOCUMENT;
  static path = '/capitalized-documents';

  static relations() {
    return {
      attachments: many(Attachment, { reverse: 'article' }),
      hashtags: many('Hashtag', { json: 'id', list: Hashtags }),
      rubriques: many(Rubrique, { json: 'id' }),
      entities: many('Entity', { json: 'id' }),
      duplicates: many('CapitalizedDocument', { json: 'id' }),
    };
  }

  static computed() {
    return {
      ...super.computed(),
      title: translated('title'),
      summary: translated('summary'),
      body: translated('body'),
    };
  }

  query() {
    const { options } = this;
    return {
      ...onlySet({
        with_tags: options.with_tags,
        with_state: options.withState,
        with_attachments: options.withAttachments,
        with_rubriques: options.withRubrique,
        with_relevance: options.withRelevance,
        with_duplicateScore: options.withDupScore,
      }),
      with_nbComments: options.with_nbComments,
      newsletter_history: options.newsletterHistoryId,
    };
  }

  actions(): Actions {
    const path = this.path();
    return {
      updateHashtags: `${path}/hashtags`,
      putInTrash: `${path}/trash`,
      updateReadCount: `${path}/read`,
      addToInbox: `${path}/inbox`,
      extractVideos: `${path}/videos`,
      guessHeaderInformations: `${path}/guess`,
      updateAuthor: `${path}/authors`,
      updateFakeLevel: `${path}/fake-level`,
      duplicateUrls: `${path}/duplicate-urls`,
      prepareMerge: `${path}/prepare-merge`,
      merge: `${path}/merge`,
    };
  }

  getStoreName() {
    return 'capitalized-document' as const;
  }

  getLanguages(): string[] {
    return [...new Set([...super.getLanguages(), ...Object.keys(this.get('translations') ?? {})])];
  }

  getSelectedLang(): string {
    return this.get('lastDisplayedLanguage') ?? super.getSelectedLang();
  }

  isDeleted(): boolean {
    return this.get('status') === 'trash';
  }
}

App.setModels({ CapitalizedDocument });
