import { formatTimestamp } from '@/lib/helpers/helpers-templates';
import { html, textOf } from '@/lib/html';
import DocumentMetadataView, { type DocumentMetadataOptions } from './document-metadata.view';

const plain = (markup: string | undefined) => textOf(markup).replaceAll(/\s+/g, ' ');

/** What a reader wants to know before he reads: who says it, when, and in short what. */
export default class DocumentBylineView extends DocumentMetadataView {
  className() {
    return 'document-byline';
  }

  initialize(options: DocumentMetadataOptions) {
    super.initialize(options);
    if (options.controller) this.listenTo(options.controller, 'text:changed', this.toggleSummary);
  }

  template() {
    const data = this.serializeData();
    const author = data.authorName || data.author;
    const domain = this.model.getForDisplay('server') || data.domain;
    return html`<p class="document-byline__facts">
        ${
          data.displaySource &&
          data.sourceLabel &&
          html`<strong class="document-byline__source">${data.sourceLabel}</strong>`
        }
        ${
          data.displayDomain &&
          data.url &&
          html`<a href="${data.url}" target="_blank" rel="noopener noreferrer">${domain}</a>`
        }
        ${
          data.displayDateCreation &&
          data.timestamp &&
          html`<time>${formatTimestamp('localizedFullDate', data.timestamp)}</time>`
        }
        ${data.displayAuthor && author && html`<span>${author}</span>`}
      </p>
      ${data.displaySummary && html`<div class="js-summary"></div>`}`;
  }

  onRender() {
    super.onRender();
    this.toggleSummary();
  }

  /** Many sites begin the text with its summary: once is enough. */
  toggleSummary(): void {
    const { model } = this;
    const isRepeated = plain(model.get('body')).startsWith(plain(model.get('summary')));
    this.$('.js-summary').toggleClass('hidden', isRepeated);
  }
}
