import App from '@/app';
import IndexedDocument from '@/corvex/models/documents/indexed-document.model';
import Documents from './documents.coll';

export default class IndexedDocuments extends Documents<IndexedDocument> {
  static model = IndexedDocument;

  path() {
    return IndexedDocument.getBasePath();
  }

  query() {
    return { ...super.query(), datasource: this.options.filters?.idx };
  }
}

App.setCollections({ IndexedDocuments });
