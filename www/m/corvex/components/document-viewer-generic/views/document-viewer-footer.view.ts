/*
 * Places the metadata block below a document's text and passes on the elements in which terms may
 * be marked. The controller goes along, so that the block's late parts count towards the page
 * being complete.
 */
import type Document from '@/corvex/models/documents/document.model';
import { html } from '@/lib/html';
import { $, View } from '@/lib/mvc';
import type DocumentGenericController from '@/corvex/components/document-viewer-generic/document-generic.controller';
import DocumentMetadataView from './document-metadata.view';

export interface DocumentViewerFooterOptions {
  controller: DocumentGenericController;
}

/** What is known of a document, below its text. */
export default class DocumentViewerFooter extends View<DocumentViewerFooterOptions, Document> {
  className() {
    return 'document-viewer-footer-metadata';
  }

  regions() {
    return { metadata: '.document-metadata' };
  }

  template() {
    return html`<div class="document-metadata"></div>`;
  }

  onRender() {
    const { model } = this;
    const { controller } = this.options;
    // `hasByline` leaves out the summary, thumbnail, author, creation date, domain and source.
    this.showChildView(
      'metadata',
      new DocumentMetadataView({ model, displayPreference: 1, controller, hasByline: true }),
    );
  }

  getMarkableElements(): JQuery {
    // Before the first render there is no child, and an empty set is returned.
    const metadata = this.getChildView('metadata') as DocumentMetadataView | undefined;
    return metadata?.getMarkableElements() ?? $();
  }
}
