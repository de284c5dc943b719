/*
 * Pages through the analytics templates at an address built from the model's path and the filters.
 */
import App from '@/app';
import Template from '@/corvex/models/search-analytics/analytics-template.model';
import { PageableCollection } from '@/lib/mvc';
import { getQivRestUrl } from '@/lib/helpers-urls';

export interface AnalyticsTemplatesOptions {
  /** Parts of an address's query, written as such. */
  filters: readonly string[];
}

export default class AnalyticsTemplate extends PageableCollection<Template, AnalyticsTemplatesOptions> {
  static model = Template;

  /**
   * The filters `['a=1', 'b=2']` become `a=1&b=2`; nothing is encoded here, so callers pass
   * finished parts.
   */
  url() {
    return getQivRestUrl(Template.path, this.options.filters?.join('&'));
  }
}

App.setCollections({ AnalyticsTemplate });
