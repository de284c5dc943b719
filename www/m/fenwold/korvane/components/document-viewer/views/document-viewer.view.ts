import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { Events } from '@/events';
import { noHtml } from '@/lib/html';
import { View, type Id } from '@/lib/mvc';
import { korvaneChannel, mainChannel, ventChannel } from '@/message-channels';

/** Reads a document for a classic page, and shows nothing. Triggers `VIEW_IS_FULLY_LOADED` with it, or "load:failed". */
export default class DocumentLoaderView extends View<{ docId?: Id }, CapitalizedDocument> {
  initialize() {
    this.listenTo(ventChannel, Events.ENTITY_REFRESH_ENTITY_GRAPH, () => this.load(true));
    this.listenTo(korvaneChannel, Events.DOCUMENT_VIEWER_REFRESH_ATTACHMENTS, () => this.load(false));
  }

  template() {
    return noHtml;
  }

  onRender() {
    this.load(true);
  }

  private load(isFirst: boolean): void {
    const { docId: id } = this.options;
    if (!id) return;
    void mainChannel.request('store:capitalized-document:getItem', {
      id,
      useCache: false,
      with_tags: true,
      withRubrique: true,
      with_nbComments: true,
      context: this,
      success: (document) => {
        if (!isFirst) return;
        this.model = document;
        this.trigger(Events.VIEW_IS_FULLY_LOADED, document);
      },
      error: (_document, _response, event) => {
        if (!isFirst) return;
        // The text is there to be read: the page says in its place what is missing.
        event.preventDefault();
        this.trigger('load:failed');
      },
    });
  }
}

declare module '@/message-channels' {
  interface KorvaneNotifications {
    /** A document has other files than before. */
    [Events.DOCUMENT_VIEWER_REFRESH_ATTACHMENTS](document: { id: Id }): void;
  }
}
