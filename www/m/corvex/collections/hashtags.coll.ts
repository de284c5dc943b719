import App from '@/app';
import Hashtag from '@/corvex/models/hashtag.model';
import { hashtagValueOf } from '@/lib/helpers/helpers-string';
import { PageableCollection, type Id } from '@/lib/mvc';

export interface HashtagsOptions {
  query: string;
  id: Id | Id[];
  documentId: Id;
  countDocuments: boolean;
  countSources: boolean;
  countEntities: boolean;
  countLists: boolean;
  limit: number;
  group_id: Id;
  filterIncludeGroup: boolean;
  /** The family of hashtags that an application asks for by a field of its own. */
  specificHashtagKey: string;
}

export default class Hashtags extends PageableCollection<Hashtag, HashtagsOptions> {
  static model = Hashtag;
  static path = '/hashtags';

  firstState() {
    return { pageSize: 20 };
  }

  query() {
    const { options } = this;
    return {
      q: options.query && hashtagValueOf(options.query),
      id: options.id,
      document_id: options.documentId,
      count_documents: options.countDocuments,
      count_sources: options.countSources,
      count_entities: options.countEntities,
      count_lists: options.countLists,
      limit: options.limit,
      filter_group: options.group_id || undefined,
      filter_include_group: options.filterIncludeGroup || undefined,
      specific_key: options.specificHashtagKey || undefined,
    };
  }

  /** Shows a page of what these options ask for, and nothing of what was asked for before. */
  search({ page = 1, ...options }: Partial<HashtagsOptions> & { page?: number }): JQuery.Promise<unknown> {
    this.options = options;
    return this.getPage(page);
  }
}

App.setCollections({ Hashtags });
