/*
 * Shows found comments as buttons and hides or shows them on an event of ventChannel. Escape, a
 * click in the main area and a choice all trigger that event with false, so the view hides but
 * keeps its rendered results. A choice then goes to the comment, through the classic viewer if
 * there is one for the document, otherwise by the element id that the comment list gives its
 * items.
 */
import type Comments from '@/corvex/collections/comments.coll';
import { Events } from '@/events';
import { getClassicViewer } from '@/lib/classic';
import { displayAvatar, formatTimestamp } from '@/lib/helpers/helpers-templates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { openLayer } from '@/ui/core/layers';
import { showMentions } from '@/corvex/components/comments/mentions';

interface SearchResultsOptions {
  /** The document, by which a classic page finds the comment. */
  idArticle?: Id;
}

const closeAll = () => void ventChannel.trigger(Events.TOGGLE_COMMENTS_SEARCH_RESULTS, false);

/** The comments that a search found, until the user turns to something else. */
export default class SearchResultsView extends View<SearchResultsOptions, never, Comments> {
  initialize() {
    const { outside } = this.ui();
    this.listenTo(ventChannel, Events.TOGGLE_COMMENTS_SEARCH_RESULTS, this.toggle);
    this.listenToDom(document, 'click', ({ target }) => {
      if (target instanceof Element && target.closest(outside)) closeAll();
    });
  }

  ui() {
    return { outside: '#main-view, main' };
  }

  className() {
    return 'comments-results';
  }

  events() {
    return { 'click .listItem': 'onClickResult' };
  }

  template() {
    if (!this.collection.length) return html`<p>${t('main:comments.no-results')}</p>`;
    return html`${this.collection.map((comment) => {
      const { date, user } = comment.attributes;
      return html`<button type="button" class="listItem">
        ${displayAvatar(user.name, user.avatar)}
        <span class="comments-results__text">
          <b>${user.name}</b> <time>${formatTimestamp('shortFormat', date)}</time>
          <span class="text-overflow">${showMentions(comment.get('content'))}</span>
        </span>
      </button>`;
    })}`;
  }

  onAttach() {
    // Called directly, since the event would also show the results of other panels that listen to
    // it.
    this.toggle(true);
  }

  onClickResult({ currentTarget }: JQuery.ClickEvent<Element, unknown, Element, Element>) {
    // The position of the button among the children is the index in the collection, so the
    // template may render nothing else beside the buttons.
    const id = this.collection.at([...this.el.children].indexOf(currentTarget))!.id!;
    closeAll();
    const { idArticle } = this.options;
    const classicViewer = getClassicViewer(idArticle);
    if (classicViewer) classicViewer.gotoComment(idArticle, id);
    else document.getElementById(`comment-${id}`)?.scrollIntoView({ behavior: 'smooth' });
  }

  private toggle(isShown: boolean): void {
    this.el.hidden = !isShown;
    // Both states use the key 'layer': hiding hands over an empty function where showing hands
    // over what openLayer returned. Escape comes back here through the event, with false.
    this.own(isShown ? openLayer({ onEscape: closeAll }) : () => {}, 'layer');
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** Shows or hides what the searches in comments have found. */
    [Events.TOGGLE_COMMENTS_SEARCH_RESULTS](isShown: boolean): void;
  }
}
