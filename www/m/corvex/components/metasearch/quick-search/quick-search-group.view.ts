import { Consts } from '@/consts';
import { RESULT_DETAILS } from '@/corvex/state-modules/meta-search/result-details';
import { getDataSources } from '@/corvex/state-modules/meta-search/search-types';
import { formatSearchType } from '@/lib/helpers/helpers-templates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type PageableCollection } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import List from '@/ui/List/List.view';
import type { DropdownFilters, SearchTypeEntry } from './quick-search.view';
import QuickSearchResultItem, { type DisplayOptions } from './quick-search-result-item.view';

export interface QuickSearchBox {
  closeSearchResults(): void;
  triggerSearch(type: string, options?: { idx?: string }): void;
}

interface GroupOptions {
  entry: SearchTypeEntry;
  filters: DropdownFilters;
  limit: number;
  metasearch: QuickSearchBox;
  display?: DisplayOptions;
}

type Ask = (name: string, options: object) => PromiseLike<PageableCollection>;

const STORES: Partial<Record<string, string>> = {
  [Consts.TYPE_CAPITALIZED_DOCUMENT]: 'capitalized-document',
  [Consts.TYPE_INDEXED_DOCUMENT]: 'indexed-document',
  [Consts.TYPE_ENTITY]: 'entity',
  [Consts.TYPE_DASHBOARD]: 'dashboard',
  [Consts.TYPE_WIDGET]: 'widget',
  [Consts.TYPE_COMPANY]: 'company',
  [Consts.TYPE_NEWSLETTER]: 'newsletter',
};
const DOCUMENTS: readonly string[] = [Consts.TYPE_CAPITALIZED_DOCUMENT, Consts.TYPE_INDEXED_DOCUMENT];

/** The first results of one kind. */
export default class QuickSearchGroupView extends View<GroupOptions> {
  declare private results?: PageableCollection;
  declare private fetching: boolean;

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
    const total = results?.state.totalRecords ?? results?.length ?? 0;
    const datasource = entry.idx && getDataSources()[entry.idx]?.label;
    this.el.classList.toggle('empty', !fetching && total === 0);
    const status = fetching ? 'fetching' : results ? total === 0 && 'no-results-short' : 'failed';
    return html`<h3 class="quick-search-group__title">
        ${formatSearchType(entry.key)} ${datasource && html`[${datasource}]`} ${total > 0 && html`(${total})`}
      </h3>
      ${status && html`<p class="quick-search-group__status">${t(`harrowby:meta-search.${status}`)}</p>`}
      <div class="js-list"></div>
      ${
        total > limit &&
        html`<button type="button" class="quick-search-group__more js-more">
          ${t('harrowby:meta-search.see-all')}
        </button>`
      }`;
  }

  onRender() {
    const { filters, metasearch, display } = this.options;
    if (!this.results?.length) return;
    const children = this.results.map(
      (model) => new QuickSearchResultItem({ model, filters, metasearch, displayOptions: display }),
    );
    this.showChildView('list', new List({ children }));
  }

  async fetch(): Promise<void> {
    const { entry, filters, limit } = this.options;
    const { query, dashboard, rubrique } = filters;
    const isDocument = DOCUMENTS.includes(entry.key);
    const ask = mainChannel.request.bind(mainChannel) as unknown as Ask;
    try {
      this.results = await ask(`store:${STORES[entry.key]}:getCollection`, {
        filters: isDocument
          ? { query, rubrique: rubrique?.split(','), idx: entry.idx }
          : { query, dashboard },
        ...(!isDocument && RESULT_DETAILS),
        state: { pageSize: limit },
        // The group says it itself.
        error: (_results: unknown, _response: unknown, event: Event) => event.preventDefault(),
      });
    } catch {
      this.results = undefined;
    }
    this.fetching = false;
    if (!this.isDestroyed()) this.render();
  }

  showAll(): void {
    const { key, idx } = this.options.entry;
    this.options.metasearch.triggerSearch(key, idx ? { idx } : undefined);
  }
}
