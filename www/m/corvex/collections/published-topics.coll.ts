/*
 * Lists published topics in the order of their dashboards' names, and asks for one topic by id or,
 * without an id, for all on one page.
 */
import App from '@/app';
import PublishedTopic from '@/corvex/models/published-topic.model';
import { ALL_ITEMS, Collection, type Id } from '@/lib/mvc';

export interface PublishedTopicsOptions {
  id: Id;
}

/**
 * Without a dashboard or a name this gives an empty text, which sorts before the named topics.
 */
const nameOf = (topic: PublishedTopic) => topic.get('dashboard')?.get('name') ?? '';

export default class PublishedTopics extends Collection<PublishedTopic, PublishedTopicsOptions> {
  static model = PublishedTopic;
  static path = '/published-topics';

  comparator(a: PublishedTopic, b: PublishedTopic) {
    return nameOf(a).localeCompare(nameOf(b));
  }

  query() {
    const { id } = this.options;
    return id === undefined ? { perPage: ALL_ITEMS } : { id };
  }
}

App.setCollections({ PublishedTopics });
