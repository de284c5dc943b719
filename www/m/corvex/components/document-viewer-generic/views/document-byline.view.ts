/*
 * Shows the source, link, time and author of a document above its summary, each only if the reader
 * has the right to that field. The summary is hidden while the text begins with the same words.
 * That is decided after rendering, and again when the controller reports another text or the
 * model's summary changes. Hiding is a matter of a class, so the summary can come back without a
 * new render.
 */
import { Consts } from '@/consts';
import type Document from '@/corvex/models/documents/document.model';
import { checkDocViewerFieldRight } from '@/lib/helpers/helpers-rights';
import { formatTimestamp } from '@/lib/helpers/helpers-templates';
import { html, textOf } from '@/lib/html';
import { View } from '@/lib/mvc';
import type DocumentGenericController from '@/corvex/components/document-viewer-generic/document-generic.controller';
import DocumentSummaryView from './document-summary.view';

interface BylineOptions {
  controller: DocumentGenericController;
}

/** No summary is longer, with whatever markup stands before it. */
const BEGINNING = 20_000;

/**
 * Cuts before parsing, so a very long body costs no more than its beginning. Runs of white space
 * become one space, so line breaks in the markup do not spoil the comparison.
 */
const plain = (markup = '') => textOf(markup.slice(0, BEGINNING)).replaceAll(/\s+/g, ' ');

/** What a reader wants to know before he reads: who says it, when, and in short what. */
export default class DocumentBylineView extends View<BylineOptions, Document> {
  initialize({ controller }: BylineOptions) {
    this.listenTo(controller, 'text:changed', this.toggleSummary);
  }

  className() {
    return 'document-byline';
  }

  regions() {
    return { summary: '.js-summary' };
  }

  modelEvents() {
    return { 'change:summary': 'toggleSummary' };
  }

  template() {
    const { model } = this;
    // A missing right gives false here, which leaves out the matching element below.
    const source = this.mayShow('source') && model.getForDisplay('sourceLabel');
    const url = this.mayShow('domain') && model.getForDisplay('url');
    const time = this.mayShow('dateCreation') && model.get('timestamp');
    const author =
      this.mayShow('author') && (model.getForDisplay('authorName') || model.getForDisplay('author'));
    const isTweet = model.get('docType') === Consts.TYPE_TWEET;
    // The text of the link: the server, else the domain, else the full address. A tweet skips the
    // domain, so without a server it shows its address.
    const site = model.getForDisplay('server') || (!isTweet && model.getForDisplay('domain')) || url;
    return html`<p class="document-byline__facts">
        ${source && html`<strong class="document-byline__source">${source}</strong>`}
        ${url && html`<a href="${url}" target="_blank" rel="noopener noreferrer">${site}</a>`}
        ${Boolean(time) && html`<time>${formatTimestamp('shortFormatNoSeconds', Number(time))}</time>`}
        ${author && html`<span>${author}</span>`}
      </p>
      <div class="js-summary"></div>`;
  }

  onRender() {
    if (this.mayShow('summary'))
      this.showChildView('summary', new DocumentSummaryView({ model: this.model }));
    this.toggleSummary();
  }

  /** Many sites begin the text with its summary: once is enough, unless a file stands in the text's place. */
  toggleSummary(): void {
    const { model } = this;
    // In the "original" view an empty summary counts as repeated too, since every text starts with
    // an empty one. In other views the summary stays visible.
    const isRepeated =
      this.options.controller.mainView.type === 'original' &&
      plain(model.get('body')).startsWith(plain(model.get('summary')));
    this.$('.js-summary').toggleClass('hidden', isRepeated);
  }

  private mayShow(field: string): boolean {
    return checkDocViewerFieldRight(field, this.model, 1);
  }
}
