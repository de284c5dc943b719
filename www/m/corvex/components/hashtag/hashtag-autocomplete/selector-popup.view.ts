/*
 * Adds the current choice to the popup, above what the base class shows. The chips come from the
 * controller's temporary value, and presses on them go back to the controller. With more than one
 * document, a second row offers the hashtags that some of them have. The markup in `head` and the
 * children in `onRender` depend on the same frame and document count, so change them together.
 */
import type Hashtag from '@/corvex/models/hashtag.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection } from '@/lib/mvc';
import HashtagChipSet from '@/corvex/components/hashtag/hashtag-chip/hashtag-chip-set.view';
import HashtagAutocompletePopup from './hashtag-autocomplete-popup.view';

/** Chooses hashtags: what is chosen stands above the search. */
export default class SelectorPopupView extends HashtagAutocompletePopup {
  regions() {
    // `head` leaves these elements out in some cases: both in the inline frame, and the partial
    // one for fewer than two documents.
    const optional = (el: string) => ({ el, allowMissingEl: true });
    return {
      ...super.regions(),
      selection: optional('.js-selection'),
      partial: optional('.js-partial'),
    };
  }

  onRender() {
    const { controller } = this.options;
    // The inline frame has no head, and so no place for the selection.
    if (controller.getFrame() !== 'inline') {
      this.showChildView(
        'selection',
        new HashtagChipSet({
          collection: controller.getTempValue() as Collection<Hashtag>,
          onRemoveHashtag: controller.isRemovable() ? (hashtag) => controller.remove(hashtag) : undefined,
        }),
      );
    }
    if (controller.getDocsCount() > 1) {
      this.showForSomeDocs();
      // Choosing or removing a hashtag can change which ones only some documents have, so the row
      // follows both events.
      this.listenTo(controller, 'input-temp input', this.showForSomeDocs);
    }
    super.onRender();
  }

  /** A press on one of them gives it to all documents. */
  private showForSomeDocs(): void {
    const { controller } = this.options;
    // The controller's answer is wrapped in a new collection each time, so the row is replaced as
    // a whole, not updated.
    const chips = new HashtagChipSet({
      collection: new Collection(controller.getForSomeDocs()),
      showCount: true,
      totalCount: controller.getDocsCount(),
      onPickHashtag: (hashtag) => controller.select(hashtag),
    });
    this.showChildView('partial', chips);
  }

  protected head() {
    const { controller } = this.options;
    const frame = controller.getFrame();
    if (frame === 'inline') return html``;
    // A count of 0 gives the caption for the current selection, 1 the one for all documents, and 3
    // adds the row for some documents.
    const count = controller.getDocsCount();
    return html`${
        frame === 'menu' &&
        html`<div class="hashtag-popup__title">
          <h2>${this.getDialogTitle()}</h2>
          <button type="button" class="iconButton js-cancel" aria-label="${t('main:dialog.close')}">
            <i class="icon icon-close"></i>
          </button>
        </div>`
      }
      <div class="hashtag-popup__caption">
        ${count ? t('main:hashtags.hashtag-autocomplete.text.for-all-docs', { count }) : t('main:hashtags.hashtag-autocomplete.text.current-selection')}
      </div>
      <div class="hashtag-popup__selection js-selection"></div>
      ${
        count > 1 &&
        html`<div class="hashtag-popup__caption">
            ${t('main:hashtags.hashtag-autocomplete.text.for-some-docs')}
          </div>
          <div class="hashtag-popup__selection js-partial"></div>`
      }`;
  }
}
