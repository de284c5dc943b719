import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import { mainChannel } from '@/message-channels';
import ResultByTypeDefaultView from './result-by-type-default.view';

/** Companies: once they are shown, their provider is asked for what it knows by now. */
export default class ResultByTypeCompanyView extends ResultByTypeDefaultView {
  initialize() {
    if (getConfig('rights.featureCompanies')) void this.refresh().catch(console.warn);
  }

  private async refresh(): Promise<void> {
    const filters = { ...this.options.cfg?.filters, type: Consts.TYPE_COMPANY, forceFetch: true };
    const found = await mainChannel.request('store:meta-search:getSearchResults', { filters });
    if (this.isDestroyed() || found.length === 0) return;
    this.collection.state.totalRecords = found.state.totalRecords ?? found.length;
    this.collection.set(found.models);
    this.collection.trigger('pageable:state:change', this.collection.state);
  }
}
