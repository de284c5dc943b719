/*
 * Registers, when imported, one shared store that answers the main channel's `getCollection`
 * request for tag values; callers go through the channel with `store:tag-value:getCollection`.
 */
import TagValues from '@/corvex/collections/tag-values.coll';
import type TagValue from '@/corvex/models/tag-value.model';
import Store, { type StoreAnswers } from './store';

export class TagValueStore extends Store<TagValue, TagValues> {
  static collection = TagValues;
}

const operations = ['getCollection'] as const;

export default new TagValueStore().answer('tag-value', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'tag-value', TagValueStore, typeof operations> {}
}
