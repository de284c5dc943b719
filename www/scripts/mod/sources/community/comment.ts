import { tellFailure } from '@classic/dialogs/tell-failure';
import { T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { widgetManager } from '@classic/shell/widget-manager';
import { cleanExcerpt } from '@classic/shell/markup/outside';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { formatDate } from './dates';
import type { TalkComment } from './protocol';

export const viewerIdOf = (masterid: Id = '') => `commentViewer${masterid}`;

interface BookmarkKeeper {
  setSticky(comment: TalkComment): Promise<void>;
}

/** One comment of a discussion. */
export class commentDoc {
  readonly htmlDoc: HTMLElement;
  modelDate?: Date;

  /** `anchor` is the id of its viewer's element; empty for a comment among search results. */
  constructor(
    private readonly anchor: string,
    private readonly comment: TalkComment,
    /** Two widgets may show one discussion, and only the later viewer is registered. */
    private readonly viewer?: BookmarkKeeper,
  ) {
    this.htmlDoc = this.build();
  }

  build(): HTMLElement {
    const { comment } = this;
    const { model, view } = formatDate(comment.date_article, true);
    this.modelDate = comment.modelDate = model;
    const date = (!view.date.endsWith(',') && comment.formated_date_article) || `${view.date} ${view.hour}`;
    const element = createNode(
      html`<div id="comment${this.anchor}_${comment.docid}" class="comment_desc">
        <span class="author" dir="auto">${comment.author}</span>
        <span class="date">${date}</span>
        <div class="comment_content" dir="auto">${cleanExcerpt(comment.text)}</div>
      </div>`,
    );
    const mark = createIconButton(
      'icon-bookmark',
      T('community_stick_it'),
      () => this.setAsStickyComment(),
      'stickit',
    );
    // Outside of a viewer there is no list in which to mark a place.
    mark.hidden = !this.anchor;
    element.lastElementChild!.before(mark);
    return element;
  }

  getId(): Id {
    return this.comment.docid;
  }

  setSelected(): void {
    this.htmlDoc.classList.add('comment_desc--selected');
  }

  async setAsStickyComment(): Promise<void> {
    const viewer = this.viewer ?? widgetManager.getWidgetWithId(viewerIdOf(this.comment.masterid));
    if (keepsBookmarks(viewer)) await viewer.setSticky(this.comment).catch(tellFailure);
  }
}

const keepsBookmarks = (widget: unknown): widget is BookmarkKeeper =>
  widget instanceof Object && 'setSticky' in widget;
