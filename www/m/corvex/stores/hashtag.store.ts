import Hashtags from '@/corvex/collections/hashtags.coll';
import type HashtagGroup from '@/corvex/models/hashtag-group.model';
import Hashtag from '@/corvex/models/hashtag.model';
import { Collection, Model, restUrl, type Id } from '@/lib/mvc';
import Store, {
  step,
  type ListRequest,
  type StoreAnswers,
  type StorePromise,
  type StoreRequest,
} from './store';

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

type HashtagsRequest = Omit<ListRequest<Hashtags>, 'id'> & { id?: Id | Id[] | null; pageSize?: number };

type SearchRequest = StoreRequest<HashtagSearch> & {
  query?: string;
  /** The family of hashtags that an application asks for by a field of its own. */
  specificHashtagKey?: string;
  filterGroup?: Id;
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

  /** With `id`, these hashtags alone. */
  getCollection({ id, pageSize, ...request }: HashtagsRequest = {}): StorePromise<Hashtags> {
    const collection = this.listOf(request);
    if (id) collection.options.id = id;
    if (pageSize) collection.state.pageSize = pageSize;
    return this.getList(collection, {
      ...request,
      all: request.all || Array.isArray(id),
      returnEmptyCollection: request.returnEmptyCollection || (Array.isArray(id) && id.length === 0),
    });
  }

  usage(request: StoreRequest<HashtagUsage> & { id: Id }): StorePromise<HashtagUsage> {
    return this.sendQuietly(request, {
      url: restUrl(`${Hashtag.path}/${encodeURIComponent(request.id)}/usage`),
    });
  }

  /** All hashtags whose text fits, in their groups. */
  searchHashtagsAndGroups(request: SearchRequest): StorePromise<HashtagSearch> {
    const { query, specificHashtagKey, filterGroup } = request;
    const flags = { query, specificHashtagKey, group_id: filterGroup, filterIncludeGroup: true, all: true };
    return this.send(request, async () =>
      searchResult(await step((asked) => this.getCollection({ ...flags, ...asked })), query),
    );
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
