import Hashtags from '@/corvex/collections/hashtags.coll';
import Hashtag from '@/corvex/models/hashtag.model';
import Store, { type StoreAnswers } from './store';

export class HashtagStore extends Store<Hashtag, Hashtags> {
  static model = Hashtag;
  static collection = Hashtags;
}

const operations = ['getCollection', 'getItem', 'create', 'update', 'delete'] as const;

export default new HashtagStore().answer('hashtag', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'hashtag', HashtagStore, typeof operations> {}
}
