/*
 * Turns a request for statistics into a document search whose answer is a list of buckets, and
 * keeps the templates as ordinary stored items. Both stores answer on the main channel as soon as
 * this module is loaded. Counting has a single operation there, which ends in the inherited
 * `getCollection`.
 */
import Templates from '@/corvex/collections/search-analytics/analytics-template.coll';
import SearchAnalytics, {
  type SearchAnalyticsOptions,
} from '@/corvex/collections/search-analytics/search-analytics.coll';
import Template from '@/corvex/models/search-analytics/analytics-template.model';
import Bucket from '@/corvex/models/search-analytics/search-analytics.model';
import { documentSearch, type SearchRequest } from './document-search';
import Store, { type StoreAnswers, type StorePromise } from './store';

interface StatisticsRequest extends SearchRequest<SearchAnalytics> {
  filters?: SearchAnalyticsOptions['filters'];
  /** The former place of the filters. */
  cfg?: { filters?: SearchAnalyticsOptions['filters'] };
  groupBy?: readonly string[];
  /** Adds the number of all documents. */
  total?: boolean;
  /** Only prepares the list. */
  doNotTriggerSearch?: boolean;
}

/** Counts the documents of a search by their properties. */
export class SearchAnalyticsStore extends Store<Bucket, SearchAnalytics> {
  static model = Bucket;
  static collection = SearchAnalytics;

  getSearchResults(asked: StatisticsRequest): StorePromise<SearchAnalytics> {
    const { cfg, groupBy = [], total, doNotTriggerSearch, ...request } = asked;
    // Filters in `cfg` replace those of the request, they aren't merged. A `status` among them
    // wins over the default: `{ status: 'new' }` stays so, and no filters at all give `{ status:
    // 'all' }`.
    const filters = { status: 'all', ...(cfg?.filters ?? request.filters) };
    // The grouping comes after the spread, so it wins over a field of the same name. A `total` of
    // false is passed on as undefined, like a missing one.
    return this.getCollection({
      ...documentSearch({ ...request, filters }, { key: 'weight', direction: 1 }),
      groupBy,
      total: total || undefined,
      returnEmptyCollection: doNotTriggerSearch,
    });
  }
}

/** The sets of tables and charts that users keep. */
export class SearchAnalyticsTemplateStore extends Store<Template, Templates> {
  static model = Template;
  static collection = Templates;
}

const operations = ['create', 'getCollection', 'getItem', 'update', 'delete'] as const;

export default new SearchAnalyticsStore().answer('search-analytics', ['getSearchResults']);
// Nothing needs to import this instance, since callers reach it by its channel name.
new SearchAnalyticsTemplateStore().answer('search-analytics-template', operations);

declare module '@/message-channels' {
  interface MainRequests
    extends
      StoreAnswers<'search-analytics', SearchAnalyticsStore, readonly ['getSearchResults']>,
      StoreAnswers<'search-analytics-template', SearchAnalyticsTemplateStore, typeof operations> {}
}
