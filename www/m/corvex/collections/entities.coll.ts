/*
 * Lists entities with their own filters. It takes paging, statistics and the choice of models from
 * the base list of documents but replaces query() completely, so criteria() and the "filter."
 * names of the base play no part here. Whatever reads the query, such as buildFilters(), gets the
 * names built below.
 */
import App from '@/app';
import Entity, { type EntityType } from '@/corvex/models/entity.model';
import { onlySet, type Id } from '@/lib/mvc';
import Documents from './documents/documents.coll';

type Values = string | readonly string[];

export interface EntityFilters {
  query?: Values;
  filter_myEntities?: boolean;
  title?: string;
  status?: string;
  entityType?: EntityType | '';
  /** `null`: those without a category. */
  entityCategory?: Id | null;
  /** From "3" down to "0" for none. */
  entityCompletenessLevel?: Id;
  searcherType?: string;
  hashtag?: Values;
  hashtagIds?: readonly Id[];
  /** The topic that they are looked for in. */
  dashboard?: Id;
}

export interface EntitiesOptions {
  filters: EntityFilters;
  includes: { with_stats?: boolean; with_detailled_list?: boolean };
  query: Values;
  use_graphDatabase: boolean;
  filter_myEntities: boolean;
  limit: number;
  sort: string;
}

export default class Entities extends Documents<Entity, EntitiesOptions> {
  static model = Entity;
  static path = '/entities';

  /**
   * Some criteria can stand both in the options and in the filters. For the text the options win,
   * for filter_myEntities the filters do.
   */
  query() {
    const { filters = {}, includes = {}, ...options } = this.options;
    const { entityCategory: category } = filters;
    // An empty string falls back to the text of the filters, but an empty array does not, as it is
    // truthy. An array is sent as "q[]", a single text as "q".
    const query = options.query || filters.query;
    // A category of null is sent as 0, while undefined or '' sends no category; 7 stays 7. For
    // filter_myEntities, false in the filters beats true in the options, since ?? passes over only
    // null and undefined. A single hashtag "a" becomes the list ["a"], and a missing one an empty
    // list.
    return {
      ...onlySet({
        with_stats: includes.with_stats,
        with_detailled_list: includes.with_detailled_list,
        use_graphDatabase: options.use_graphDatabase,
        [Array.isArray(query) ? 'q[]' : 'q']: query,
        title: filters.title,
        status: filters.status,
        filter_entityType: filters.entityType,
        filter_entityCompletenessLevel: filters.entityCompletenessLevel,
        filter_searcherType: filters.searcherType,
        'dashboard-ids': filters.dashboard,
      }),
      filter_myEntities: filters.filter_myEntities ?? options.filter_myEntities,
      filter_entityCategory: category === null ? 0 : category || undefined,
      limit: options.limit,
      sort: options.sort,
      'filter_hashtag[]': [filters.hashtag ?? []].flat(),
      'filter_hashtag_ids[]': filters.hashtagIds,
    };
  }
}

App.setCollections({ Entities });
