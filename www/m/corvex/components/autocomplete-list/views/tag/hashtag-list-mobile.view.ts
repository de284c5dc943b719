/*
 * Lays out a full page on which the hashtags of a given picker are added and removed. The form and
 * the chips both work on the very collection that getItems() returns, so a change reaches the
 * picker at once and closing has nothing to hand over. Both buttons in the header trigger the same
 * "close".
 */
import type Hashtag from '@/corvex/models/hashtag.model';
import HashtagChipSet from '@/corvex/components/hashtag/hashtag-chip/hashtag-chip-set.view';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Collection } from '@/lib/mvc';
import HashtagListAdd from './hashtag-list-add.view';

interface HashtagListMobileOptions {
  /** The picker whose hashtags are changed. */
  component: { getItems(): Collection<Hashtag> };
}

/** Hashtags on a page of their own, for phones. Triggers "close" when the user is done. @public */
export default class HashtagListMobileView extends View<HashtagListMobileOptions> {
  className() {
    return 'hashtag-page';
  }

  regions() {
    return { add: '.hashtag-page__add', chips: '.hashtag-page__chips' };
  }

  events() {
    return { 'click .js-close': () => this.triggerMethod('close') };
  }

  childViewEvents() {
    return { 'addForm:close': 'showAddForm' };
  }

  template() {
    return html`<header class="hashtag-page__bar">
        <button type="button" class="iconButton js-close" aria-label="${t('main:dialog.cancel')}">
          <i class="icon icon-left"></i>
        </button>
        <h2>${t('main:contribute.title.hashtags')}</h2>
        <button type="button" class="iconButton js-close" aria-label="${t('main:dialog.confirm')}">
          <i class="icon icon-ok"></i>
        </button>
      </header>
      <div class="hashtag-page__add"></div>
      <div class="help-inline" role="alert"></div>
      <h3>${t('main:contribute.title.currentHashtags')}</h3>
      <div class="hashtag-page__chips"></div>`;
  }

  onRender() {
    const items = this.options.component.getItems();
    this.showAddForm();
    this.showChildView(
      'chips',
      new HashtagChipSet({ collection: items, onRemoveHashtag: (hashtag) => items.remove(hashtag) }),
    );
  }

  /**
   * Runs at the first rendering and again after each "addForm:close", so that a new, empty form
   * stands ready for the next hashtag.
   */
  showAddForm() {
    // No parent is passed, so the form adds the hashtags to the items itself.
    const form = new HashtagListAdd({
      items: this.options.component.getItems(),
      // The form has no line for messages of its own and uses the one on this page. An empty
      // message clears it.
      displayError: (message) => {
        this.el.querySelector('.help-inline')!.textContent = message;
      },
    });
    this.showChildView('add', form);
  }
}
