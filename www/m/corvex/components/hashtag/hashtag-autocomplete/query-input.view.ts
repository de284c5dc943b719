/*
 * Keeps a query input and the controller in step, in both directions. What is typed becomes the
 * controller's temporary value at once, and the hashtag around the cursor is searched for after a
 * pause. A 'select' event from the controller comes back as a change of the text. The text
 * functions work on a text with its cursor, which `read` takes from the input and `write` puts
 * back.
 */
import { cancelableDebounce, type Debounced } from '@/lib/helpers/helpers';
import type Hashtag from '@/corvex/models/hashtag.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import type { PickerPart } from './hashtag-autocomplete-field.view';
import { addTerm, hashtagAt, takeHashtag, type Writing } from './query-text';

const TYPING_PAUSE = 200;
/** They move through the list, or end a word. */
const NO_SEARCH = ['ArrowUp', 'ArrowDown', ' '];

/** The text of a query. The hashtag under the cursor is searched for while it is written. */
export default class HashtagAdvancedTextarea extends View<PickerPart> {
  declare private filterSoon: Debounced<unknown, [text: string], void>;

  initialize({ controller }: PickerPart) {
    this.filterSoon = cancelableDebounce((text: string) => this.filterAndFetch(text), TYPING_PAUSE);
    // The input is read when the event comes, so the hashtag lands where the cursor stands at that
    // moment.
    this.listenTo(controller, 'select', (hashtag: Hashtag) =>
      this.write(takeHashtag(this.read(), hashtag.get('value'))),
    );
  }

  className() {
    return 'hashtag-popup__query';
  }

  events() {
    return {
      'input input': 'onInput',
      'keyup input': 'onKeyUp',
    };
  }

  template() {
    const hint = t('main:hashtags.hashtag-autocomplete.form.placeholder.hashtag-query');
    const query = this.options.controller.getTempValue() as string;
    return html`<input
      data-autofocus
      class="form-control"
      autocomplete="off"
      spellcheck="false"
      aria-label="${hint}"
      placeholder="${hint}"
      value="${query}"
    />`;
  }

  onRender() {
    // Further typing continues the query that was there at opening.
    const { length } = this.input().value;
    this.input().setSelectionRange(length, length);
  }

  /** A phone's suggestions come without a key. */
  onInput() {
    this.options.controller.setTempValue(this.input().value);
    const hashtag = hashtagAt(this.read());
    // A lone "#" gives an empty string, which is searched for, too; undefined means that the
    // cursor is in no hashtag.
    if (hashtag !== undefined) this.filterSoon(hashtag);
  }

  /**
   * Left and right arrows fire no input event, but may bring the cursor into another hashtag,
   * which is then searched for here.
   */
  onKeyUp({ altKey, ctrlKey, metaKey, key }: JQuery.KeyUpEvent) {
    if (altKey || ctrlKey || metaKey || NO_SEARCH.includes(key)) return;
    const hashtag = hashtagAt(this.read());
    if (hashtag === undefined) return;
    if (key === 'Enter') {
      // Enter doesn't wait for the pause, and the waiting search must not follow it.
      this.filterSoon.cancel();
      this.filterAndFetch(hashtag);
    } else this.filterSoon(hashtag);
  }

  onBeforeDestroy() {
    this.filterSoon.cancel();
  }

  addTerm(term: string, leftSpace: boolean, rightSpace: boolean): void {
    this.write(addTerm(this.read(), term, leftSpace, rightSpace));
    // A press on a term button may have taken the focus from the input.
    this.input().focus();
  }

  filterAndFetch(text: string): void {
    const { controller } = this.options;
    // One letter arrives as input and as keyup, and cursor keys may stay within a hashtag; the
    // same text is not fetched twice in a row.
    if (controller.getFilterValue() === text) return;
    controller.filter(text);
    controller.fetchData();
  }

  private input(): HTMLInputElement {
    return this.el.querySelector('input')!;
  }

  private read(): Writing {
    const { value, selectionStart } = this.input();
    // The DOM types `selectionStart` as nullable; null counts as the beginning of the text.
    return { text: value, cursor: selectionStart ?? 0 };
  }

  private write({ text, cursor }: Writing): void {
    this.input().value = text;
    // Setting the value moves the cursor, so its place is set afterwards. No input event follows a
    // value set by script, hence the controller is told here.
    this.input().setSelectionRange(cursor, cursor);
    this.options.controller.setTempValue(text);
  }
}
