/*
 * Turns the prepared data of one document into the HTML of its row, without keeping state or
 * reading a model. Flags and values arrive worked out in ArticleData, and drawArticle only chooses
 * which parts to draw. The class names and the attribute data-duplicate-id are also the hooks by
 * which the article view finds the checkbox, title, texts and score placeholder, so they must
 * change on both sides together.
 */
import { displayStars } from '@/lib/helpers/helpers-templates';
import { cleanHtml, html, safeUrl, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';

/** How much of the text a list shows. */
export type DisplayMode = 'full' | 'summary' | 'title';

export interface DisplayedFields {
  displayAuthor?: boolean;
  displaySource?: boolean;
  displayDiscussion?: boolean;
  /**
   * Takes effect only where displaySource is off, as the source and the domain share one place.
   */
  displayDomain?: boolean;
  /** The address as a link or, in the phone app, as a text. */
  displayPermalink?: boolean;
  displayPermalinkNoLink?: boolean;
  displayStatus?: boolean;
  displayThumbnail?: boolean;
  /**
   * Draws just an empty placeholder, which the view fills after rendering if there is a score.
   */
  displayDuplicateSummary?: boolean;
  displayRelevance?: boolean;
}

/** What a list shows of one document. */
export interface ArticleData extends DisplayedFields {
  id: Id;
  title: string;
  /** Where the document has a page of its own, its title is a link. */
  address?: string;
  /**
   * Plain text, already cut to the list's limit; the body is markup instead and goes through
   * cleanHtml.
   */
  summary: string;
  body: string;
  status: string;
  /**
   * False when the configuration shows no date.
   */
  dateToDisplay: string | false;
  author: string;
  thumbnail?: string;
  /**
   * The server where the document names one, otherwise its domain.
   */
  domain: string;
  sourceLabel: string;
  permalink: string;
  displayMode?: DisplayMode;
  commentsCount: number;
  attachmentCount: number;
  synthesisCount: number;
  /**
   * The end of the icon's class name: "lightbulb" gives "icon-lightbulb". isSynthesis picks the
   * matching label.
   */
  annexClass: string;
  isSynthesis: boolean;
  display_nbReaders?: boolean;
  nbReaders: number;
  /** The rank, from 1. */
  articleIndex?: number;
  /**
   * Null and 0 both draw no stars, even with displayRelevance on.
   */
  relevance?: number | null;
  /**
   * True if at least one part of the bottom line is wanted; otherwise the whole paragraph is left
   * out.
   */
  displaySourceOrDomainOrDate: boolean;
}

/** A document, or one of its duplicates, which can't be picked and shows no text. */
export function drawArticle(data: ArticleData, isDuplicate = false): Html {
  // Only "full" and "summary" bring a text; with "title" or no mode the row has neither.
  const { displayMode, permalink } = data;
  // A count of 0 gives false in place of an icon with a zero. With 3 attachments, both the tooltip
  // and the visible number get the 3.
  const count = (icon: string, name: string, number: number) =>
    number > 0 &&
    html`<span title="${t(`main:articleList.${name}`, { count: number })}">
      <i class="icon-${icon}" aria-hidden="true"></i> ${number}
    </span>`;
  // The view reads this id back on a click to tell a duplicate from the main document, whose
  // container must therefore go without it.
  return html`<div class="doclist-item__container" ${isDuplicate && html`data-duplicate-id="${data.id}"`}>
    ${
      !isDuplicate &&
      html`<span class="doclist-item-checkbox mdc-checkbox hidden">
        <input type="checkbox" class="mdc-checkbox__native-control" aria-label="${data.title}" />
      </span>`
    }
    <div class="doclist-item__text">
      <h3 class="doclist-item__title">
        ${data.display_nbReaders && data.articleIndex && html`${data.articleIndex}. `}
        ${
          data.address
            ? html`<a href="${data.address}" class="js-article-title" dir="auto" title="${data.title}"
                >${data.title}</a
              >`
            : html`<button type="button" class="js-article-title" dir="auto" title="${data.title}">
                ${data.title}
              </button>`
        }
      </h3>
      <p class="doclist-item__facts">
        ${data.displayAuthor && data.author && html`<span>${data.author}</span>`}
        ${data.displayStatus && html`<span class="doclist-item__status">${t(`diff:diff_${data.status}`)}</span>`}
        ${data.displayRelevance && data.relevance && displayStars(data.relevance)}
        ${count('attach', 'attachments', data.attachmentCount)}
        ${count(data.annexClass, data.isSynthesis ? 'cited' : 'syntheses', data.synthesisCount)}
        ${data.displayDiscussion && count('chat', 'comments', data.commentsCount)}
        ${
          data.displayPermalink &&
          permalink &&
          html`<a
            class="doclist-item__permalink"
            href="${safeUrl(permalink)}"
            title="${permalink}"
            target="_blank"
            rel="noopener"
            ><i class="icon-link" aria-hidden="true"></i> ${t('main:articleList.permalink')}</a
          >`
        }
      </p>
      ${!isDuplicate && displayMode === 'full' && html`<div class="doclist-item__body js-article-text">${cleanHtml(data.body)}</div>`}
      ${!isDuplicate && displayMode === 'summary' && data.summary && html`<p class="doclist-item__summary js-article-text" dir="auto">${data.summary}</p>`}
      ${data.displayPermalinkNoLink && html`<span class="doclist-item__permalink">${permalink}</span>`}
      ${
        data.displaySourceOrDomainOrDate &&
        html`<p class="doclist-item__source">
          ${data.displaySource ? html`<span>${data.sourceLabel}</span>` : data.displayDomain && html`<span>${data.domain}</span>`}
          ${data.dateToDisplay && html`<span>${data.dateToDisplay}</span>`}
          ${data.display_nbReaders && html`<span>${t('main:articleList.readers', { count: data.nbReaders })}</span>`}
          ${data.displayDuplicateSummary && html`<span class="js-duplicate-summary"></span>`}
        </p>`
      }
    </div>
    ${
      data.displayThumbnail &&
      data.thumbnail &&
      html`<img class="doclist-item__thumbnail" src="${safeUrl(data.thumbnail)}" alt="" loading="lazy" />`
    }
  </div>`;
}
