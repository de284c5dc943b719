/*
 * Lists published topics as cards of their dashboards and hides those that don't fit. The list
 * view reads two static flags and hands them as options to PublishedTopicCards, whose viewFilter
 * then judges topic by topic.
 */
import type PublishedTopic from '@/corvex/models/published-topic.model';
import type { AnyModel, AnyView, Collection, Id } from '@/lib/mvc';
import CardListView, {
  type CardListOptions,
} from '@/fenwold/harrowby/components/card-list/views/card-list.view';
import TopicListView from './topic-list.view';

type PublishedTopics = Collection<PublishedTopic>;

interface PublishedTopicFilter {
  filteredByFollowed?: boolean;
  filterEntities?: boolean;
}

/** The pages of publications, as far as there is something to show. */
export class PublishedTopicCards extends CardListView<
  PublishedTopic,
  PublishedTopics,
  CardListOptions & PublishedTopicFilter
> {
  collectionEvents() {
    // Filtering again lets a card leave a followed-only list once its page is no longer followed.
    return {
      dashboardFollowed: 'filter',
      dashboardDeleted: (topicId: Id) => this.collection.remove(topicId),
    };
  }

  childViewOptions(topic: PublishedTopic) {
    return { ...super.childViewOptions(topic), shown: topic.get('dashboard'), publishedTopicId: topic.id };
  }

  viewFilter({ model }: AnyView): boolean {
    const dashboard = (model as PublishedTopic).get('dashboard');
    if (!dashboard) return false;
    const { filterEntities, filteredByFollowed } = this.options;
    const entity = dashboard.get('entity');
    // With an entity, filterEntities decides; an entity area without its entity is hidden in
    // either case. Plain dashboards pass on to the test for following.
    if (entity ? filterEntities : dashboard.isEntityArea()) return false;
    return !filteredByFollowed || dashboard.get('isFollowed');
  }
}

/** A list of the pages that publications show. */
export default class PublishedTopicListView<
  M extends AnyModel | undefined = AnyModel | undefined,
> extends TopicListView<M, PublishedTopics> {
  static collectionView = PublishedTopicCards;
  /** Leaves out what the user doesn't follow. */
  static filteredByFollowed = false;
  static filterEntities = false;

  getCollectionViewOptions(): object {
    // Read from the constructor, so that a subclass changes the filter just by redefining the
    // static fields.
    const { filteredByFollowed, filterEntities } = this.constructor as typeof PublishedTopicListView;
    return { ...super.getCollectionViewOptions(), filteredByFollowed, filterEntities };
  }
}
