/*
 * Loads the market news of one company from an address below that of the companies.
 */
import App from '@/app';
import CompanyMarketNewsItem from '@/corvex/models/company-market-news.model';
import Company from '@/corvex/models/company.model';
import { Collection, type Id } from '@/lib/mvc';

export interface CompanyMarketNewsOptions {
  /** The company: once for the list, once for its items. */
  id: Id;
  companyId: Id;
}

export default class CompanyMarketNews extends Collection<CompanyMarketNewsItem, CompanyMarketNewsOptions> {
  static model = CompanyMarketNewsItem;

  path() {
    // The id is encoded to stay a single path segment. A missing id gives an empty segment, not
    // the word "undefined".
    return `${Company.path}/${encodeURIComponent(this.options.id ?? '')}/news`;
  }
}

App.setCollections({ CompanyMarketNews });
