/*
 * Draws one group of the drop-down: a heading with a count, a status line, the first rows and a
 * button that leads to the search page. The group starts in a fetching state. Its owner renders it
 * and then calls `fetch`, which picks a store by the entry's key, waits for the collection and
 * renders again. The results, the reason of a failure and the fetching flag are all that passes
 * from one render to the next. The button works through the `metasearch` box that the owner hands
 * in.
 */
import { Consts } from '@/consts';
import { QUIETLY } from '@/lib/quietly';
import { RESULT_DETAILS } from '@/corvex/state-modules/meta-search/result-details';
import type { SearchParams } from '@/corvex/state-modules/meta-search/search-state';
import { getDataSources } from '@/corvex/state-modules/meta-search/search-types';
import { formatSearchType } from '@/lib/helpers/helpers-templates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyModel, type PageState } from '@/lib/mvc';
import { reasonOf } from '@/lib/server';
import { mainChannel } from '@/message-channels';
import List from '@/ui/List/List.view';
import type { DropdownFilters, SearchTypeEntry } from './dropdown';
import QuickSearchResultItem, { type DisplayOptions } from './quick-search-result-item.view';

export interface QuickSearchBox {
  closeSearchResults(): void;
  triggerSearch(
    type: string,
    options?: { idx?: string; section?: readonly string[] },
    period?: Pick<SearchParams, 'archiveConf' | 'periodOnce'>,
  ): void;
}

interface GroupOptions {
  entry: SearchTypeEntry;
  filters: DropdownFilters;
  limit: number;
  metasearch: QuickSearchBox;
  display?: DisplayOptions;
}

/** The first results of a kind. The group tells a failure itself. */
function ask(
  { key, idx }: SearchTypeEntry,
  { query, dashboard, rubrique }: DropdownFilters,
  pageSize: number,
) {
  const common = { state: { pageSize }, ...QUIETLY };
  // Documents are narrowed by the sections of the topic, the other kinds by the topic itself. The
  // sections come joined by commas, so "101,102" becomes ['101', '102']; without sections the
  // filter stays undefined.
  const documents = { ...common, filters: { query, rubrique: rubrique?.split(','), idx } };
  const others = { ...common, ...RESULT_DETAILS, filters: { query, dashboard } };
  switch (key) {
    case Consts.TYPE_CAPITALIZED_DOCUMENT:
      return mainChannel.request('store:capitalized-document:getCollection', documents);
    case Consts.TYPE_INDEXED_DOCUMENT:
      return mainChannel.request('store:indexed-document:getCollection', documents);
    case Consts.TYPE_ENTITY:
      return mainChannel.request('store:entity:getCollection', others);
    case Consts.TYPE_DASHBOARD:
      return mainChannel.request('store:dashboard:getCollection', others);
    case Consts.TYPE_WIDGET:
      return mainChannel.request('store:widget:getCollection', others);
    case Consts.TYPE_COMPANY:
      return mainChannel.request('store:company:getCollection', others);
    // A kind without a case of its own ends here, so a new kind among the entries needs one above,
    // or newsletters are requested for it.
    default:
      return mainChannel.request('store:newsletter:getCollection', others);
  }
}

/** The first results of one kind. */
export default class QuickSearchGroupView extends View<GroupOptions> {
  declare private results?: { models: readonly AnyModel[]; state: PageState };
  declare private fetching: boolean;
  /** The server's reason for a failure. */
  declare private reason?: string;

  preinitialize() {
    this.fetching = true;
  }

  tagName() {
    return 'section';
  }

  className() {
    return 'quick-search-group';
  }

  regions() {
    return { list: '.js-list' };
  }

  events() {
    return { 'click .js-more': 'showAll' };
  }

  template() {
    const { entry, limit } = this.options;
    const { fetching, results } = this;
    // The total of the page state wins over the number of loaded rows: with 5 rows and a total of
    // 42, the title says (42). While fetching for the first time and after a failure it is 0.
    const total = results?.state.totalRecords ?? results?.models.length ?? 0;
    const datasource = entry.idx && getDataSources()[entry.idx]?.label;
    this.el.classList.toggle('empty', !fetching && total === 0);
    // Missing results after the fetch mean a failure, a total of 0 means that nothing was found,
    // and a larger total gives `false`, which leaves the paragraph out.
    const status = fetching ? 'fetching' : results ? total === 0 && 'no-results-short' : 'failed';
    return html`<h3 class="quick-search-group__title">
        ${formatSearchType(entry.key)} ${datasource && html`[${datasource}]`} ${total > 0 && html`(${total})`}
      </h3>
      ${
        status &&
        html`<p class="quick-search-group__status">
          ${(!results && this.reason) || t(`harrowby:meta-search.${status}`)}
        </p>`
      }
      <div class="js-list"></div>
      ${
        // A single document is enough for the button: the search page saves the search, and tells of new documents.
        total > (this.holdsDocuments ? 0 : limit) &&
        html`<button type="button" class="quick-search-group__more js-more">
          ${t('harrowby:meta-search.see-all')}
        </button>`
      }`;
  }

  onRender() {
    const { filters, metasearch, display } = this.options;
    // The first render comes before the answer, so the list region stays empty until `fetch`
    // renders again.
    if (!this.results?.models.length) return;
    const children = this.results.models.map(
      (model) => new QuickSearchResultItem({ model, filters, metasearch, displayOptions: display }),
    );
    this.showChildView('list', new List({ children }));
  }

  private get holdsDocuments(): boolean {
    const { key, idx } = this.options.entry;
    // An index is known by its `idx`: an entry for indexed documents that has none doesn't count
    // here.
    return key === Consts.TYPE_CAPITALIZED_DOCUMENT || Boolean(idx);
  }

  /**
   * Turns a failed request into state instead of a rejection, since the owner waits for its groups
   * with `Promise.all`, which one rejection would cut short.
   */
  async fetch(): Promise<void> {
    const { entry, filters, limit } = this.options;
    try {
      const asked = ask(entry, filters, limit);
      // The reason has to be taken here, where the response is at hand; the `catch` below only
      // clears the results.
      asked.fail((_list, response) => (this.reason = reasonOf(response)));
      this.results = await asked;
    } catch {
      this.results = undefined;
    }
    this.fetching = false;
    // The results may have been closed while the request ran, and a destroyed view must not be
    // drawn.
    if (!this.isDestroyed()) this.render();
  }

  showAll(): void {
    const { entry, filters, metasearch } = this.options;
    const { key, idx } = entry;
    if (!this.holdsDocuments) return metasearch.triggerSearch(key);
    // The search page has to find what the group counts: documents of all times, in the sections of the topic.
    const section = filters.rubrique?.split(',');
    // A key is passed only when it has a value: the sections "101,102" give { section: ['101',
    // '102'] }, and an index without a topic gives { idx } alone.
    const options = { ...(idx && { idx }), ...(section && { section }) };
    metasearch.triggerSearch(key, options, { archiveConf: { sliderValue: 'all' }, periodOnce: true });
  }
}
