import type Document from '@/corvex/models/documents/document.model';
import { html } from '@/lib/html';
import { View, type Collection } from '@/lib/mvc';
import DocumentListView, {
  type PortalListOptions,
} from '@/fenwold/harrowby/components/document-list/views/document-list.view';

/** The list to which a chart, a link or a notification leads. */
export default class DocumentListViewer extends View<PortalListOptions, never, Collection<Document>> {
  className() {
    return 'document-list-viewer';
  }

  regions() {
    return { list: '.doclist-viewer-content' };
  }

  template() {
    return html`<div class="doclist-viewer-content"></div>`;
  }

  onRender() {
    if (this.isDestroyed()) return;
    this.showChildView(
      'list',
      new DocumentListView({
        ...this.options,
        collection: this.collection,
        useContext: false,
        displayPaginationButtons: true,
        selectFirstDocOnLoad: true,
      }),
    );
  }
}
