/*
 * Shows one publication with its comments in a modal layer over the page. `render` ends the
 * overview that was current, asks for the publication and hands the answer to `draw`, which adds
 * container, header, body and comments in that order. Whatever must be undone is registered on one
 * Owner, so `close` has a single thing to end, wherever the overview has got to. The number of
 * comments is kept here: publishing adds one, deleting takes one away, and the paginator then
 * draws the list again.
 */
import { showFieldProblem } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { addInputTextArea } from '@classic/shell/builders/form-fields';
import { ask } from '@classic/shell/io/ask';
import { htmlLabel, T, TF } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { outsideHtml } from '@classic/shell/markup/outside';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { one } from '@classic/shell/nodes';
import { Owner, removeNode } from '@classic/shell/owner';
import { currentUser } from '@classic/shell/settings';
import { formatDate } from '@classic/shell/tools';
import { Paginator } from '@classic/widget/paginator';
import { html, textOf } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { uiChannel } from '@/message-channels';
import { trapFocus } from '@/ui/core/focus';
import InputGuard from '@/ui/core/input-guard';
import { iconButton } from '@/ui/core/icon-button';
import { openLayer } from '@/ui/core/layers';
import { lockScroll } from '@/ui/core/scroll-lock';
import { conversation } from './conversation';
import { bodyOf, drawAsAuthor, drawMetaData, KEY } from './overview-markup';
import { addPhoto } from './photo';
import type { Contribution, PublishedItem } from './protocol';

export interface OverviewOptions {
  closeable?: boolean;
  /** Opens with the comment field ready. */
  reply?: boolean;
  baseNodeSelector?: string;
  /** Gets the number of comments whenever that changes. */
  onCount?(count: number): void;
}

const CLASSIC_PAGE = '#w_content';

/** The one that shows or is on its way: its elements have fixed ids. */
let current: Owner | undefined;

/** A publication with its comments, over the page. */
export class Overview {
  readonly key = KEY;
  readonly per_page = 10;
  readonly maxLengthComent = 300;
  readonly closeable: boolean;
  readonly reply: boolean;
  /** The element that receives it. */
  readonly bigBrother: HTMLElement | null;
  /**
   * Sends and edits the comments. It gets its type, user and id in `drawCommentsList`, so it isn't
   * ready before that.
   */
  readonly conversation = new conversation();
  data?: PublishedItem;
  paginator?: Paginator<Contribution>;

  private readonly owner = new Owner();
  private readonly container = createNode(
    html`<div
      id="${KEY}"
      class="${KEY}_container"
      role="dialog"
      aria-modal="true"
      aria-labelledby="${KEY}_title"
      tabindex="-1"
    >
      <div class="${KEY}_content"></div>
    </div>`,
  );
  private readonly guard = new InputGuard(this.container);
  private count = 0;
  /**
   * True while a comment is on its way, so that a second click doesn't post the same text again.
   */
  private isPublishing = false;

  constructor(
    readonly id: Id,
    private readonly options: OverviewOptions = {},
  ) {
    const selector = options.baseNodeSelector ?? CLASSIC_PAGE;
    // The two options default in opposite ways: `closeable` holds unless it is false, `reply` only
    // if it is true.
    this.closeable = options.closeable !== false;
    this.reply = options.reply === true;
    this.bigBrother = one(selector);
    // A missing node gives just a warning here, but `render` throws for it.
    if (!this.bigBrother) console.warn(`Base node (${selector}) not found`);
  }

  render(): void {
    if (!this.bigBrother) throw new Error('Base node not set');
    const { signal } = this.owner;
    current?.end();
    // Set before the request, so an overview that still waits for its answer is ended too when
    // another one is asked for.
    current = this.owner;
    const leave = () => this.close();
    // Leaving the page calls `close` directly and so skips the guard that `dismiss` goes through.
    uiChannel.on('page:left', leave);
    this.owner.onEnd(() => uiChannel.off('page:left', leave));
    // `showPageWaiting` is called at once, and what it returns runs when the request settles,
    // before `draw`. An error thrown while drawing reaches the same `catch` as a failed request.
    ask('conso.data', { section: 'view', what: 'conversation', id: this.id }, { signal })
      .finally(showPageWaiting())
      .then(({ YUIParam }) => this.draw(YUIParam.data!))
      .catch((error: unknown) => {
        // Takes down what may be half drawn before the failure is told.
        this.close();
        tellFailure(error);
      });
  }

  close(): void {
    this.owner.end();
  }

  /** For the user's own ways out. */
  private dismiss(): void {
    // `close` is handed over as a callback, so the guard comes between the user's wish to leave
    // and the end of the owner.
    void InputGuard.leave(this.container, () => this.close());
  }

  /**
   * Relies on the check in `render` that the base node exists. Each thing that is set up here
   * registers its own undoing with the owner.
   */
  drawContainer(): void {
    const { container, owner } = this;
    const fade = createNode(html`<div class="background_fade"></div>`);
    // Serves both the click beside the overview and Escape. With `closeable` false, both do
    // nothing.
    const dismiss = () => this.closeable && this.dismiss();
    owner.onEnd(() => this.guard.destroy());
    fade.addEventListener('click', dismiss);
    this.bigBrother!.append(fade, container);
    // `openLayer` and `lockScroll` each return the function that undoes them, which goes straight
    // to the owner.
    owner.onEnd(openLayer({ element: container, onEscape: dismiss, coversPage: true }));
    owner.onEnd(lockScroll());
    owner.onEnd(() => [fade, container].forEach(removeNode));
  }

  /**
   * The title is markup and is reduced to text first, so one that holds nothing but tags also
   * falls back to the untitled label. The id of the heading is the one that `aria-labelledby` on
   * the container names.
   */
  drawHeader(item: PublishedItem): void {
    const header = createNode(
      html`<header class="${KEY}_header">
        <div>
          <h1 id="${KEY}_title">${textOf(item.publication.title) || T('overview_untitled')}</h1>
          ${drawMetaData(item)}
        </div>
        ${this.closeable && iconButton('icon-close', T('main_close'))}
      </header>`,
    );
    // Without `closeable` there is no button, hence the `?.`. The selector takes a direct child of
    // the header, not something deeper in the metadata.
    header.querySelector(':scope > button')?.addEventListener('click', () => this.dismiss());
    this.part('content').append(header);
  }

  drawBody({ publication }: PublishedItem): void {
    // 'append' keeps the header that is in the same element already.
    showFragment(this.part('content'), html`<div class="${KEY}_body">${bodyOf(publication)}</div>`, 'append');
  }

  /**
   * The section has to be in place first, since the two calls below find it with
   * `part('comments')`.
   */
  drawComments(item: PublishedItem): void {
    showFragment(this.part('content'), html`<section class="${KEY}_comments"></section>`, 'append');
    this.drawCommentsHeader();
    this.drawCommentsList(item);
  }

  drawCommentsHeader(): void {
    showFragment(
      this.part('comments'),
      html`<h2 class="${KEY}_comments_title" aria-live="polite"></h2>
        <div class="${KEY}_comment">
          ${addPhoto(currentUser.avatar)}
          <div class="${KEY}_input">
            <button type="button" class="publishButton mdc-button mdc-button--unelevated" hidden>
              ${htmlLabel('conso_publish_action')}
            </button>
          </div>
        </div>`,
    );
    const placeholder = T('conso_take_part');
    const field = addInputTextArea({ id: 'adding-comment', placeholder, maxLength: this.maxLengthComent });
    // Must come before the lines below: `textArea` looks the field up in the container each time
    // it is read.
    this.part('input').prepend(field);
    this.textArea.setAttribute('aria-label', placeholder);
    this.publishButton.addEventListener('click', () => void this.publishComment());
    this.textArea.addEventListener('focus', () => this.openCommentField(true));
    // One listener on the container sorts clicks: inside the input they open the field, elsewhere
    // they may close it.
    this.container.addEventListener('click', ({ target }) =>
      this.onCommentFieldClicked(this.part('input').contains(target as Node) ? 'click' : 'clickoutside'),
    );
  }

  /**
   * Prepares the conversation before a comment can be sent, then builds the list.
   * `refreshComments` at the end writes the title and asks for the first draw, so the paginator
   * must have its node by then.
   */
  drawCommentsList({ publication }: PublishedItem): void {
    this.conversation.setType(publication.type);
    this.conversation.setUserId(currentUser.id);
    this.conversation.setId(this.id);
    const list = createNode(html`<div id="${KEY}_commentsList" class="${KEY}_commentsList"></div>`);
    this.part('comments').append(list);
    this.paginator = new Paginator({
      data: { mod: 'conso', section: 'view', action: 'data', what: 'contributions', id: this.id },
      perPage: this.per_page,
      drawItem: (comment: Contribution) => this.addCommentLine(comment),
      infinite_list: true,
      emptyEndLabel: true,
    });
    this.paginator.setNode(list);
    this.refreshComments();
  }

  addCommentLine(comment: Contribution): HTMLElement {
    // The name makes icon, id and class: 'edit' gives `editIcon16`, by which `manageComments`
    // tells the buttons apart.
    const button = (name: string, label: string) =>
      iconButton(`icon-${name}`, label, { id: `${KEY}_${name}`, class: `smallIcon ${name}Icon16` });
    const buttons = [button('edit', T('conso_edit_input')), button('delete', T('main_delete'))];
    // Just the user's own comments get buttons. The ids are compared as text, so 7 and "7" are the
    // same person.
    const line = createNode(
      html`<div id="${KEY}_comment_${comment._id}" class="${KEY}_comment list">
        ${addPhoto(comment._user_avatar)}
        <div>
          ${drawAsAuthor(comment._user_name, comment._user_id)}
          <span class="time">${formatDate(comment._creation_time)}</span>
          <div class="text">${outsideHtml(comment._content)}</div>
        </div>
        ${String(comment._user_id) === String(currentUser.id) && html`<div class="buttons">${buttons}</div>`}
      </div>`,
    );
    // Finds nothing in the lines of other people, which then get no listeners.
    for (const control of line.querySelectorAll('.buttons > button'))
      control.addEventListener('click', (event) => this.manageComments(event, comment));
    return line;
  }

  manageComments({ currentTarget: button }: Event, comment: Contribution): void {
    if (!(button instanceof Element)) return;
    // The dialog gives the focus back when the lines have been drawn anew.
    button.closest<HTMLElement>('.paginator')?.focus({ preventScroll: true });
    // A line has two buttons, so what isn't the edit button is taken as delete.
    if (button.matches('.editIcon16')) this.editComment(comment);
    else this.deleteComment(comment);
  }

  /** A field with a text in it stays open. */
  onCommentFieldClicked(kind: 'click' | 'clickoutside'): void {
    // With "abc" in the field a click elsewhere leaves it open; with nothing but spaces it closes.
    this.openCommentField(kind === 'click' || !this.commentIsEmpty());
  }

  openCommentField(isOpen: boolean): void {
    this.part('input').classList.toggle(`${KEY}_input--open`, isOpen);
    this.publishButton.hidden = !isOpen;
  }

  commentIsEmpty(): boolean {
    return !this.textArea.value.trim();
  }

  /**
   * Counts the text untrimmed, unlike the test for emptiness: 300 characters pass, 301 don't,
   * spaces included.
   */
  commentIsTooLong(): boolean {
    return this.textArea.value.length > this.maxLengthComent;
  }

  /**
   * Checks run before the field is locked, so a refused text can be corrected at once. The lock is
   * set before the first `await`, which leaves no gap for a second click.
   */
  async publishComment(): Promise<void> {
    if (this.isPublishing) return;
    if (this.commentIsEmpty()) return showFieldProblem(htmlLabel('diff_error_comment'), this.textArea);
    if (this.commentIsTooLong())
      return showFieldProblem(htmlLabel('diff_error_comment_too_long', this.maxLengthComent), this.textArea);
    this.markPublishing(true);
    // The callback clears the field and raises the count; it is left to `addContribution` to call
    // it.
    const publishing = this.conversation.addContribution(
      this.textArea.value,
      currentUser.name,
      currentUser.email,
      () => {
        this.resetTextArea();
        this.countBy(1);
      },
    );
    await this.guard.send(publishing);
    this.markPublishing(false);
  }

  editComment({ _id: id, _content: content }: Contribution): void {
    // Line breaks are turned into newlines before `textOf` drops the tags. The pattern takes a
    // newline after the tag with it, so `a<br />\nb` gives two lines and not three.
    const text = textOf(content.replace(/<br\s*\/?>\n?/gi, '\n'));
    // An edit leaves the number of comments as it is, so the list is drawn again without
    // `countBy`.
    this.conversation.showEditDialog(id, text, () => this.refreshComments());
  }

  deleteComment({ _id: id }: Contribution): void {
    this.conversation.showDeleteDialog(id, () => this.countBy(-1));
  }

  /**
   * Setting `value` from a script fires no event, so one is sent by hand.
   */
  resetTextArea(): void {
    this.textArea.value = '';
    // Its label counts again.
    this.textArea.dispatchEvent(new Event('input', { bubbles: true }));
    // Comes after the input event, which bubbles to the container that the guard was given.
    this.guard.noteSave();
  }

  refreshComments(): void {
    // A dialog or a request may answer after the overview was closed.
    if (this.owner.hasEnded) return;
    this.part('comments_title').textContent = TF('overview_nb_contributions', this.count);
    void this.paginator?.draw();
  }

  private draw(item: PublishedItem): void {
    this.data = item;
    // Converted so that adding a step is a sum even if the server sent text: "4" would otherwise
    // become "41".
    this.count = Number(item.contributions_count);
    this.drawContainer();
    this.drawHeader(item);
    this.drawBody(item);
    this.drawComments(item);
    this.openCommentField(this.reply);
    // Focus starts in the comment field for a reply, and otherwise on the container, which its
    // `tabindex` of -1 makes focusable.
    const trap = trapFocus(this.container, () => (this.reply ? this.textArea : this.container)).activate();
    this.owner.onEnd(() => trap.deactivate());
  }

  /**
   * Tells `onCount` after a change of the number, so neither the first draw nor an edit calls it.
   */
  private countBy(step: number): void {
    this.count += step;
    this.refreshComments();
    this.options.onCount?.(this.count);
  }

  /** What was typed during the wait would go with the text that was published. */
  private markPublishing(isPublishing: boolean): void {
    this.isPublishing = this.textArea.readOnly = isPublishing;
    // `aria-disabled` doesn't stop clicks, which is why `publishComment` also checks
    // `isPublishing`.
    this.publishButton.setAttribute('aria-disabled', String(isPublishing));
  }

  /**
   * Gives the first match and assumes there is one, so a part must have been drawn before it is
   * asked for.
   */
  private part(name: string): HTMLElement {
    return this.container.querySelector(`.${KEY}_${name}`)!;
  }

  private get textArea(): HTMLTextAreaElement {
    return this.part('input').querySelector('textarea')!;
  }

  private get publishButton(): HTMLElement {
    return this.container.querySelector('.publishButton')!;
  }
}

/** Over the classic page, or over the portal when a widget asks there. */
export default function showOverview(id: Id, options?: OverviewOptions): void {
  // The options come last, so a caller's own selector wins over the one chosen here.
  new Overview(id, { baseNodeSelector: one(CLASSIC_PAGE) ? CLASSIC_PAGE : 'body', ...options }).render();
}
