/*
 * Builds a hashtag picker from the value and the props that a subclass supplies, and passes its
 * "input" on as "change". A subclass that overrides onRender() has to call this one, or there is
 * no picker.
 */
import HashtagAutocomplete from '@/corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.view';
import type {
  HashtagPickerProps,
  HashtagValue,
} from '@/corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.controller';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';

/** The base of fields that hold a hashtag picker. They trigger "change" with its new value. */
export default abstract class HashtagPickerField<O extends object, V extends HashtagValue> extends View<O> {
  regions() {
    return { picker: '.js-picker' };
  }

  template() {
    return html`<div class="js-picker"></div>`;
  }

  onRender() {
    const picker = new HashtagAutocomplete({ ...this.pickerProps(), value: this.getValue() });
    // The call goes through onInput() so that a subclass can store the value before "change" is
    // triggered.
    this.listenTo(picker, 'input', (value: V) => this.onInput(value));
    this.showChildView('picker', picker);
  }

  onInput(value: V) {
    this.trigger('change', value);
  }

  abstract getValue(): V;
  protected abstract pickerProps(): Partial<HashtagPickerProps>;
}
