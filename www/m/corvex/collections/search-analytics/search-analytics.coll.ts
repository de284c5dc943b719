import App from '@/app';
import Documents, {
  type DocumentFilters,
  type DocumentsOptions,
} from '@/corvex/collections/documents/documents.coll';
import Bucket from '@/corvex/models/search-analytics/search-analytics.model';
import type { Id } from '@/lib/mvc';

export interface SearchAnalyticsOptions extends DocumentsOptions {
  /** `section` is another name of `rubrique`. */
  filters: DocumentFilters & { section?: Id };
  /** The properties whose values are counted. */
  groupBy: readonly string[];
  /** Adds the number of all documents found. */
  total: boolean;
}

/** The documents of a search, counted by some of their properties. */
export default class SearchAnalytics extends Documents<Bucket, SearchAnalyticsOptions> {
  static model = Bucket;
  static path = '/capitalized-documents-analyse';

  protected criteria(): Partial<DocumentsOptions> {
    const { section, ...filters } = this.options.filters ?? {};
    return { ...this.options, filters: section ? { ...filters, rubrique: section } : filters };
  }

  query() {
    return { ...super.query(), groupBy: this.options.groupBy, total: this.options.total };
  }
}

App.setCollections({ SearchAnalytics });
