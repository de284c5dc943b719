/*
 * Couples the search box of the hashtag popup to the controller, which holds the text and the
 * group. Typing hands the text over at once, while the fetch waits for a pause. On
 * 'pre-fetch-data' the state flows back: the chip of the group and the text are redrawn from what
 * the controller holds then.
 */
import { cancelableDebounce, type Debounced } from '@/lib/helpers/helpers';
import { hashtagValueOf } from '@/lib/helpers/helpers-string';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import type { PickerPart } from './hashtag-autocomplete-field.view';

const TYPING_PAUSE = 200;
/** The text that hashtags are searched by, and the group that the search is narrowed to. */
export default class PopupFilter extends View<PickerPart> {
  /**
   * Declared without a field of its own: a plain field could be reset to undefined once the base
   * constructor has run, and lose what `initialize` had put there.
   */
  declare private searchSoon: Debounced<unknown, [], void>;

  initialize({ controller }: PickerPart) {
    this.searchSoon = cancelableDebounce(() => controller.fetchData(), TYPING_PAUSE);
    this.listenTo(controller, 'pre-fetch-data', this.showFilters);
  }

  className() {
    return 'hashtag-popup__filter';
  }

  events() {
    return { 'input input': 'onInput', 'click .js-leave-group': 'onLeaveGroup' };
  }

  template() {
    const label = t('main:hashtags.hashtag-autocomplete.form.placeholder.search');
    return html`<div class="hashtag-popup__group hidden">
        ${t('main:hashtags.hashtag-autocomplete.text.search-hashtag-in')}
        <span class="chip"
          ><span class="chip_label"></span>
          <button type="button" class="chip_deleteIcon js-leave-group" aria-label="${t('main:chips.remove')}">
            <span class="icon icon-cancel-circle"></span></button
        ></span>
      </div>
      <input
        type="search"
        ${this.options.controller.getFrame() !== 'inline' && html`data-autofocus`}
        class="form-control"
        autocomplete="off"
        aria-label="${label}"
        placeholder="${label}"
      />`;
  }

  onInput() {
    this.options.controller.filter(this.getNativeInput().value);
    // `fetchData` takes no text, so the controller must know the filter before this is due.
    this.searchSoon();
  }

  onLeaveGroup() {
    // The group has to be gone before the fetch, which runs at once here, without the typing
    // pause.
    const { controller } = this.options;
    controller.clearFilterGroup();
    controller.fetchData();
  }

  onBeforeDestroy() {
    // A search still waiting would otherwise call the controller after the view is gone.
    this.searchSoon.cancel();
  }

  getNativeInput(): HTMLInputElement {
    return this.el.querySelector('input')!;
  }

  focusAndSelect(): void {
    this.getNativeInput().focus();
    // With the old text selected, the next letter replaces it.
    this.getNativeInput().select();
  }

  private showFilters(): void {
    const { controller } = this.options;
    const group = controller.getFilterGroupValue();
    // The second argument forces the state, so repeated events with the same group don't flip it.
    this.el.querySelector('.hashtag-popup__group')!.classList.toggle('hidden', !group);
    this.el.querySelector('.chip_label')!.textContent = group?.get('name') ?? '';
    const input = this.getNativeInput();
    const typed = controller.getFilterValue();
    // Assigning a different string moves the cursor to the end, so what the user typed stays as it
    // is while it stands for the same value.
    if (hashtagValueOf(input.value) !== typed) input.value = typed;
  }
}
