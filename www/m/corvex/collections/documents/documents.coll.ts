import { Consts } from '@/consts';
import {
  modelFactory,
  PageableCollection,
  queryParts,
  type AnyModel,
  type Id,
  type ModelClass,
  type PageableOptions,
  type PageState,
  type Query,
} from '@/lib/mvc';

type Values<T = string | number> = T | readonly T[];

/** What a search restricts its documents to. */
export interface DocumentFilters {
  query?: Values<string>;
  /** The kind of result, which the list itself stands for, and the data source that is searched. */
  type?: string;
  idx?: string;
  status?: Values;
  noarchivemode?: boolean;
  author?: Values;
  doctype?: Values;
  domain?: Values;
  filetype?: Values;
  hashtag?: Values;
  hashtagIds?: Values;
  language?: Values;
  myContrib?: boolean;
  pertinence?: Values;
  rubrique?: Values;
  scenario?: Values;
  source?: Values;
  truth?: Values;
}

/** What an answer holds beside the documents themselves. */
export interface DocumentIncludes {
  weight?: boolean;
  with_stats?: boolean;
  with_nbComments?: boolean;
  with_duplicates?: boolean;
  with_analysis_terms?: boolean;
  attachments?: boolean;
  rubriques?: boolean;
  relevance?: boolean;
  duplicateScore?: boolean;
  /** The saved search that is run, and whether only what is new to it is asked for. */
  requestId?: Id | false;
  forceNewDocs?: boolean;
  /** Lets the server remember the search, with the address that shows it. */
  storeQuery?: boolean;
  portalRoute?: string;
}

/** The period that a search covers: a named one, or dates. */
export interface ArchivePeriod {
  sliderValue?: string;
  from?: string | number | null;
  to?: string | number | null;
  since?: string | number | null;
}

export interface Statistic {
  key: string | number;
  label: string;
  /** Sections have their number under `cnt`. */
  count?: number;
  cnt?: number;
}

export interface DocumentsOptions {
  filters: DocumentFilters;
  includes: DocumentIncludes;
  query: Values<string>;
  archiveConf: ArchivePeriod;
  /** How many documents there may be at most, over all pages. */
  limit: number;
  /** Only these documents. */
  docList: readonly Id[];
  /** The widget that asks, or the screens that it stands on, by their types. */
  widgetIds: Id;
  contextIds: Partial<Record<string, Id>>;
  withState: boolean;
  with_stats: boolean;
  sort: string;
  /** The attributes that are asked for; all when not given. */
  fields: readonly string[];
  /** The criteria of a newsletter: its kind of documents, its last sending, its sections and hashtags. */
  type: Values<string>;
  from_newsletter: number;
  status: string;
  rubriqueIds: readonly Id[];
  tagIds: readonly Id[];
  /** The search is made for an analysis. */
  nlyzModule: boolean | string;
  /** What the last answer told of all documents found. */
  extra: { stats?: Record<string, Statistic[]>; userRequest?: object; archiveConf?: ArchivePeriod };
  /** Page size and order; a direction of 1 begins with the highest value, -1 with the lowest. */
  paginatorOptions: { pageSize?: number; currentSort?: { key: string; direction: number } };
}

const asList = <T>(value: Values<T> | undefined): readonly T[] =>
  value === undefined ? [] : Array.isArray(value) ? value : [value as T];

const NEW_NAMES: Record<string, string> = {
  from: 'archiveFromValue',
  to: 'archiveToValue',
  since: 'archiveSinceValue',
};

/** The base of the lists of documents, which search, filter and page on the server. */
export default class Documents<
  M extends AnyModel = AnyModel,
  O extends object = DocumentsOptions,
> extends PageableCollection<M, O> {
  preinitialize(models?: readonly (M | object)[] | null, options?: Partial<O & PageableOptions>): void {
    super.preinitialize(models, options);
    const { paginatorOptions: { pageSize, currentSort } = {} } = this.options as Partial<DocumentsOptions>;
    const paging: Partial<PageState> = {};
    if (pageSize) paging.pageSize = pageSize;
    if (currentSort) {
      paging.sortKey = currentSort.key;
      paging.order = currentSort.direction > 0 ? 'desc' : 'asc';
    }
    Object.assign(this.state, paging, options?.state);
  }

  /** Some lists hold documents of several kinds. */
  modelFor(item: { type?: string }): ModelClass {
    return modelFactory.registeredModels.get(item.type ?? '') ?? this.model;
  }

  /** What the address asks for. */
  protected criteria(): Partial<DocumentsOptions> {
    return this.options as Partial<DocumentsOptions>;
  }

  query(): Query {
    const options = this.criteria();
    const { type: _type, idx: _idx, query, status, noarchivemode, ...filters } = options.filters ?? {};
    const { requestId, forceNewDocs, storeQuery, portalRoute, ...includes } = options.includes ?? {};
    const criteria = {
      doctype: options.type,
      rubrique: options.rubriqueIds,
      hashtagIds: options.tagIds,
      ...filters,
    };
    return {
      'q[]': [...new Set([...asList(options.query), ...asList(query)])],
      status: (status ?? options.status) as Values | undefined,
      ...Object.fromEntries(
        Object.entries(criteria).map(([name, value]) => [
          Array.isArray(value) ? `filter.${name}[]` : `filter.${name}`,
          value as Values | undefined,
        ]),
      ),
      filter_noarchivemode: noarchivemode,
      from_newsletter: options.from_newsletter,
      id: options.docList,
      limit: options.limit,
      widget: options.widgetIds ?? options.contextIds?.[Consts.TYPE_WIDGET],
      sort: options.sort,
      fields: options.fields,
      with_state: options.withState || undefined,
      with_stats: options.with_stats || undefined,
      ...Object.fromEntries(
        Object.entries(includes).map(([name, value]) => [`with_${name.replace(/^with_/, '')}`, value]),
      ),
      request: requestId || undefined,
      only_new: forceNewDocs || undefined,
      store_query: storeQuery || undefined,
      portal_route: portalRoute,
      ...Object.fromEntries(
        Object.entries(options.archiveConf ?? {}).map(([name, value]) => [NEW_NAMES[name] ?? name, value]),
      ),
    };
  }

  /** The query of the address, part by part. */
  buildFilters(): string[] {
    return queryParts(this.query());
  }

  /** Page and order, in the form of the address. */
  getStateOptionsForUrl(): string[] {
    return queryParts(this.pageQuery());
  }

  /** How many of all documents found there are for each value of a field, by the statistic's name. */
  getExtra(statistic: string): Statistic[] {
    return (this.options as Partial<DocumentsOptions>).extra?.stats?.[statistic] ?? [];
  }
}
