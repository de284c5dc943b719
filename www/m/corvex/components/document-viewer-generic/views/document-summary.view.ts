import type Document from '@/corvex/models/documents/document.model';
import { cleanHtml, type Html } from '@/lib/html';
import { View } from '@/lib/mvc';

/** A document's summary, in the language in which the document is read. */
export default class DocumentSummaryView extends View<object, Document> {
  className() {
    return 'summary-container';
  }

  attributes() {
    return { dir: 'auto' };
  }

  modelEvents() {
    return { 'change:lastDisplayedLanguage change:summary': 'render' };
  }

  template(): Html {
    return cleanHtml(this.model.get('summary'));
  }
}
