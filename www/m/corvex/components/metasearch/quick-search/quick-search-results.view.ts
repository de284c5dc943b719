/*
 * Lays out the groups below the quick search and starts their requests. The entries are first
 * reduced to those that suit the filters; then each gets a group, which is drawn as pending and
 * fetched side by side with the others. Once the last one has settled, an event without arguments
 * lets the box hide its progress bar.
 */
import { Consts } from '@/consts';
import { Events } from '@/events';
import { noHtml } from '@/lib/html';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import QuickSearchGroupView, { type QuickSearchBox } from './quick-search-group.view';
import type { DisplayOptions } from './quick-search-result-item.view';
import type { DropdownFilters, SearchTypeEntry } from './dropdown';

interface ResultsOptions {
  entries: readonly SearchTypeEntry[];
  filters: DropdownFilters;
  /** How many results each group shows. */
  limit: number;
  metasearch: QuickSearchBox;
  display?: DisplayOptions;
}

/** Within a topic there are no topics and no indexes, and documents only when it has sections. */
export function pruneEntries(
  entries: readonly SearchTypeEntry[],
  { dashboard, rubrique, widget }: DropdownFilters,
): SearchTypeEntry[] {
  // With only { dashboard: '1' }, a list of documents, topics and widgets shrinks to the widgets;
  // with a `rubrique` as well, the documents stay too.
  return entries.filter(({ key, idx }) => {
    if (key === Consts.TYPE_INDEXED_DOCUMENT) return !dashboard && Boolean(idx || widget);
    if (!dashboard) return true;
    return key === Consts.TYPE_CAPITALIZED_DOCUMENT ? Boolean(rubrique) : key !== Consts.TYPE_DASHBOARD;
  });
}

/** The first results of each kind, below the quick search. */
export default class QuickSearchResultsView extends View<ResultsOptions> {
  declare private groups: QuickSearchGroupView[];

  className() {
    return 'quick-search-results';
  }

  template() {
    return noHtml;
  }

  onRender() {
    const { entries, ...options } = this.options;
    this.groups = pruneEntries(entries, options.filters).map(
      (entry) => new QuickSearchGroupView({ ...options, entry }),
    );
    for (const group of this.groups) {
      group.render();
      this.el.append(group.el);
    }
    void this.fetchAll();
  }

  onBeforeDestroy() {
    // The groups are appended by hand and sit in no region, so nothing else here destroys them.
    for (const group of this.groups) group.destroy();
  }

  private async fetchAll(): Promise<void> {
    await Promise.all(this.groups.map((group) => group.fetch()));
    // The event doesn't say which search it belongs to, so a view that is gone must stay silent,
    // or it would end the progress bar of a newer search. Without any groups it fires at once.
    if (!this.isDestroyed()) ventChannel.trigger(Events.SEARCH_DROPDOWN_ALL_RESULTS_FETCHED);
  }
}
