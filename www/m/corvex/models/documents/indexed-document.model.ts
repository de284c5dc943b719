import App from '@/app';
import Attachment from '@/corvex/models/attachment.model';
import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import { many, type Id } from '@/lib/mvc';
import Document, { type DocumentAttributes } from './document.model';

export interface IndexedDocumentAttributes extends DocumentAttributes {
  name?: string;
  /** The analysis session that it comes from. */
  nlyzSessionParam?: string;
}

export interface IndexedDocumentOptions {
  /** The widget that lists it. */
  widgetIds: Id;
  /** The data source that holds it. */
  idx: string;
  /** Some data sources find a document only by the search that led to it. */
  search: string;
  withBody: boolean;
}

/** A document that a search found, and that the platform doesn't hold. */
export default class IndexedDocument extends Document<IndexedDocumentAttributes, IndexedDocumentOptions> {
  static type = Consts.TYPE_INDEXED_DOCUMENT;

  static relations() {
    return { attachments: many(Attachment, { reverse: 'indexedArticle' }) };
  }

  static getBasePath(): string {
    return App.useExternalDocuments() ? '/external-documents' : '/indexed-documents';
  }

  path() {
    return `${IndexedDocument.getBasePath()}/${encodeURIComponent(this.id ?? '')}`;
  }

  query() {
    const { widgetIds, idx, search, withBody } = this.options;
    const needsSearch = idx && getConfig(`metasearch.datasources.${idx}.type`, '') === 'sharepoint';
    return {
      widget: widgetIds || undefined,
      datasource: idx || undefined,
      search: needsSearch ? search : undefined,
      with_body: withBody || undefined,
      nlyzSessionParam: this.get('nlyzSessionParam') || undefined,
    };
  }

  getStoreName() {
    return 'indexed-document' as const;
  }

  canBeEdited(): boolean {
    return false;
  }

  toJSON() {
    return { ...this.attributes, name: this.get('name') };
  }
}

App.setModels({ IndexedDocument });
