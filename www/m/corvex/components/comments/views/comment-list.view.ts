/*
 * Draws a discussion as a list of comments, each with a nested list of its replies, and lets users
 * answer, edit and delete. One Discussion object is handed from the list to its items and on to
 * the lists of replies, so both levels share the document, the user and the collection of all
 * comments. Changes are requested from the store over mainChannel, while the items follow their
 * model and its replies by listening. Write boxes open in regions of the item and close once the
 * store has accepted the text.
 */
import type Comments from '@/corvex/collections/comments.coll';
import type Comment from '@/corvex/models/comment.model';
import type User from '@/corvex/models/user.model';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { displayAvatar, formatTimestamp } from '@/lib/helpers/helpers-templates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type AnyModel, type Collection } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import confirmed from '@/ui/Dialog/confirmed';
import { nearestControl, noteSpot, returnFocusTo } from '@/ui/core/returning-focus';
import ActionMenu from '@/ui/Menu/ActionMenu.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import CommentWrite from './comment-write.view';
import { showMentions } from '@/corvex/components/comments/mentions';

/** What all comments on one thing share. */
export interface Discussion {
  document: AnyModel;
  /**
   * The list view compares its own collection with this very object to recognise the top level. A
   * copy would let replies appear there as well.
   */
  comments: Comments;
  user?: User;
  canAdd: boolean;
  /** Asks for a comment in the words that suit the thing. */
  placeholder: string;
}

interface DiscussionOptions {
  discussion: Discussion;
}

const METHOD_NOT_ALLOWED = 405;

class CommentItemView extends View<DiscussionOptions, Comment> {
  initialize() {
    // The handlers write into elements of the template, so they are bound only when it is there:
    // showContent would fail without its .comment-content.
    this.on('render', () => {
      this.listenTo(this.model, 'change:content', this.showContent);
      this.listenTo(this.model.get('replies'), 'update reset', this.showReplyCount);
    });
  }

  className() {
    return this.isReply() ? 'reply-container' : 'comment-container';
  }

  attributes() {
    return { id: `comment-${this.model.id}` };
  }

  regions() {
    // The template leaves these two places out for a reply, so a missing element is allowed.
    const optional = (el: string) => ({ el, allowMissingEl: true });
    return {
      menu: '.comment__menu',
      edit: '.comment__edit',
      replies: optional('.comment__replies'),
      reply: optional('.comment__reply'),
    };
  }

  events() {
    return { 'click .js-reply': 'onReply' };
  }

  template() {
    const { date, user, username } = this.model.attributes;
    return html`${displayAvatar(user.name, user.avatar)}
      <div class="comment__main">
        <div class="comment__head">
          <b>${username}</b>
          <time>${formatTimestamp('shortFormat', date)}</time>
          <div class="comment__menu"></div>
        </div>
        <div class="comment-content"></div>
        <div class="comment__edit"></div>
        ${
          !this.isReply() &&
          html`<div class="comment__foot">
              ${
                this.options.discussion.canAdd &&
                html`<button type="button" class="btn btn-xs btn-primary js-reply">
                  <i class="icon icon-chat" aria-hidden="true"></i> ${t('main:comments.reply')}
                </button>`
              }
              <span id="comment-reply-count-${this.model.id}" class="js-count"></span>
            </div>
            <div class="comment__replies"></div>
            <div class="comment__reply"></div>`
        }
      </div>`;
  }

  onRender() {
    const { discussion } = this.options;
    this.showContent();
    this.showMenu();
    // Replies stop here, which also ends the recursion: a list builds items, and an item that is
    // no reply builds another list.
    if (this.isReply()) return;
    this.showReplyCount();
    this.showChildView('replies', new CommentListView({ collection: this.model.get('replies'), discussion }));
  }

  onReply() {
    const { comments, document, user } = this.options.discussion;
    // A second press goes back to the reply already begun instead of replacing the box and losing
    // its text.
    const begun = this.getChildView('reply');
    if (begun) return (begun as CommentWrite).focus();
    const close = () => this.getRegion('reply').empty();
    const box = new CommentWrite({
      about: document.get('title') as string,
      placeholder: t('main:comments.reply-placeholder'),
      user,
      // The box closes only after the request has succeeded. The returned promise lets the box
      // wait for it, and after a failure the text is still there.
      submit: (text) =>
        mainChannel.request('store:comments:addNewReply', text, comments, this.model, document).then(close),
      onCancel: close,
    });
    this.showChildView('reply', box);
    box.focus();
  }

  private isReply(): boolean {
    return Boolean(this.model.get('parentId'));
  }

  private showContent(): void {
    this.el.querySelector('.comment-content')!.innerHTML = showMentions(this.model.get('content')).text;
  }

  private showReplyCount(): void {
    // Replies run this too when their collection changes, but have no place for a count. Without
    // replies the place is emptied; 1 takes the singular text, 3 the plural one.
    const place = this.el.querySelector('.js-count');
    const count = this.model.get('replies').length;
    const text = count === 1 ? 'reply-one-reply' : 'reply-multiple-replies';
    if (place) place.textContent = count ? `${count} ${t(`main:comments.${text}`)}` : '';
  }

  /** Everybody may change what he wrote; administrators may change all. */
  private showMenu(): void {
    const { user } = this.options.discussion;
    // Ids are compared as strings, so 7 and "7" are the same user. Without a user nothing counts
    // as his own, and only an administrator gets the menu.
    const isOwn = user !== undefined && String(user.id) === String(this.model.get('user').id);
    if (!isOwn && !checkUserRight(Consts.MODULE_DIFF, Consts.RIGHT_ADMIN)) return;
    const menu: ActionMenu = new ActionMenu({
      options: {
        edit: { label: t('main:comments.comment-edit'), callback: () => this.edit(menu) },
        delete: { label: t('main:comments.comment-delete'), callback: () => this.askDeletion(menu) },
      },
      menuOptions: { overlapReferenceElement: false, width: '150px', positionX: 'before' },
    });
    this.showChildView('menu', menu);
  }

  private edit(menu: ActionMenu): void {
    menu.closeMenu();
    const begun = this.getChildView('edit');
    if (begun) return (begun as CommentWrite).focus();
    ventChannel.trigger(Events.REMOVE_COMMENTS_HIGHLIGHT);
    const close = () => {
      this.getRegion('edit').empty();
      this.el.classList.remove('comment--edited');
    };
    const { document, placeholder } = this.options.discussion;
    const box = new CommentWrite({
      about: document.get('title') as string,
      value: this.model.get('content'),
      placeholder,
      submitLabel: t('main:comments.comment-edit-accept'),
      // The fail handler only adds a message for one status. It passes the same promise on, so the
      // box closes on success alone and still learns of a refusal.
      submit: (text) =>
        mainChannel
          .request('store:comments:updateCommentOrReply', this.model, text)
          .fail((_comment, { status }) => {
            if (status === METHOD_NOT_ALLOWED)
              SnackBarModule().error(t('main:comments.comment-edit-refused'));
          })
          .then(close),
      onCancel: close,
    });
    this.el.classList.add('comment--edited');
    this.showChildView('edit', box);
    box.focus();
  }

  private async askDeletion(menu: ActionMenu): Promise<void> {
    menu.closeMenu();
    const text = (name: string) => t(`main:comments.comment-delete-modal-${name}`);
    const message = text(this.isReply() ? 'message-reply' : 'message');
    if (!(await confirmed({ title: text('title'), message, confirmLabel: text('accept') }))) return;
    // Spot and list are noted before the request, because the element has no parent any more once
    // the comment is taken out.
    const spot = noteSpot(document.activeElement as HTMLElement | null);
    const list = this.el.parentElement;
    // It goes at once, and comes back if the server refuses.
    const error = () => {
      // Looks in the whole page by id, since a comment that comes back may be drawn in another
      // element than this one.
      const [again] = document.querySelectorAll<HTMLElement>(
        `#comment-${this.model.id} .comment__menu button`,
      );
      // The body is active when nothing else has the focus. Whoever has moved on to another
      // control meanwhile is not pulled back.
      if (document.activeElement === document.body) returnFocusTo(again, { preventScroll: true });
    };
    void mainChannel.request('store:comments:deleteCommentById', { model: this.model, error });
    // The only one leaves nothing in its list.
    returnFocusTo(spot() ?? nearestControl(list), { preventScroll: true });
  }
}

/** Comments with the replies to each, or the replies to one. */
export default class CommentListView extends CollectionView<DiscussionOptions, Comment, Collection<Comment>> {
  className() {
    return 'comment-list';
  }

  childView() {
    return CommentItemView;
  }

  childViewOptions(): DiscussionOptions {
    return { discussion: this.options.discussion };
  }

  /** New replies join the list of all comments, too. */
  viewFilter({ model }: View<object, Comment>) {
    // In the list of all comments a model with a parentId is left out, as the item of its parent
    // shows it. A list of replies has a collection of its own, so the first test lets everything
    // through.
    return this.collection !== this.options.discussion.comments || !model.get('parentId');
  }
}
