/*
 * Shows the newsletters sorted by name and filters them as the user types. The filter works on the
 * collection itself, which is reset to the matches, while `initialModels` keeps the full set to
 * search in.
 */
import type Newsletter from '@/corvex/models/newsletter.model';
import { emptyList } from './empty-list.view';
import NewsletterListItemView from './list-newsletters-item.view';
import SelectorListView from './list.view';

const byName = (one: Newsletter, other: Newsletter) =>
  (one.get('name') ?? '').localeCompare(other.get('name') ?? '');

/** The user's newsletters to pick from. */
export default class NewsletterListView extends SelectorListView<Newsletter, NewsletterListItemView> {
  static childView = NewsletterListItemView;
  static emptyView = emptyList('korvane:topic-wizard.newsletters-empty-list');

  preinitialize() {
    // The base class hands this to its debounce in `initialize`, so it has to be set earlier.
    this.wait = 0;
  }

  initialize() {
    if (this.collection) {
      this.collection.comparator = byName;
      // Sorting comes before `super.initialize`, which copies the models in their present order.
      this.collection.sort();
    }
    super.initialize();
    // The list may have been shown before its newsletters arrived.
    this.listenTo(this.collection, 'sync', () => {
      this.initialModels = [...this.collection.models];
      this.onSearch(this.searchText());
    });
  }

  className() {
    return `${super.className()} u-fit column no-wrap`;
  }

  childViewOptions() {
    const { collectionSelectId } = this.options;
    return { collectionSelectId };
  }

  onSearch(text: string): void {
    const wanted = text.trim().toLowerCase();
    // A newsletter without a name matches no search; "WAT" finds "Water", as both are compared in
    // lower case.
    const isFound = (newsletter: Newsletter) => newsletter.get('name')?.toLowerCase().includes(wanted);
    this.collection.reset(wanted ? this.initialModels.filter(isFound) : [...this.initialModels]);
  }
}
