import { html, type Html } from '@/lib/html';
import { View } from '@/lib/mvc';
import type HashtagAutocompleteController from './hashtag-autocomplete.controller';

/** What every part of a picker gets. */
export interface PickerPart {
  controller: HashtagAutocompleteController;
}

/** The base of a picker's fields: what is chosen, behind a tag. */
export default abstract class HashtagAutocompleteField extends View<PickerPart> {
  className() {
    return 'hashtag-field';
  }

  events() {
    return { 'click .js-open': () => this.options.controller.showPopup() };
  }

  template() {
    return html`${this.options.controller.options.showIcon && html`<i class="icon icon-tag" aria-hidden="true"></i>`}
    ${this.content()}`;
  }

  protected abstract content(): Html;
}
