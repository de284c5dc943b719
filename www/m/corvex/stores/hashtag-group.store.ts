/*
 * Answers requests for groups of hashtags on the main channel. Reading goes to the base store as
 * it is, while creating and updating first limit the request to the name.
 */
import HashtagGroups from '@/corvex/collections/hashtag-groups.coll';
import HashtagGroup from '@/corvex/models/hashtag-group.model';
import Store, { type ItemRequest, type StoreAnswers } from './store';

/** Forms hold more than the name; the rest isn't theirs to change. */
const properties = { name: true } as const;

export class HashtagGroupStore extends Store<HashtagGroup, HashtagGroups> {
  static model = HashtagGroup;
  static collection = HashtagGroups;

  /**
   * `properties` comes after the spread, so it replaces a list that the caller passes along.
   */
  create(request: ItemRequest<HashtagGroup>) {
    return super.create({ ...request, properties });
  }

  update(request: ItemRequest<HashtagGroup>) {
    return super.update({ ...request, properties });
  }
}

const operations = ['getCollection', 'getItem', 'create', 'update', 'delete'] as const;

export default new HashtagGroupStore().answer('hashtag-group', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'hashtag-group', HashtagGroupStore, typeof operations> {}
}
