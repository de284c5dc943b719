import { Consts } from '@/consts';
import CapitalizedDocuments from '@/corvex/collections/documents/capitalized-documents.coll';
import type { ArticleConfig } from '@/corvex/components/generic-list/document-list/article-generic.view';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import WidgetContentView from '@/corvex/components/widget/widget-content.view';
import type { WidgetAttributes } from '@/corvex/models/widget/widget.model';
import { html } from '@/lib/html';
import DocumentListView from '@/fenwold/harrowby/components/document-list/views/document-list.view';
import WidgetArticleView from '@/fenwold/harrowby/components/document-list/views/widget-article.view';

interface RecentDocumentsAttributes extends WidgetAttributes {
  data: object[];
  /** So many documents are shown in full, so many more by their summaries, and the rest by their titles. */
  nbArtFull?: number;
  nbArtSum?: number;
  configOptions?: ArticleConfig;
}

class WidgetDocumentListView extends DocumentListView {
  childView() {
    return WidgetArticleView;
  }
}

/** The latest documents of a topic. */
export default class RecentDocumentsView extends WidgetContentView<RecentDocumentsAttributes> {
  className() {
    return 'recent-documents';
  }

  regions() {
    return { list: '.js-list' };
  }

  template() {
    return html`<div class="js-list"></div>`;
  }

  onRender() {
    const { attributes } = this.model;
    const { id, nbArtFull, nbArtSum, configOptions } = attributes;
    const collection = new CapitalizedDocuments(attributes.data);
    // The widget outlasts its view. Drawn from the server's records again, the documents would lose what was changed since.
    attributes.data = [...collection.models];
    collection.remove(collection.filter((document) => document.isDeleted()));
    // What the reader puts in the trash leaves the topic at once.
    this.listenTo(collection, 'change:status', (document: CapitalizedDocument) => {
      if (document.isDeleted()) collection.remove(document);
    });
    const list = new WidgetDocumentListView({
      collection,
      context: Consts.TYPE_WIDGET,
      contextId: id,
      openArticleInRegion: true,
      limitFull: nbArtFull,
      limitSummary: nbArtSum,
      configOptions,
    });
    this.showChildView('list', list);
  }
}
