import type Attachment from '@/corvex/models/attachment.model';
import { MnObject } from '@/lib/mvc';

export interface CommentSettings {
  scrollToCommentsAtStart?: boolean;
  forceFetchComments?: boolean;
}

/** What stands in the place of the text: the text itself as it was drawn last, or a file. */
export interface MainView {
  type: 'original' | 'attachment';
  text?: string;
  object?: Attachment;
}

/** What the parts of one document viewer share. Triggers "scroll-to-comments", "text:changed" and "entries:changed". */
export default class DocumentGenericController extends MnObject<CommentSettings> {
  /** A list's short form of the document stands in for the whole one, which is being loaded. */
  declare hasShortModel: boolean;
  declare scrollToCommentsAtStart: boolean;
  declare forceFetchComments: boolean;
  declare mainView: MainView;
  declare private coming: Promise<unknown>[];

  preinitialize({ scrollToCommentsAtStart = false, forceFetchComments = false }: CommentSettings = {}) {
    Object.assign(this, {
      hasShortModel: false,
      scrollToCommentsAtStart,
      forceFetchComments,
      mainView: { type: 'original' },
      coming: [],
    });
  }

  scrollToComments({ toWrite = false } = {}): void {
    this.trigger('scroll-to-comments', toWrite);
  }

  /** The document is read in another language or as a file, or its text has come. */
  show(mainView: MainView): void {
    this.mainView = mainView;
    this.trigger('text:changed');
  }

  /** The document has other languages or files than before. */
  announceEntries(): void {
    this.trigger('entries:changed');
  }

  /** Takes note of a part of the page that is still on its way. */
  waitFor(part: Promise<unknown>): void {
    this.coming.push(part.catch(console.error));
  }

  /** Settles when no part is on its way any more. */
  async whenComplete(): Promise<void> {
    while (this.coming.length > 0) await Promise.all(this.coming.splice(0));
  }
}
