/*
 * Loads companies page by page, by search text or dashboard. Building the query also moves a
 * search text given in the old place into the filters, so it can change the options.
 */
import App from '@/app';
import Company from '@/corvex/models/company.model';
import { PageableCollection, type Id } from '@/lib/mvc';

export interface CompaniesOptions {
  filters: { query?: string; dashboard?: Id };
  /** The former place of `filters.query`. */
  query: string;
  /** Lets the server ask the outside provider instead of its own records. */
  forceFetch: boolean;
  withDashboards: boolean;
}

export default class Companies extends PageableCollection<Company, CompaniesOptions> {
  static model = Company;
  static path = '/companies';

  query() {
    const { options } = this;
    // The default is stored back into the options, so that a text moved below is still there at
    // the next call.
    const filters = (options.filters ??= {});
    // The key alone counts: even an undefined query replaces filters.query. Deleting it afterwards
    // makes the move, and its warning, happen once per given option.
    if ('query' in options) {
      console.warn('The option "query" of a company list is now "filters.query"');
      filters.query = options.query;
      delete options.query;
    }
    return {
      q: filters.query || undefined,
      'dashboard-ids': filters.dashboard,
      force_fetch: options.forceFetch || undefined,
      with_dashboards: options.withDashboards || undefined,
    };
  }
}

App.setCollections({ Companies });
