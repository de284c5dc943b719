/*
 * Draws one copy of the picture found on the web, with the pages that show it grouped by file
 * name. The template puts the first pages of a group in view and the others in a hidden block with
 * a button on either side of the fold. `toggleGroup` works on the drawn elements alone, so which
 * groups are open is kept in their `hidden` attributes and not in the model.
 */
import { formatFileSize } from '@/lib/helpers/helpers-files';
import { html, safeUrl, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Model } from '@/lib/mvc';
import { dateOf, domainLink, drawFileName, pageLink } from './document-item.view';

/** A page that shows a copy of the picture. */
export interface Backlink {
  backlink: string;
  pathname: string;
  date?: string;
}

/** A copy of the picture on the web, with the pages that show it, by the name that the file has there. */
export interface ImageResult {
  image_url: string;
  domain: string;
  /** From a collection of stock pictures. */
  isStock: boolean;
  backlinksGroups: { fileName: string; nbBacklinks: number; backlinks: Backlink[] }[];
  width?: number;
  height?: number;
  /** In bytes. */
  size?: number;
}

/** So many pages of a group are shown at once. */
const SHOWN = 2;

const drawPages = (pages: readonly Backlink[]): Html[] =>
  pages.map(
    ({ backlink, pathname, date }) =>
      html`<p class="image-search__page">${pageLink(backlink, pathname)} <time>${dateOf(date)}</time></p>`,
  );

export default class ImageResultView extends View<object, Model<ImageResult>> {
  tagName() {
    return 'li';
  }

  className() {
    return 'image-search__result';
  }

  events() {
    return { 'click .js-more': 'toggleGroup' };
  }

  /**
   * With 5 pages, 2 are drawn openly and 3 in the hidden block, while the button names the full
   * count of 5. A group of one or two pages gets neither block nor button.
   */
  template() {
    const { image_url, domain, isStock, backlinksGroups, width, height, size } = this.model.attributes;
    return html`<img src="${safeUrl(image_url)}" alt="" loading="lazy" />
      <div class="image-search__pages">
        <p class="image-search__domain">
          ${domainLink(domain)} ${isStock && html`<span class="image-search__stock">STOCK</span>`}
        </p>
        ${backlinksGroups.map(({ backlinks, nbBacklinks, fileName }) => {
          const others = backlinks.slice(SHOWN);
          return html`<div class="js-group">
            ${drawPages(backlinks.slice(0, SHOWN))}
            ${
              others.length > 0 &&
              html`<button type="button" class="image-search__more js-more" aria-expanded="false">
                  ${t('main:img-search.text.see-n-matches', { count: nbBacklinks })}
                </button>
                <div class="js-others" hidden>
                  ${drawPages(others)}
                  <button type="button" class="image-search__more js-more">
                    ${t('main:img-search.text.hide-matches')}
                  </button>
                </div>`
            }
            ${drawFileName(fileName)}
          </div>`;
        })}
        ${width && html`<p class="image-search__size">(${width} x ${height}${size && html`, ${formatFileSize(size)}`})</p>`}
      </div>`;
  }

  /**
   * Serves both buttons, the opener and the one inside the block, so it starts from the group
   * around whichever was pressed.
   */
  toggleGroup({ currentTarget }: JQuery.ClickEvent): void {
    const group = (currentTarget as Element).closest('.js-group')!;
    const others = group.querySelector<HTMLElement>('.js-others')!;
    // `:scope >` leaves out the button inside the block, which has the same class.
    const opener = group.querySelector<HTMLElement>(':scope > .js-more')!;
    others.hidden = !others.hidden;
    // The opener is in view exactly while the block is not.
    opener.hidden = !others.hidden;
    // The pressed button has just been hidden, so focus moves to the first unfolded link, or back
    // to the opener. This has to come after the changes above, since a hidden element cannot take
    // focus.
    (others.hidden ? opener : others.querySelector('a'))?.focus();
  }
}
