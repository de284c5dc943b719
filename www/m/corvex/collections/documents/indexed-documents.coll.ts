import App from '@/app';
import IndexedDocument from '@/corvex/models/documents/indexed-document.model';
import type { RequestOptions } from '@/lib/mvc';
import Documents from './documents.coll';

/** What a search finds outside of the platform; documents that the platform holds already are left out. */
export default class IndexedDocuments extends Documents<IndexedDocument> {
  static model = IndexedDocument;

  path() {
    return IndexedDocument.getBasePath();
  }

  query() {
    return { ...super.query(), datasource: this.options.filters?.idx, exclude_capitalized: true };
  }

  fetch(options?: RequestOptions) {
    // They have no status: the order of a list of the platform's own documents is carried over here.
    if (this.state.sortKey === 'status') this.state.sortKey = 'dateArticle';
    return super.fetch(options);
  }
}

App.setCollections({ IndexedDocuments });
