/*
 * Loads the statistics of one company from an address below that of the companies. The id is
 * encoded, and a missing one leaves its segment empty.
 */
import App from '@/app';
import CompanyStatisticsItem from '@/corvex/models/company-statistics.model';
import Company from '@/corvex/models/company.model';
import { Collection, type Id } from '@/lib/mvc';

export default class CompanyStatistics extends Collection<CompanyStatisticsItem, { id: Id }> {
  static model = CompanyStatisticsItem;

  path() {
    return `${Company.path}/${encodeURIComponent(this.options.id ?? '')}/statistics`;
  }
}

App.setCollections({ CompanyStatistics });
