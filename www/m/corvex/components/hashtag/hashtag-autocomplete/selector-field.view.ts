/*
 * Shows the controller's chosen hashtags as chips, with a button for adding more where that is
 * allowed. Removing a chip either goes straight to the controller's list or is put as a request;
 * requested chips are marked as busy until the controller reports a change.
 */
import App from '@/app';
import type Hashtag from '@/corvex/models/hashtag.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Collection } from '@/lib/mvc';
import HashtagChipSet from '@/corvex/components/hashtag/hashtag-chip/hashtag-chip-set.view';
import HashtagAutocompleteField from './hashtag-autocomplete-field.view';

/** The chosen hashtags, and the way to more. */
export default class SelectorFieldView extends HashtagAutocompleteField {
  regions() {
    return { chips: '.hashtag-field__chips' };
  }

  initialize() {
    // Both the request and its end lead to the same method, which works out the marks afresh.
    this.listenTo(this.options.controller, 'request-remove end-remove', this.markLeaving);
  }

  onRender() {
    const { controller } = this.options;
    // Without a handler the chip set makes its chips not removable, so at mobile size nothing can
    // be removed from here.
    const canRemove = controller.isRemovable() && !App.isMobileSize();
    this.showChildView(
      'chips',
      new HashtagChipSet({
        collection: controller.getValue() as Collection<Hashtag>,
        onRemoveHashtag: canRemove ? (hashtag) => this.removeHashtag(hashtag) : undefined,
      }),
    );
  }

  protected content() {
    // The button needs `canAdd`, and both `readonly` and `expandedSearch` switched off.
    const { canAdd, readonly, expandedSearch } = this.options.controller.options;
    const label = t('main:hashtags.hashtag-autocomplete.action.add-hashtag');
    return html`<div class="hashtag-field__chips"></div>
      ${
        canAdd &&
        !readonly &&
        !expandedSearch &&
        html`<button type="button" class="btn btn-sm btn-primary js-open" title="${label}">
          <i class="icon icon-plus" aria-hidden="true"></i>
          <span class="hashtag-field__label">${label}</span>
        </button>`
      }`;
  }

  /** They stay until that is saved. */
  private markLeaving(): void {
    const leaving = this.options.controller.getRequestedHashtagsToRemove();
    // An event may come while there is no chip set; the loop then has nothing to do.
    const chips = this.getChildView('chips') as HashtagChipSet | undefined;
    // Chips that aren't leaving get "false", which also takes the mark from one whose request has
    // ended.
    for (const { el, model } of chips?.children.toArray() ?? [])
      el.ariaBusy = String(leaving.includes(model));
  }

  private removeHashtag(hashtag: Hashtag): void {
    const { controller } = this.options;
    if (controller.options.canRequestRemove) controller.requestRemove(hashtag);
    else {
      // Validation comes second, so that it judges the list without the hashtag.
      controller.remove(hashtag);
      controller.validate();
    }
  }
}
