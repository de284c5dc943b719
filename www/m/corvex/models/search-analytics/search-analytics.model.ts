import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel } from '@/lib/mvc';

export interface SearchAnalyticsAttributes {
  /** How many documents share these values. */
  count: number;
  selected: boolean;
  /** The value of each property that the search was grouped by. */
  [property: string]: unknown;
}

/** The documents of a search that share some values. */
export default class SearchAnalytics extends RelationalModel<SearchAnalyticsAttributes> {
  static type = Consts.TYPE_SEARCH_ANALYTICS;

  defaults() {
    return { ...super.defaults(), selected: false };
  }
}

App.setModels({ SearchAnalytics });
