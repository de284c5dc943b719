/*
 * Searches for things of many types through one request. The type in the filters picks the list
 * class; lists of documents get their search from `documentSearch` together with a sort order, the
 * others get a simpler one built here. The same search then goes to the list's constructor and to
 * `getList`, which answers with the filled list. The store's own model and collection are the
 * search types, not the results.
 */
import App from '@/app';
import Companies from '@/corvex/collections/companies.coll';
import Dashboards from '@/corvex/collections/dashboards.coll';
import CapitalizedDocuments from '@/corvex/collections/documents/capitalized-documents.coll';
import Documents, { type DocumentFilters } from '@/corvex/collections/documents/documents.coll';
import IndexedDocuments from '@/corvex/collections/documents/indexed-documents.coll';
import Entities from '@/corvex/collections/entities.coll';
import Newsletters from '@/corvex/collections/newsletters.coll';
import SearchTypes from '@/corvex/collections/search-types.coll';
import Widgets from '@/corvex/collections/widgets.coll';
import SearchType from '@/corvex/models/search-type.model';
import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import type { AnyModel, PageableCollection } from '@/lib/mvc';
import { documentSearch, type SearchRequest, type SearchSort } from './document-search';
import Store, { type StoreAnswers, type StorePromise } from './store';

/** What a search found; `options.extra` holds its statistics and the search as the server remembers it. */
export type SearchResults = PageableCollection<AnyModel, { extra: object }>;

interface MetaSearchRequest extends SearchRequest<SearchResults> {
  /** `forceFetch` asks the provider of companies anew. */
  filters?: DocumentFilters & { forceFetch?: boolean };
}

/**
 * A type that is missing here is searched as capitalized documents.
 */
const LISTS: Partial<Record<string, new (models: never[], options: object) => SearchResults>> = {
  [Consts.TYPE_CAPITALIZED_DOCUMENT]: CapitalizedDocuments,
  [Consts.TYPE_INDEXED_DOCUMENT]: IndexedDocuments,
  [Consts.TYPE_WIDGET]: Widgets,
  [Consts.TYPE_DASHBOARD]: Dashboards,
  [Consts.TYPE_COMPANY]: Companies,
  [Consts.TYPE_NEWSLETTER]: Newsletters,
  [Consts.TYPE_ENTITY]: Entities,
};

/** Lists other than those of documents look for the text as it is. */
const withoutWildcards = (text: string) => text.replace(/[*?%]/g, '');

export class SearchResultStore extends Store<SearchType, SearchTypes> {
  static model = SearchType;
  static collection = SearchTypes;
  static contextName = Consts.TYPE_META_SEARCH;

  getSearchTypes(): StorePromise<SearchTypes> {
    return this.getCollection();
  }

  /** Searches for things of the type that the filters name. */
  getSearchResults({ filters: asked = {}, ...request }: MetaSearchRequest): StorePromise<SearchResults> {
    const { type = App.getMetasearchDefaultType(), forceFetch, ...filters } = asked;
    const List = LISTS[type] ?? CapitalizedDocuments;
    // Accepts a text, a list of texts or nothing: "a" becomes ["a"], and undefined becomes [].
    const query = [filters.query ?? []].flat();
    let search: object;
    // Checks the ancestry of the class itself, as no list exists yet.
    if (List.prototype instanceof Documents) {
      // `|| undefined` matters: `getCurrentSort` takes an empty text for a query and would keep
      // sorting by weight.
      const sort = this.getCurrentSort(type, query.join(' ') || undefined);
      search = documentSearch({ ...request, filters }, sort);
    } else {
      search = {
        ...request,
        filters: { ...filters, query: query.map(withoutWildcards).join(' ') },
        ...(request.limit && { state: { pageSize: request.limit, ...request.state } }),
        ...(forceFetch && { forceFetch, useCache: false }),
      };
    }
    const collection = new List([], search);
    return this.getList(collection, { ...search, collection });
  }

  /** How results of a type are sorted: as last time, except that relevance means nothing without a query. */
  getCurrentSort(type: string, query?: string): SearchSort {
    const configured = (name: 'sort' | 'direction', otherwise: string | number) =>
      getConfig(`metasearch.sorts.documents.default_${name}`, otherwise);
    const last = getConfig('metasearch.currentSort', {})[type];
    // With "weight" as the last key and no query, this is skipped and the configured sort applies,
    // or "dateArticle" if there is none. Any other last key is kept.
    if (last && (last.key !== 'weight' || query !== undefined)) {
      // The stored direction may be text: "-1" becomes -1.
      return { key: last.key, direction: Number(last.direction) };
    }
    return {
      key: String(configured('sort', last ? 'dateArticle' : 'weight')),
      direction: Number(configured('direction', 1)),
    };
  }
}

const operations = ['getSearchTypes', 'getSearchResults', 'getContext', 'getCurrentSort'] as const;

export default new SearchResultStore().answer('meta-search', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'meta-search', SearchResultStore, typeof operations> {}
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    /**
     * Covers `default_sort` and `default_direction`; the values may be text or number, hence the
     * conversions in `getCurrentSort`.
     */
    [first: `metasearch.sorts.documents.default_${string}`]: string | number;
    /** How the user last sorted each type. */
    'metasearch.currentSort': Partial<Record<string, SearchSort>>;
  }
}
