/*
 * Draws the facts about the document that holds a searched picture, and offers the small drawing
 * helpers that search results share with it. The view is first rendered empty, before the search
 * has answered. `setFound` then stores document and picture size and renders again, and
 * `serializeData` turns both into the values for the template.
 */
import { newDate } from '@/lib/helpers/helpers-dates';
import { html, safeUrl, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { fileNameOf, getAttributesFromQivMMData } from './multimedia-data';

export interface FoundDocument {
  url: string;
  /** "YYYY-MM-DD HH:mm:ss" */
  date: string;
  domain: string;
}

export interface PictureSize {
  width: number;
  height: number;
}

interface ItemOptions {
  multimediaData?: string;
  isMobileBehavior?: boolean;
}

const DATE = 'YYYY-MM-DD HH:mm:ss';

/**
 * A missing or empty date becomes an empty text and never reaches `newDate`.
 */
export const dateOf = (date: string | undefined) => (date ? newDate(date, 'L', DATE) : '');

/** Sites may know nothing but plain HTTP; those that know more lead on by themselves. */
export const domainLink = (domain: string): Html =>
  html`<a href="${safeUrl(`http://${domain}`)}" target="_blank" rel="noopener noreferrer">${domain}</a>`;

/**
 * The text is often just a path, so the title carries the whole address.
 */
export const pageLink = (address: string, text: string): Html =>
  html`<a href="${safeUrl(address)}" target="_blank" rel="noopener noreferrer" title="${address}"
    >${text}</a
  >`;

export const drawFileName = (fileName: string): Html =>
  html`<p class="image-search__file">
    ${
      fileName
        ? html`${t('main:img-search.text.filename')} <b>${fileName}</b>`
        : t('main:img-search.text.no-filename')
    }
  </p>`;

/** The document in which the searched picture stands. It shows once both are known. */
export default class DocumentItem extends View<ItemOptions> {
  declare private document?: FoundDocument;
  declare private picture?: PictureSize;

  className() {
    return 'image-search__document';
  }

  /**
   * Both values are stored before the one render, since the template draws nothing while either is
   * missing.
   */
  setFound(document: FoundDocument, picture: PictureSize): void {
    Object.assign(this, { document, picture });
    this.render();
  }

  serializeData() {
    const { multimediaData, isMobileBehavior = false } = this.options;
    // The defaults are needed because this also runs for the first render, when there is no
    // document yet.
    const { url = '', date, domain = '' } = this.document ?? {};
    return {
      isLoaded: Boolean(this.document && this.picture),
      isMobileBehavior,
      fileName: fileNameOf(getAttributesFromQivMMData(multimediaData).src),
      pathname: URL.canParse(url) ? new URL(url).pathname : url,
      i18nDate: dateOf(date),
      domain,
      backlink: url,
      width: this.picture?.width,
      height: this.picture?.height,
    };
  }

  template(data: ReturnType<DocumentItem['serializeData']>) {
    if (!data.isLoaded) return html``;
    return html`<p class="image-search__domain">${domainLink(data.domain)}</p>
      <p class="image-search__page">
        ${pageLink(data.backlink, data.pathname)} <time>${data.i18nDate}</time>
      </p>
      ${drawFileName(data.fileName)}
      <p class="image-search__size">(${data.width} x ${data.height})</p>`;
  }
}
