import type Company from '@/corvex/models/company.model';
import type {} from '@/corvex/stores/company.store';
import { html, noHtml } from '@/lib/html';
import { cleanUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import { emptyList } from './empty-list.view';
import SelectorListItemView from './list-item.view';
import SelectorListView from './list.view';

class CompanyListItemView extends SelectorListItemView<Company> {
  sideContent() {
    const logo = this.model.get('logo');
    return logo ? html`<img class="companyListItem_logo" src="${cleanUrl(logo)}" alt="" />` : noHtml;
  }
}

/** Companies to pick from. They are searched here, then at the outside provider, who knows more of them. */
export default class CompanyListView extends SelectorListView<Company, CompanyListItemView> {
  static childView = CompanyListItemView;
  static emptyView = emptyList('korvane:topic-wizard.companies-empty-list');

  /** What the user looked for last: older answers that come late are dropped. */
  declare private query?: string;

  preinitialize() {
    this.wait = 300;
  }

  inputClass() {
    return 'company-filter-search';
  }

  onSearch(query: string): void {
    this.query = query;
    // The stores tell the user what failed; the list keeps what it shows.
    this.find(query).catch(console.warn);
  }

  private async find(query: string): Promise<void> {
    const isWanted = () => this.query === query && !this.isDestroyed();
    const known = await mainChannel.request('store:company:getCollection', { query, all: true });
    if (!isWanted()) return;
    this.collection.reset(known.models);
    const all = await mainChannel.request('store:company:getCollection', {
      query,
      all: true,
      forceFetch: true,
    });
    if (isWanted() && all.length) this.collection.reset(all.models);
  }
}
