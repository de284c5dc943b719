/*
 * Registers, when imported, one shared store that serves the tags collection on the main channel,
 * under `store:tag:getCollection` and no other operation.
 */
import Tags from '@/corvex/collections/tags.coll';
import type Tag from '@/corvex/models/tag.model';
import Store, { type StoreAnswers } from './store';

export class TagStore extends Store<Tag, Tags> {
  static collection = Tags;
}

const operations = ['getCollection'] as const;

export default new TagStore().answer('tag', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'tag', TagStore, typeof operations> {}
}
