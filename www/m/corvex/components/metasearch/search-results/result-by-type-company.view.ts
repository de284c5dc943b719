import { Consts } from '@/consts';
import type Companies from '@/corvex/collections/companies.coll';
import { getConfig } from '@/lib/helpers/helpers';
import { mainChannel } from '@/message-channels';
import ResultByTypeDefaultView from './result-by-type-default.view';

/** Companies: once they are shown, their provider is asked for what it knows by now. */
export default class ResultByTypeCompanyView extends ResultByTypeDefaultView {
  declare collection: Companies;

  initialize() {
    super.initialize();
    if (getConfig('rights.featureCompanies')) void this.refresh().catch(console.warn);
  }

  private async refresh(): Promise<void> {
    const { collection } = this;
    const { currentPage, pageSize } = collection.state;
    const found = await mainChannel.request('store:meta-search:getSearchResults', {
      filters: { ...this.options.cfg?.filters, type: Consts.TYPE_COMPANY, forceFetch: true },
      state: { currentPage, pageSize },
    });
    if (this.isDestroyed() || found.length === 0) return;
    // The provider knows more companies than the platform: the next pages have to come from it, too.
    collection.options.forceFetch = true;
    if (collection.isLoadingPage() || collection.state.currentPage !== currentPage) {
      void collection.getPage(collection.state.currentPage);
      return;
    }
    collection.set(found.models);
    Object.assign(collection.state, found.state);
    collection.trigger('pageable:state:change', collection.state);
  }
}
