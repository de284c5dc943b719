import Hashtags from '@/corvex/collections/hashtags.coll';
import type HashtagGroup from '@/corvex/models/hashtag-group.model';
import Hashtag from '@/corvex/models/hashtag.model';
import { $, Collection, Model, restUrl, type Id, type PageState } from '@/lib/mvc';
import Store, { type StoreAnswers, type StorePromise, type StoreRequest } from './store';

/** What would miss a hashtag that is deleted. */
export interface HashtagUsage {
  newsletters: { name: string }[];
  /** The number of documents and sources that carry it. */
  hashtagDocsSources: number;
}

/** The hashtags of one group, or of none, that a search found. */
export type HashtagMatch = Model<{ group: HashtagGroup | null; hashtags: Hashtag[] }>;
export type HashtagSearch = Model<{
  collection: Collection<HashtagMatch>;
  /** `false`: the searched text may become a hashtag. */
  hashtagAlreadyExists: boolean;
}>;

type SearchRequest = StoreRequest<HashtagSearch> & {
  query?: string;
  /** The family of hashtags that an application asks for by a field of its own. */
  specificHashtagKey?: string;
  filterGroup?: Id;
  state?: Partial<PageState>;
};

function searchResult(hashtags: Hashtags, query = ''): HashtagSearch {
  const groups = new Map<HashtagGroup | null, Hashtag[]>();
  for (const hashtag of hashtags) {
    const group = hashtag.get('group');
    groups.set(group, [...(groups.get(group) ?? []), hashtag]);
  }
  const matches = Array.from(groups, ([group, members]) => new Model({ group, hashtags: members }));
  const text = query.toLowerCase();
  return new Model({
    collection: new Collection(matches) as Collection<HashtagMatch>,
    hashtagAlreadyExists: !text || hashtags.some((hashtag) => hashtag.get('value').toLowerCase() === text),
  });
}

export class HashtagStore extends Store<Hashtag, Hashtags> {
  static model = Hashtag;
  static collection = Hashtags;

  usage(request: StoreRequest<HashtagUsage> & { id: Id }): StorePromise<HashtagUsage> {
    return this.send({ url: restUrl(`${Hashtag.path}/${encodeURIComponent(request.id)}/usage`) }, request);
  }

  /** The hashtags whose text fits, in their groups. */
  searchHashtagsAndGroups(request: SearchRequest): StorePromise<HashtagSearch> {
    const { query, specificHashtagKey, filterGroup, state, context, error } = request;
    const deferred = $.Deferred<unknown, unknown>();
    const flags = { specificHashtagKey, group_id: filterGroup, filterIncludeGroup: true, state };
    this.getCollection({ ...flags, query, context, error })
      .done((hashtags) => void this.resolve(deferred, searchResult(hashtags, query), request))
      .fail((hashtags, response) => void deferred.reject(hashtags, response));
    return deferred.promise() as unknown as StorePromise<HashtagSearch>;
  }
}

const operations = [
  'getCollection',
  'getItem',
  'create',
  'update',
  'delete',
  'usage',
  'searchHashtagsAndGroups',
] as const;

export default new HashtagStore().answer('hashtag', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'hashtag', HashtagStore, typeof operations> {}
}
