/*
 * Renders the body of a document, or its abstract when there is no body, or else a message. The
 * markup is cleaned as a string first; what remains of the source's layout is then adjusted in the
 * rendered elements, before the image actions are added.
 */
import type Document from '@/corvex/models/documents/document.model';
import { cleanHtml, html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { $, View } from '@/lib/mvc';
import { addImageActions } from '@/corvex/components/document-viewer-generic/image-actions';
import type DocumentHighlighterController from '@/corvex/components/document-highlighter/document-highlighter.controller';

export interface DocumentContentOptions {
  documentHighlighterController?: DocumentHighlighterController;
}

/** From this many characters on, only the paragraphs in sight are laid out. */
const LONG = 100_000;

/** The text of a document. It comes from outside, with the habits of many sites. */
export default class DocumentContent extends View<DocumentContentOptions, Document> {
  template() {
    const text = this.model.get('body') || this.model.get('abstract');
    return html`<div class="article-body">
      ${text ? cleanHtml(text) : t('main:articleReader.noContent')}
    </div>`;
  }

  onRender() {
    // Counts the body alone, so an abstract is never marked as long; exactly 100,000 characters
    // are not yet long.
    this.el.toggleAttribute('data-long', (this.model.get('body')?.length ?? 0) > LONG);
    for (const picture of this.el.querySelectorAll('img')) {
      // Inline sizes would win over the style sheets.
      picture.style.removeProperty('width');
      picture.style.removeProperty('height');
      picture.style.removeProperty('max-width');
      picture.loading = 'lazy';
    }
    for (const link of this.el.querySelectorAll('a')) {
      link.target = '_blank';
      link.rel = 'noopener noreferrer';
    }
    // Foreign class names could match the platform's own styles. Iframes keep theirs.
    for (const element of this.el.querySelectorAll('[class]:not(iframe)')) element.removeAttribute('class');
    addImageActions(this, this.$('img'), this.model).catch(console.error);
  }

  getMarkableElements(): JQuery {
    return $(this.el);
  }
}
