/*
 * Shows a row's hashtags as chips and swaps them for a picker when the user edits. Two flags,
 * `isEditing` and `showsAll`, decide what the template draws, so each change of them is followed
 * by a render. The picker's code is loaded at the first edit, and what the user does in it goes
 * out on the grid channel.
 */
import Hashtags from '@/corvex/collections/hashtags.coll';
import type Hashtag from '@/corvex/models/hashtag.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { AnyModel } from '@/lib/mvc';
import { gridListChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { CellBase } from './grid-cell.view';

const loadPicker = lazy(() => import('@/corvex/components/autocomplete-list/views/tag/hashtag-list.view'));

/**
 * The row's hashtags, at first no more than the column's `showMax`. They are plain chips until the user edits them:
 * a picker in each of hundreds of rows would be slow.
 */
export default class TagCell<M extends AnyModel = AnyModel> extends CellBase<M, 'tag'> {
  static readonly kind = 'tag';

  declare private isEditing: boolean;
  declare private showsAll: boolean;

  /**
   * The fields are only declared, so this is where they get their first values.
   */
  preinitialize() {
    this.isEditing = false;
    this.showsAll = false;
  }

  initialize() {
    if (this.hashtags) this.listenTo(this.hashtags, 'update reset', this.onHashtagsChange);
  }

  get hashtags(): Hashtags | undefined {
    return this.model.get(this.column.attributeName ?? 'tags') as Hashtags | undefined;
  }

  className() {
    return 'tableCell-large-action';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { picker: '.tableCell-tags__picker' };
  }

  events() {
    return { 'click .tableCell-tags__more': 'onShowAll', 'click .tableCell-tags__edit': 'onEdit' };
  }

  template() {
    if (this.isEditing) return html`<div class="tableCell-tags__picker"></div>`;
    const hashtags = this.hashtags?.models ?? [];
    const { disabled, showMax = Infinity } = this.column;
    // With five hashtags and a `showMax` of 3, three chips appear and the button counts 2. After
    // `onShowAll` the rest is 0 and the button goes. Without a `showMax` the slice takes them all.
    const shown = this.showsAll ? hashtags : hashtags.slice(0, showMax);
    const rest = hashtags.length - shown.length;
    return html`<div class="tableCell-tags">
      ${shown.map((hashtag) => html`<span class="chip">#${hashtag.get('value')}</span>`)}
      ${
        rest > 0 &&
        html`<button type="button" class="tableCell-tags__more">
          ${t('main:grid.more-hashtags', { count: rest })}
        </button>`
      }
      ${
        !disabled &&
        html`<button
          zelk-btn
          flat
          round
          size="sm"
          icon="${hashtags.length ? 'pencil' : 'plus'}"
          class="tableCell-tags__edit"
          aria-label="${t('main:grid.edit-hashtags')}"
          title="${t('main:grid.edit-hashtags')}"
        ></button>`
      }
    </div>`;
  }

  onShowAll() {
    this.showsAll = true;
    this.render();
  }

  onEdit() {
    this.edit().catch(console.error);
  }

  /**
   * A render during an edit would throw away the picker and what the user is doing in it.
   */
  onHashtagsChange() {
    if (!this.isEditing && this.isRendered()) this.render();
  }

  private async edit(): Promise<void> {
    const Picker = await loadPicker();
    // The row may have gone while the picker's code was loading.
    if (this.isDestroyed()) return;
    const { hashtags, model } = this;
    // The template has the picker's element only while this is set, so flag, render and
    // `showChildView` must keep this order.
    this.isEditing = true;
    this.render();
    // The message is delivered before `trigger` returns, so a listener must call `waitFor` at
    // once, not later. The picker then gets that request to wait for; when nobody calls it, the
    // promise is already fulfilled. If several do, the last one counts.
    const save = (chosen: readonly Hashtag[]) => {
      let saving: PromiseLike<unknown> = Promise.resolve();
      const waitFor = (request: PromiseLike<unknown>) => (saving = request);
      gridListChannel.trigger('tags:change', new Hashtags(chosen), model, waitFor);
      return saving;
    };
    const picker = this.showChildView('picker', new Picker({ hashtags, readonly: false, save }));
    if (hashtags) {
      // The picker does the listening, so this ends with it. The message names only the row, not
      // the hashtag.
      picker.listenTo(hashtags, 'add', (_tag: Hashtag) => gridListChannel.trigger('tags:add', model));
      picker.listenTo(hashtags, 'remove', (_tag: Hashtag) => gridListChannel.trigger('tags:remove', model));
    }
    // The render has removed the button that was clicked, and the focus with it.
    picker.el.querySelector<HTMLElement>('input, button')?.focus();
  }
}

declare module '@/message-channels' {
  interface GridListNotifications {
    'tags:add'(row: AnyModel): void;
    'tags:remove'(row: AnyModel): void;
    /** The user wants other hashtags. His choice stays open until what is waited for has succeeded. */
    'tags:change'(hashtags: Hashtags, row: AnyModel, waitFor?: (request: PromiseLike<unknown>) => void): void;
  }
}
