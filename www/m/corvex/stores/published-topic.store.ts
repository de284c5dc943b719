/*
 * Binds the topic model and its collection to the shared store and answers `published-topic`
 * requests. Topics can be listed, read, created and deleted, but `update` isn't among the
 * operations answered here.
 */
import PublishedTopics from '@/corvex/collections/published-topics.coll';
import PublishedTopic from '@/corvex/models/published-topic.model';
import Store, { type StoreAnswers } from './store';

export class PublishedTopicStore extends Store<PublishedTopic, PublishedTopics> {
  static model = PublishedTopic;
  static collection = PublishedTopics;
}

const operations = ['getCollection', 'getItem', 'create', 'delete'] as const;

export default new PublishedTopicStore().answer('published-topic', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'published-topic', PublishedTopicStore, typeof operations> {}
}
