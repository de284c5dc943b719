/*
 * Shows the comments of one document in a scrolling list that grows batch by batch at either end,
 * and marks how far the reader has read. Construction asks for the bookmark first, and `build`
 * follows whether or not that succeeds; it draws the comments that were given or requests a first
 * batch. Answers pass through `handleResponse`, which renews offsets, array and nodes before the
 * buttons and marks are redrawn. A jump to a comment that isn't loaded resets all of these, ending
 * running requests, and loads from another place.
 */
import { tellFailure } from '@classic/dialogs/tell-failure';
import { ask, change, type Answer } from '@classic/shell/io/ask';
import { describeFailure } from '@classic/shell/io/failure';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { showFailure, showWaiting, waitingMessage } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import { Owner, ownerOf, removeNode } from '@classic/shell/owner';
import { widgetManager } from '@classic/shell/widget-manager';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { commentDoc, viewerIdOf } from './comment';
import {
  DEFAULT_NB_MAX_COMMMENTS,
  type CommentBatch,
  type Direction,
  type StickyComment,
  type TalkComment,
  type TalkSearch,
} from './protocol';
import { MARKS, marksOf, scrollTo } from './reading-place';

export interface CommentsOptions {
  /** Those that are known already show without a request. */
  comments?: TalkComment[];
  idselect?: Id;
  sourceid?: Id;
  masterid?: Id;
  sourcekey?: Id | false;
  totalNumberOfComments?: number;
  prevRemaining?: number;
  /** So the server's pages spell it. */
  nextRemainging?: number;
  bouquet?: Id | false;
  sources?: Id | false;
  context?: TalkSearch;
}

type Batch = Pick<Answer<CommentBatch>, 'YUIParam'>;

const moreButton = () =>
  createNode<HTMLButtonElement>(
    html`<button type="button" class="mdc-button comments_more" hidden></button>`,
  );

/** The comments of one document, batch by batch in both directions, with the reader's bookmark. */
export class commentsViewer {
  /**
   * In the order of the list. It begins as the caller's own array, but batches replace it rather
   * than grow it.
   */
  comments: TalkComment[];
  prevOffset: Id = 0;
  nextOffset: Id = 0;
  prevRemaining: number;
  nextRemaining: number;
  stickyComment: StickyComment | false = false;
  /** The bookmark that the offsets count from, while `initByStickyComment` is set. */
  originalStickyComment: StickyComment | false = false;
  initByStickyComment = false;
  readonly nbmaxcomments: number;

  /**
   * Null when the page has no such element; the bookmark is still asked for, but `build` then
   * draws nothing.
   */
  private readonly element: HTMLElement | null;
  private readonly body = createNode(
    html`<div
      class="bodycomments"
      role="group"
      tabindex="0"
      aria-label="${T('community_comment_list')}"
    ></div>`,
  );
  private readonly list = createNode(html`<div class="list_comments"></div>`);
  private readonly more = { prec: moreButton(), next: moreButton() };
  /**
   * Keyed by the docid as text, since ids come as numbers or strings.
   */
  private readonly nodes = new Map<string, HTMLElement>();
  /**
   * Directions with a request under way; undefined stands for the load that has none.
   */
  private readonly waiting = new Set<Direction | undefined>();
  private readonly owner: Owner;
  /** Of the requests since the last reset. */
  private loading: Owner;
  private stickyButton?: HTMLButtonElement;

  constructor(
    readonly anchor: string,
    private readonly options: CommentsOptions = {},
  ) {
    this.comments = options.comments ?? [];
    this.prevRemaining = options.prevRemaining ?? 0;
    this.nextRemaining = options.nextRemainging ?? options.totalNumberOfComments ?? 0;
    this.nbmaxcomments = options.context?.nbmaxcomments ?? DEFAULT_NB_MAX_COMMMENTS;
    this.element = byId(anchor);
    this.owner = new Owner(this.element ? ownerOf(this.element).signal : undefined);
    this.loading = new Owner(this.owner.signal);
    widgetManager.tryRegisterWidget(this, true);
    this.owner.onEnd(() => widgetManager.unRegisterWidget(this));
    void this.getStickyFromServer();
  }

  getId(): string {
    return viewerIdOf(this.options.masterid);
  }

  /** It ends with its element, not with its registration. */
  remove(): void {}

  /**
   * Takes the digits that end the anchor, so "one_1" gives "1", and false if there are none. The
   * bookmark requests go by this number even where `masterid` differs; the difference is just
   * logged.
   */
  getRealMasterId(): string | false {
    const id = /\d+$/.exec(this.anchor)?.[0] ?? false;
    const { masterid } = this.options;
    if (id !== String(masterid))
      console.info(`The comments in ${this.anchor} belong to the document ${masterid}`);
    return id;
  }

  async getStickyFromServer(): Promise<void> {
    if (this.element) showWaiting(this.element);
    // Without the bookmark, the comments are still worth reading.
    const answer = await ask(
      'main.get_sticky_comment',
      { master_id: this.getRealMasterId() },
      { signal: this.owner.signal },
    ).catch(() => undefined);
    // Null, a missing value and a failed request all become false here. Both fields start out
    // equal, and `setSticky` later moves just one of them.
    this.originalStickyComment = this.stickyComment = answer?.YUIParam.stickyComment || false;
    this.initByStickyComment = Boolean(this.stickyComment);
    this.build();
  }

  /**
   * The server comes first: if it refuses, the rejection reaches the caller and the old marks
   * stay. `originalStickyComment` is left alone, because the offsets already received count from
   * it.
   */
  async setSticky({ docid, date_article: date }: TalkComment): Promise<void> {
    await change('main.set_sticky_comment', {
      master_id: this.getRealMasterId(),
      comment_id: docid,
      comment_date: date,
    });
    this.stickyComment = { date, commentid: docid };
    this.updateUI();
    this.updateStickyStatus(this.getCommentFromData(docid), true);
  }

  build(): void {
    const { element, more } = this;
    // The element may have left the page while the bookmark was on its way.
    if (!element?.isConnected || this.owner.hasEnded) return;
    element.classList.add('community_more');
    for (const direction of ['prec', 'next'] as const)
      more[direction].addEventListener('click', () => void this.getComments(direction));
    this.body.append(more.prec, this.list, more.next);
    showFragment(element, this.createHeader());
    element.append(this.body);
    if (this.comments.length === 0) return void this.getComments();
    this.list.append(...this.comments.map((comment) => this.buildComment(comment)));
    this.updateUI();
    this.updateStickyStatus();
  }

  /**
   * The first and last buttons pass a docid only when nothing remains beyond the loaded end;
   * otherwise they pass false, and `jump` loads the list from that end.
   */
  createHeader(): HTMLElement {
    /** Scrolls to a comment that is loaded, or else loads the list anew from there. */
    const jump = (docid: Id | false | undefined, direction?: Direction) => {
      // Compared with false and undefined, not by truth, so that a docid of 0 still counts.
      const target = docid !== false && docid !== undefined && this.getCommentFromData(docid);
      if (target) return this.updateStickyStatus(target, true);
      // The reset has to come first, since it clears `initByStickyComment`, which is set again two
      // steps later for a jump to the bookmark.
      this.resetComments();
      this.originalStickyComment = this.stickyComment;
      this.initByStickyComment = !direction;
      void this.getComments(direction);
    };
    this.stickyButton = createIconButton('icon-bookmark', T('community_sticky_comment'), () =>
      jump(this.stickyComment && this.stickyComment.commentid),
    );
    this.stickyButton.disabled = true;
    const header = createNode(html`<div class="headcomments"></div>`);
    header.append(
      createIconButton('icon-angle-double-up', T('community_first_comment'), () =>
        jump(this.prevRemaining <= 0 && this.comments[0]?.docid, 'next'),
      ),
      this.stickyButton,
      createIconButton('icon-angle-double-down', T('community_last_comment'), () =>
        jump(this.nextRemaining <= 0 && this.comments.at(-1)?.docid, 'prec'),
      ),
    );
    return header;
  }

  // Loading

  /** Without a direction: from the beginning, or around the bookmark that the list is anchored on. */
  async getComments(direction?: Direction): Promise<void> {
    const { loading, waiting } = this;
    if (waiting.has(direction)) return;
    waiting.add(direction);
    if (this.comments.length === 0) this.resetUIComments();
    else if (direction) showFragment(this.more[direction], waitingMessage(null, true, true));
    try {
      // Around a bookmark both sides are asked at once: with a batch size of 4, up to 4 comments
      // before it and 4 from it on, which are joined in that order as one batch.
      const [before, batch] = await Promise.all([
        !direction && this.initByStickyComment && this.askForComments('prec', this.nbmaxcomments),
        this.askForComments(direction ?? 'next', this.nbmaxcomments),
      ]);
      // Cleared before the answer is handled, because `updateUI` skips a direction that is still
      // waiting and takes an empty list for one being reloaded.
      waiting.delete(direction);
      if (before) this.notePlace(before.YUIParam, 'prec');
      const coms = [before, batch].flatMap((answer) => (answer && answer.YUIParam.coms) || []);
      this.handleResponse({ YUIParam: { ...batch.YUIParam, coms } }, direction ?? 'next');
    } catch (error) {
      // After a reset, the entry in `waiting` may belong to a newer request, so an ended one
      // touches nothing.
      if (loading.hasEnded) return;
      waiting.delete(direction);
      // With no comments shown, the failure and its retry take the place of the list; otherwise
      // `updateUI` gives the button its label back and a dialog tells of the failure.
      if (this.comments.length === 0)
        return showFailure(this.list, describeFailure(error), () => void this.getComments(direction));
      this.updateUI();
      tellFailure(error);
    }
  }

  askForComments(direction: Direction, count: number): Promise<Batch> {
    const { sourceid, masterid, sourcekey, bouquet = '', context = {} } = this.options;
    const from = this.initByStickyComment && this.originalStickyComment;
    const fields = {
      sourceid,
      masterid,
      direction,
      bouquet,
      nbmaxcomments: count,
      age_restrict: context.age_restrict,
      query: context.query,
      hyp: context.hyp,
      offset: direction === 'prec' ? this.prevOffset : this.nextOffset,
      ...(from && { from_stick_id: from.commentid, from_stick_date: from.date }),
      ...(sourcekey && { sourcekey }),
    };
    return ask('main.otherFilComments', fields, { signal: this.loading.signal });
  }

  handleResponse({ YUIParam: batch }: Batch, direction: Direction): void {
    const { body, list, comments: old, stickyComment } = this;
    const { coms = [] } = batch;
    const [isFirstLoad, isEarlier] = [old.length === 0, direction === 'prec'];
    this.notePlace(batch, direction);
    if (!body.isConnected) return;
    if (isFirstLoad) showFragment(list, html``);
    // Taken before the insertion. At scrollTop 100 of a height of 1000, 900 lie below; if earlier
    // comments raise the height to 1600, scrollTop becomes 700 and the same text stays in view.
    const [top, toBottom] = [body.scrollTop, body.scrollHeight - body.scrollTop];
    list[isEarlier ? 'prepend' : 'append'](...coms.map((comment) => this.buildComment(comment)));
    this.comments = isEarlier ? [...coms, ...old] : [...old, ...coms];
    this.updateUI();
    if (this.comments.length === 0) return;
    body.scrollTop = isEarlier ? body.scrollHeight - toBottom : top;
    // The last comment before the join: the end of the new ones if they came first, else the end
    // of the old ones.
    const seam = (isEarlier ? coms : old).at(-1)?.docid;
    const docid = isFirstLoad
      ? this.initByStickyComment && stickyComment
        ? stickyComment.commentid
        : undefined
      : seam;
    this.updateStickyStatus(docid === undefined ? undefined : this.getCommentFromData(docid), !isFirstLoad);
  }

  /**
   * Leaves `stickyComment` and the drawn list as they are; the next `getComments` finds no
   * comments and puts a waiting message in the list.
   */
  resetComments(): void {
    this.loading.end();
    this.loading = new Owner(this.owner.signal);
    this.waiting.clear();
    this.nodes.clear();
    this.comments = [];
    this.prevOffset = this.nextOffset = this.prevRemaining = this.nextRemaining = 0;
    this.initByStickyComment = false;
  }

  // Drawing

  resetUIComments(): void {
    this.more.prec.hidden = this.more.next.hidden = true;
    showWaiting(this.list);
  }

  buildComment(comment: TalkComment): HTMLElement {
    comment.masterid = this.options.masterid;
    const item = new commentDoc(this.anchor, comment, this);
    if (String(item.getId()) === String(this.options.idselect)) item.setSelected();
    this.nodes.set(String(comment.docid), item.htmlDoc);
    return item.htmlDoc;
  }

  getCommentFromData(docid: Id): HTMLElement | undefined {
    return this.nodes.get(String(docid));
  }

  updateUI(): void {
    if (this.comments.length === 0) {
      // A list that is loaded anew has none for a moment.
      if (this.waiting.size > 0) return;
      this.resetComments();
      return removeNode(this.element);
    }
    for (const [direction, remaining] of [
      ['prec', this.prevRemaining],
      ['next', this.nextRemaining],
    ] as const) {
      // With 12 remaining and batches of 10 the label gets 10 and 12; with 3 remaining, 3 and 3.
      const [button, counts] = [this.more[direction], [Math.min(remaining, this.nbmaxcomments), remaining]];
      if (this.waiting.has(direction)) continue;
      // Hiding a focused button would lose the keyboard's place, so focus moves to the list first.
      if (remaining <= 0 && button === document.activeElement) this.body.focus({ preventScroll: true });
      button.hidden = remaining <= 0;
      showFragment(
        button,
        direction === 'prec'
          ? htmlLabel('main_prec_comments', ...counts)
          : htmlLabel('main_next_comments', ...counts),
      );
    }
    if (this.stickyButton) this.stickyButton.disabled = !this.stickyComment;
  }

  updateStickyStatus(target?: HTMLElement, animate = false): void {
    // `marksOf` gives one entry for each comment, so the index fits both arrays. Old marks go
    // first, as the bookmark may have moved.
    for (const [index, marks] of marksOf(this.comments, this.stickyComment).entries()) {
      const element = this.getCommentFromData(this.comments[index]!.docid);
      element?.classList.remove(...MARKS);
      element?.classList.add(...marks);
      element
        ?.querySelector('.stickit')
        ?.setAttribute('aria-pressed', String(marks.includes('stickycomment')));
    }
    this.updateListPosition(target, animate);
  }

  updateListPosition(target?: HTMLElement, animate = false): void {
    if (target?.isConnected) scrollTo(this.body, target, animate);
  }

  private notePlace({ next, remaining }: CommentBatch, direction: Direction): void {
    // Tested against null, so that a 0 is taken over while a missing value leaves the old one.
    if (next != null) this[direction === 'next' ? 'nextOffset' : 'prevOffset'] = next;
    if (remaining != null) this[direction === 'next' ? 'nextRemaining' : 'prevRemaining'] = Number(remaining);
  }
}
