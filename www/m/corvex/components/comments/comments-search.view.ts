/*
 * Lists found comments in a layer over the page and marks a text inside the comments shown there.
 * The view draws one button for each comment of its collection, opens its layer once attached, and
 * destroys itself on Escape, a press outside or a choice. A chosen comment goes to the caller's
 * callback, which has to bring it into view. The marking is independent of the view and finds its
 * earlier marks by their class.
 */
import Mark from 'mark.js';
import type Comments from '@/corvex/collections/comments.coll';
import type Comment from '@/corvex/models/comment.model';
import { displayAvatar, formatTimestamp } from '@/lib/helpers/helpers-templates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { openLayer } from '@/ui/core/layers';

const MARK = 'comment-text-highlight';

/** Marks a text in the comments on the page, instead of the one before. */
export function highlightComments(text: string): void {
  const contents = new Mark([...document.querySelectorAll<HTMLElement>('.comment-content')]);
  contents.unmark({
    className: MARK,
    // New marks wait until the old ones are out. An empty text therefore only clears, and a text
    // of two words is marked as one phrase.
    done: () => {
      if (text) contents.mark(text, { className: MARK, separateWordSearch: false });
    },
  });
}

interface SearchResultsOptions {
  collection: Comments;
  /** Brings a comment into view. */
  onChoose(comment: Comment): void;
}

/** The comments that a search found, until the user turns to something else. */
export default class SearchResultsView extends View<SearchResultsOptions, never, Comments> {
  declare private closeLayer?: () => void;

  className() {
    return 'comments-results';
  }

  events() {
    return { 'click .listItem': 'onClickResult' };
  }

  template() {
    if (!this.collection.length) return html`<p>${t('main:comments.no-results')}</p>`;
    return html`${this.collection.map((comment) => {
      const { content, date, user } = comment.attributes;
      return html`<button type="button" class="listItem">
        ${displayAvatar(user.name, user.avatar)}
        <span class="comments-results__text">
          <b>${user.name}</b> <time>${formatTimestamp('shortFormat', date)}</time>
          <span class="text-overflow">${content}</span>
        </span>
      </button>`;
    })}`;
  }

  onAttach() {
    const close = () => this.destroy();
    this.closeLayer = openLayer({ element: this.el, onEscape: close, onPressOutside: close });
  }

  onBeforeDestroy() {
    this.closeLayer?.();
  }

  onClickResult({ currentTarget }: JQuery.ClickEvent<Element, unknown, Element, Element>) {
    // The buttons are the direct children of the element in collection order, so the third button
    // stands for index 2. Anything else rendered beside them would shift this.
    const comment = this.collection.at([...this.el.children].indexOf(currentTarget))!;
    const { onChoose } = this.options;
    this.destroy();
    onChoose(comment);
  }
}
