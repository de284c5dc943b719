/*
 * Runs the panel for the discussion of one model: it checks the rights, loads the comments and
 * fills the regions for list, write box and search results. Rendering starts a load, which asks
 * for the comments and the current user side by side. The first answer builds the list and the
 * box, later ones are merged into the list already shown. The total is shared state, set from
 * loaded comments, from the model's nbComments and by differences sent over mainChannel. A search
 * takes its own path from the field through the store to the results and the marks.
 */
import type Comments from '@/corvex/collections/comments.coll';
import { whileLoading } from '@/corvex/helpers/while-loading';
import type { DocumentPermissions } from '@/corvex/models/documents/document.model';
import type Entity from '@/corvex/models/entity.model';
import type User from '@/corvex/models/user.model';
import '@/corvex/stores/comment.store';
import '@/corvex/stores/user.store';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { countChanges, View, type Id } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { isHeldIn } from '@/ui/core/input-guard';
import CommentListView, { type Discussion } from './comment-list.view';
import CommentWrite from './comment-write.view';
import SearchResultsView from './comments-search.view';
import { markComments, unmarkComments } from '@/corvex/components/comments/search-marks';

export interface CommentsViewOptions {
  /** "entity" for the comments on an entity. */
  store?: string;
  /**
   * Stands in as the user of the discussion when no writer was found. It never opens the write
   * box, which needs the writer himself.
   */
  userInfo?: User;
  /** The document, where a classic page shows the panel. */
  idArticle?: Id;
  displayHeader?: boolean;
  /** Offers to close the panel. */
  entityMode?: boolean;
  controller?: {
    /**
     * Makes ordinary loads, a retry included, go past the cache.
     */
    forceFetchComments?: boolean;
    scrollToCommentsAtStart?: boolean;
    scrollToComments(): void;
  };
}

/** The discussion of a document or an entity. Triggers "totalCommentCount" with the number of comments and replies. */
export default class CommentsView<O extends CommentsViewOptions = CommentsViewOptions> extends View<O> {
  declare private total: number;

  initialize() {
    this.total = 0;
    this.listenTo(ventChannel, Events.REMOVE_COMMENTS_HIGHLIGHT, this.removeHighlight);
    // Takes a difference, not a new total: with 12 shown, a change of -3 shows 9.
    const changeTotal = (change: number, about = this.model) => {
      // A slow answer may belong to what was read before.
      if (about === this.model) this.showTotal(this.total + change);
    };
    const takeCounts = () => mainChannel.reply('comments:updateTotalCommentCount', changeTotal);
    takeCounts();
    // A classic page keeps the discussions of several documents: the count is that of the one in use.
    for (const type of ['focusin', 'pointerdown'] as const) this.listenToDom(this.el, type, takeCounts);
    // Another discussion may be the one in use by then.
    this.listenTo(this.model, 'change:nbComments', (_model: unknown, count: number) => {
      // An equal number means that the change has been counted here already, so nothing is loaded
      // again.
      if (count === this.total) return;
      this.showTotal(count);
      // A colleague has answered since.
      if (this.getChildView('list')) this.load(false);
    });
    // Names its own function, because another panel may have registered its handler under the same
    // request since.
    this.on('destroy', () => mainChannel.stopReplying('comments:updateTotalCommentCount', changeTotal));
  }

  className() {
    return 'comments';
  }

  regions() {
    // Without the right to view, the template is empty, and without a header there is no place for
    // results.
    const optional = (el: string) => ({ el, allowMissingEl: true });
    return {
      resultsRegion: optional('.comments__results'),
      list: optional('.comments__list'),
      write: optional('.comments__write'),
    };
  }

  events() {
    return {
      'keydown input': 'onKeyDown',
      'input .comments__search input': 'onInput',
      'click .js-search': () => this.instantRequest(),
      'click .js-retry': () => this.load(),
      'click .js-close': () => this.toggleCommentsView(),
    };
  }

  template() {
    const { displayHeader = true, entityMode } = this.options;
    if (!this.canView()) return html``;
    const search = t('main:comments.search-placeholder');
    return html`${
        displayHeader &&
        html`<header class="comments__header">
          <h2>
            <i class="icon icon-chat" aria-hidden="true"></i> ${t('main:comments.comments-title')}
            <span class="comments__total"></span>
          </h2>
          <div class="comments__search">
            <input type="search" class="form-control" aria-label="${search}" placeholder="${search}" />
            <button type="button" class="iconButton js-search" aria-label="${search}">
              <i class="icon icon-search"></i>
            </button>
            <div class="comments__results"></div>
          </div>
          ${
            entityMode &&
            html`<button type="button" class="iconButton js-close" aria-label="${t('main:dialog.close')}">
              <i class="icon icon-cancel"></i>
            </button>`
          }
        </header>`
      }
      <p class="comments__failure" role="alert" hidden>
        ${t('main:comments.failed')}
        <button type="button" class="btn btn-primary js-retry">${t('main:comments.retry')}</button>
      </p>
      <div class="comments__list"></div>
      <div class="comments__write"></div>`;
  }

  onRender() {
    // Toggled rather than added, so that a later render with the right to view shows the panel
    // again.
    this.el.classList.toggle('hidden', !this.canView());
    if (!this.canView()) return;
    this.load();
  }

  onAttach() {
    const { controller } = this.options;
    if (controller?.scrollToCommentsAtStart) controller.scrollToComments();
  }

  isEntityComment(): boolean {
    return this.options.store === 'entity';
  }

  toggleCommentsView(): void {
    ventChannel.trigger(Events.ENTITY_TOGGLE_COMMENTS_VIEW);
  }

  onKeyDown({ key }: JQuery.KeyDownEvent) {
    if (key === 'Enter') this.instantRequest();
  }

  /** An emptied field has found nothing. */
  onInput({ currentTarget }: JQuery.TriggeredEvent<Element, unknown, HTMLInputElement>) {
    if (!currentTarget.value) this.instantRequest();
  }

  /** Searches for the text of the search field. */
  instantRequest(): void {
    // The first input is the search field, because the header comes before the write box, which
    // has an input of its own.
    const text = this.el.querySelector('input')!.value.trim();
    ventChannel.trigger(Events.REMOVE_COMMENTS_HIGHLIGHT);
    // Too short a text, an emptied field included, ends the search: the marks are already gone,
    // the results are cleared and the store is not asked.
    if (text.length < Consts.META_SEARCH_MIN_CHARACTERS) {
      this.getRegion('resultsRegion').empty();
      return;
    }
    const found = mainChannel.request('store:comments:searchComments', this.model, text);
    void whileLoading(Promise.resolve(found)).then(
      (comments) => {
        // What has been written since asks for something else.
        if (this.isDestroyed() || this.el.querySelector('input')!.value.trim() !== text) return;
        // The marks go only into .comment-content elements. The results have none, so their
        // excerpts stay unmarked.
        this.buildSearchResultsList(comments);
        markComments(text);
      },
      // The store has told of it.
      () => {},
    );
  }

  buildSearchResultsList(collection: Comments): void {
    const { idArticle = this.model.id } = this.options;
    this.showChildView('resultsRegion', new SearchResultsView({ collection, idArticle }));
  }

  removeHighlight(): void {
    unmarkComments();
  }

  private load(useCache = !this.options.controller?.forceFetchComments): void {
    const failure = this.$('.comments__failure').prop('hidden', true);
    const user = this.findUser();
    // Noted before the request and compared when the answer arrives. If the two differ while a
    // list is shown, the answer is dropped and loaded again without the cache. On a first load
    // there is no list yet that could be newer than the answer.
    const changes = countChanges();
    void mainChannel.request('store:comments:getCollection', {
      document: this.model,
      withReplies: true,
      ...(!useCache && { useCache }),
      context: this,
      success: (comments) => {
        // A slow answer may be older than what he has published meanwhile.
        if (this.getChildView('list') && changes !== countChanges()) return this.load(false);
        void user.then((writer) => this.showComments(comments, writer));
      },
      error: (_comments, _response, event) => {
        // The panel tells of the failure itself, with a button to try again, so the event's
        // default is cancelled.
        event.preventDefault();
        failure.prop('hidden', false);
      },
    });
  }

  /** Everybody may discuss entities. */
  private may(right: 'view' | 'add'): boolean {
    const permissions = this.model.get('permissions') as DocumentPermissions | undefined;
    // Only an explicit true counts for a document: missing permissions or a missing right mean no.
    return this.isEntityComment() || permissions?.comments?.[right] === true;
  }

  private canView(): boolean {
    return this.may('view');
  }

  /** Who writes here, if he may. */
  private async findUser(): Promise<User | undefined> {
    if (!this.may('add')) return undefined;
    // A failed request counts as no user, so the comments are still shown, just without a write
    // box.
    return Promise.resolve(mainChannel.request('store:user:getCurrent')).catch(() => undefined);
  }

  private showComments(comments: Comments, writer?: User): void {
    // Comments and user arrive later, when the panel may be gone.
    if (this.isDestroyed()) return;
    const first = comments.filter((comment) => !comment.get('parentId'));
    // Replies are filtered out above and counted through their parents. Three comments with 2, 0
    // and 1 replies make 3 + 3 = 6.
    this.showTotal(first.reduce((sum, comment) => sum + 1 + comment.get('repliesNumber'), 0));
    // What has come since joins the others: he may be writing below them, or a reply to one that was deleted.
    const shown = this.getChildView('list') as CommentListView | undefined;
    // The models are merged into the collection that the list and the write box already hold.
    // Putting another collection in its place would part them from what is shown.
    if (shown) return void shown.collection.set(comments.models, { remove: !isHeldIn(shown.el) });
    const subject = this.isEntityComment() ? 'entity' : 'article';
    const discussion: Discussion = {
      document: this.model,
      comments,
      user: writer ?? this.options.userInfo,
      canAdd: writer?.get('hasValidEmail') === true,
      placeholder: t(`main:comments.reply-main-${subject}-placeholder`),
    };
    this.showChildView('list', new CommentListView({ collection: comments, discussion }));
    // Three outcomes: a writer with a valid email address gets the box, one without it gets a
    // hint, and whoever may not add comments gets neither.
    if (discussion.canAdd) this.showWriteBox(discussion);
    else if (writer) {
      const message = html`<p>${t('main:comments.no-email-to-comment')}</p>`;
      this.el.querySelector('.comments__write')!.innerHTML = message.text;
    }
  }

  private showWriteBox({ comments, placeholder, user }: Discussion): void {
    const { model } = this;
    // The write box waits for this promise. A refused comment rejects at the await, so the score
    // is refreshed only after a success.
    const submit = async (text: string) => {
      await mainChannel.request('store:comments:addNewComment', text, model, comments);
      if (this.isEntityComment()) {
        ventChannel.trigger(Events.ENTITY_REFRESH_ENTITY_SCORE, { model: model as Entity });
      }
    };
    this.showChildView(
      'write',
      new CommentWrite({ about: model.get('title') as string, placeholder, user, submit }),
    );
  }

  private showTotal(total: number): void {
    // Kept even without a header to show it in, since later differences are added to it and
    // listeners are still told.
    this.total = total;
    const place = this.el.querySelector('.comments__total');
    if (place) place.textContent = String(total);
    this.triggerMethod('totalCommentCount', total);
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** Takes the marks of a search out of all comments. */
    [Events.REMOVE_COMMENTS_HIGHLIGHT](): void;
  }
}
