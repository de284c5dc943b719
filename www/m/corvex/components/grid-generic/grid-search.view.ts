import { cancelableDebounce, type Debounced } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import Input, { type InputOptions } from '@/ui/Input/Input.view';

interface GridSearchOptions extends InputOptions {
  placeholder?: string;
  /** Searches after such a pause in typing, in milliseconds; else Enter does, or emptying the field. */
  wait?: number;
  /** The text that the rows were searched for already. */
  searched?: string;
  /** Gets each text once, and again when the user presses Enter once more: the last try may have failed. */
  search(text: string): void;
}

/** The field above a grid whose rows the server searches. */
export default class GridSearchView extends Input<GridSearchOptions> {
  declare private searched: string;
  declare private searchSoon: Debounced<void, [], void>;

  initialize() {
    this.searchSoon = cancelableDebounce(() => this.search(), this.options.wait);
    this.showSearched(this.options.searched ?? '');
  }

  className() {
    return 'filter-input form-control';
  }

  getAttributes() {
    const { wait, placeholder: name = t('main:input.filter-placeholder-default') } = this.options;
    const placeholder = wait === undefined ? t('main:input.search-on-enter') : name;
    return { ...super.getAttributes(), placeholder, 'aria-label': name, type: 'search' };
  }

  events() {
    // Browsers with a button that empties the field tell it by "search".
    return { input: 'onInput', keydown: 'onKeydown', search: () => this.search() };
  }

  onInput() {
    if (this.options.wait !== undefined) this.searchSoon();
    else if (!(this.el as HTMLInputElement).value) this.search();
  }

  onKeydown({ key }: JQuery.KeyDownEvent) {
    if (key === 'Enter') this.search(this.options.wait === undefined);
  }

  onBeforeDestroy() {
    this.searchSoon.cancel();
  }

  /** Shows the text that the rows were searched for already, without a search. */
  showSearched(text: string): void {
    this.searchSoon.cancel();
    this.searched = text;
    (this.el as HTMLInputElement).value = text;
  }

  search(isRepeated = false): void {
    this.searchSoon.cancel();
    const text = (this.el as HTMLInputElement).value.trim();
    if (text === this.searched && !isRepeated) return;
    this.searched = text;
    this.options.search(text);
  }
}
