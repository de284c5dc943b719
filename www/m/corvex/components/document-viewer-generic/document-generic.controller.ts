import { MnObject } from '@/lib/mvc';

export interface CommentSettings {
  scrollToCommentsAtStart?: boolean;
  forceFetchComments?: boolean;
}

/** What the parts of one document viewer share. Triggers "scroll-to-comments" and "text:changed". */
export default class DocumentGenericController extends MnObject<CommentSettings> {
  /** A list's short form of the document stands in for the whole one, which is being loaded. */
  declare hasShortModel: boolean;
  declare scrollToCommentsAtStart: boolean;
  declare forceFetchComments: boolean;

  preinitialize({ scrollToCommentsAtStart = false, forceFetchComments = false }: CommentSettings = {}) {
    Object.assign(this, { hasShortModel: false, scrollToCommentsAtStart, forceFetchComments });
  }

  scrollToComments(): void {
    this.trigger('scroll-to-comments');
  }

  /** The document is read in another language, or its text has come. */
  announceText(): void {
    this.trigger('text:changed');
  }
}
