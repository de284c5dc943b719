/*
 * Shows a list of documents one page at a time, inside an element named by a selector. Build waits
 * for that element, puts the header and the list into it and draws page 0. From then on each click
 * on a turner leads back to showPage, which redraws both parts from the same array, so no page
 * needs another request. The current page number is the state that carries over between draws.
 */
import { T, TF } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { whenPresent } from '@classic/shell/nodes';
import { dayjs } from '@/lib/dates';
import { html, safeUrl } from '@/lib/html';
import { iconButton } from '@/ui/core/icon-button';

export interface PreviewedDocument {
  /** In milliseconds since 1970. */
  indexed: number;
  domain_url: string;
  url: string;
  title?: string;
  summary?: string;
}

const TITLE_LENGTH = 55;

function block({ indexed, domain_url: site, url, summary = '', title: given }: PreviewedDocument) {
  // An empty title counts as missing too, so the heading then shows the first 55 characters of the
  // summary, or nothing when there is no summary either.
  const title = given || summary.slice(0, TITLE_LENGTH);
  const heading = html`<div class="document_title readertitle_not_read" title="${title}">${title}</div>`;
  return html`<div class="my_srcread_res document_block">
    <div class="dhandler-information">
      <span class="document_info">${dayjs(Number(indexed)).format('DD-MM-YYYY HH:mm:ss')}</span>&nbsp;
      <span class="document_info">${site}</span>
      ${/^https?:\/\//i.test(url) ? html`<a href="${safeUrl(url)}" target="_blank" rel="noopener noreferrer">${heading}</a>` : heading}
    </div>
    <div class="document_content readerdesc_not_read">
      <div class="document_thumb_content">${summary}</div>
      <div class="document_thumbnail_clear"></div>
    </div>
  </div>`;
}

/** The documents that a source would bring, page by page. It has them all from the start. */
export class SourceDocsPreview {
  static readonly NAME = 'SourceDocsPreview';

  page = 0;
  readonly header = createNode(html`<div class="search_res_nav source-preview__bar"></div>`);
  readonly container = createNode(html`<div id="listresult_cairnelpreview" class="search_res_list"></div>`);

  /** `anchor` is the selector of the element that gets the list. */
  constructor(
    readonly docs: readonly PreviewedDocument[],
    readonly anchor: string,
    readonly docs_per_page: number,
  ) {}

  Build(): void {
    whenPresent(this.anchor, (place) => {
      place.append(this.header, this.container);
      this.showPage(0);
    });
  }

  /**
   * Pages count from 0. With 23 documents at 10 a page, page 2 starts at 20 and ends at 23: the
   * header reads "21 - 23" and gets no button onwards.
   */
  showPage(page: number): void {
    const { docs, header } = this;
    const start = page * this.docs_per_page;
    const end = Math.min(docs.length, start + this.docs_per_page);
    // Read before the header is redrawn, since the button that has the focus goes away with the
    // old content.
    const hadFocus = header.contains(document.activeElement);
    const total = TF('community_first_results_count_label', docs.length);
    // Has to be compared before the field takes the new number.
    const isForward = page > this.page;
    this.page = page;
    // The smaller of the two numbers makes an empty list read "0 - 0" instead of "1 - 0".
    showFragment(
      header,
      html`<span class="my_srcread_rescount" role="status"
        >${Math.min(start + 1, end)} - ${end} ${total}</span
      >`,
    );
    if (page > 0) header.append(this.turner('back', T('preview'), 'icon-angle-left', page - 1));
    if (end < docs.length) header.append(this.turner('next', T('next'), 'icon-angle-right', page + 1));
    showFragment(this.container, html`${docs.slice(start, end).map(block)}`);
    // Keyboard users can keep turning the same way: forward focuses the last button, backward the
    // first. At either end that is the one button left.
    if (hadFocus) [...header.querySelectorAll('button')].at(isForward ? -1 : 0)?.focus();
  }

  private turner(way: 'back' | 'next', label: string, icon: string, page: number): HTMLElement {
    const button = createNode(
      iconButton(icon, label, { class: `my_srcread_travel_pn my_srcread_travel_pn_${way}` }),
    );
    button.addEventListener('click', () => this.showPage(page));
    return button;
  }
}
