/*
 * Draws a title, a search field and the container of the rows, and turns what is typed into calls
 * of `onSearch`, which the subclasses implement. Typing goes through a debounce, whereas Enter
 * searches at once. Both read the text from the field.
 */
import { cancelableDebounce } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, type AnyModel, type AnyView } from '@/lib/mvc';
import SelectorListItemView from './list-item.view';
import PickedItemsView from './picked-items.view';

/** A list to pick from, with a search above it. */
export default abstract class SelectorListView<
  M extends AnyModel = AnyModel,
  V extends AnyView = AnyView,
> extends PickedItemsView<M, V> {
  static childView: typeof PickedItemsView.childView = SelectorListItemView;

  /** How long the user must have stopped typing, in milliseconds; set before `initialize`. */
  declare protected wait: number;
  /**
   * A copy of the models as they were at the start, so that a search can narrow the collection
   * without losing them.
   */
  declare protected initialModels: readonly M[];
  declare private search: ReturnType<typeof cancelableDebounce<this, [string], void>>;

  initialize() {
    this.collection ??= new Collection<M>();
    this.initialModels = [...this.collection.models];
    // The wait is read once, here; a later change of `wait` has no effect on this debounce.
    this.search = cancelableDebounce((text: string) => this.onSearch(text), this.wait);
  }

  abstract onSearch(text: string): void;

  className() {
    return 'wizard-form-selector';
  }

  childViewContainer() {
    return '.wizard-form-selector-container';
  }

  events() {
    return { 'input input': 'onInput', 'keyup input': 'onKeyUp' };
  }

  template() {
    const title = t(`korvane:topic-wizard.selector-list-${this.kind}`);
    return html`<h3 class="wizard-form-selector__title">${title}</h3>
      <input
        class="form-control ${this.inputClass()}"
        type="search"
        aria-label="${title}"
        placeholder="${t('korvane:topic-wizard.search')}"
      />
      <div class="wizard-form-selector-container"></div>`;
  }

  inputClass(): string {
    return '';
  }

  onInput() {
    this.search(this.searchText());
  }

  onKeyUp({ key }: JQuery.KeyUpEvent) {
    if (key !== 'Enter') return;
    // Without this the search still waiting from the typing would run a second time after the one
    // by Enter.
    this.search.cancel();
    this.onSearch(this.searchText());
  }

  onDestroy() {
    // A search still waiting would otherwise run on a view that is gone.
    this.search.cancel();
  }

  protected searchText(): string {
    return this.el.querySelector('input')?.value ?? '';
  }
}
