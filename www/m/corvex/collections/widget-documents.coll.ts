import App from '@/app';
import Documents, { type DocumentsOptions } from './documents/documents.coll';
import { queryText, type AnyModel } from '@/lib/mvc';
import { getQivRestUrl } from '@/lib/helpers-urls';

export interface WidgetDocumentsOptions extends DocumentsOptions {
  /** The query text of a link that the server put into a widget. */
  docListParams: string;
  /** The terms to mark in the documents. */
  highlights: readonly string[];
}

/** The documents behind what a reader clicks in a widget. */
export default class WidgetDocuments extends Documents<AnyModel, WidgetDocumentsOptions> {
  static path = '/widgets';

  url() {
    const { docListParams = '', highlights } = this.options;
    // These links are made for the frame of the classic pages.
    const link = docListParams.replace('action=detail_iframe', 'action=detail');
    const query = [...this.buildFilters(), link, queryText({ highlights })];
    return getQivRestUrl(this.path() + (link && '/doclist'), query.filter(Boolean).join('&'));
  }
}

App.setCollections({ WidgetDocuments });
