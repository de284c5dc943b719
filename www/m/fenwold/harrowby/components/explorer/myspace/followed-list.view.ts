import PublishedTopics from '@/corvex/collections/published-topics.coll';
import { t } from '@/lib/i18n';
import PublishedTopicListView, {
  PublishedTopicCards,
} from '@/fenwold/harrowby/components/explorer/dashtree/published-topic-list.view';

class FollowedCards extends PublishedTopicCards {
  getEmptyViewMessage() {
    return t('harrowby:explorer.no-follow');
  }
}

/** The topics that the user follows. */
export default class FollowedListView extends PublishedTopicListView {
  static collectionView = FollowedCards;
  static filteredByFollowed = true;
  static filterEntities = true;

  initialize() {
    // A page can stand in several groups, and gets one card.
    const pages = new Set<unknown>();
    const topics = this.collection.filter((topic) => {
      const dashboard = topic.get('dashboard');
      const isFirst = !pages.has(dashboard);
      pages.add(dashboard);
      return isFirst;
    });
    this.collection = new PublishedTopics(topics);
  }

  onBeforeDestroy() {
    // The publications live on, and would tell this list of every change.
    this.collection.reset([], { silent: true });
  }

  getTitle() {
    return t('harrowby:navbar.my-followed-topics');
  }
}
