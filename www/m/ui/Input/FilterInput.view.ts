import { cancelableDebounce, type Debounced } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import type { AnyModel, Collection } from '@/lib/mvc';
import Input, { type InputOptions } from './Input.view';

interface FilterInputOptions<M extends AnyModel> extends InputOptions {
  /** The collection that keeps only what matches. */
  collection: Collection<M>;
  /** The texts of a model in which the query is looked for. */
  checkWith(model: M): (string | null | undefined)[];
  /** Called for every model, with those of its texts that match. */
  onAfterFiltering?(texts: string[], model: M): void;
  placeholder?: string;
  /** Filters while the user types; else Enter does. */
  instant?: boolean;
}

/** Lets the user filter a collection by a text. Triggers "search" after each filtering. */
export default class FilterInput<M extends AnyModel = AnyModel> extends Input<FilterInputOptions<M>> {
  declare collection: Collection<M>;
  /** The delay of an instant search, in milliseconds. */
  declare wait?: number;
  declare private models: M[];
  declare private query: string;
  declare private searchSoon: Debounced<void, [], void>;

  className() {
    return 'filter-input form-control search';
  }

  getAttributes() {
    const { placeholder = t('main:input.filter-placeholder-default') } = this.options;
    return { ...super.getAttributes(), placeholder };
  }

  events() {
    return { keyup: 'onKeyup', input: 'onInput' };
  }

  initialize() {
    this.query = '';
    this.searchSoon = cancelableDebounce(() => this.search(), this.wait);
    this.setCollection(this.options.collection);
  }

  onBeforeDestroy() {
    this.searchSoon.cancel();
  }

  setCollection(collection: Collection<M>): void {
    this.collection = collection;
    this.models = [...collection.models];
  }

  onKeyup(event: JQuery.KeyUpEvent) {
    if (event.key === 'Enter') this.search();
    else this.onInput();
  }

  /** Also hears what comes without a key: pasted, dropped and spoken texts. */
  onInput() {
    if (this.options.instant && this.text() !== this.query) this.searchSoon();
  }

  filterCollection(): void {
    this.collection.reset(this.models.filter((model) => this.filterByName(model)));
  }

  filterByName(model: M): boolean {
    const { checkWith, onAfterFiltering } = this.options;
    const query = this.query.toUpperCase();
    const texts = checkWith(model).filter((text) => text?.toUpperCase().includes(query)) as string[];
    onAfterFiltering?.(texts, model);
    return texts.length > 0;
  }

  private search(): void {
    this.searchSoon.cancel();
    this.query = this.text();
    this.filterCollection();
    this.triggerMethod('search');
  }

  private text(): string {
    return (this.el as HTMLInputElement).value;
  }
}
