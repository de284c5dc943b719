/*
 * Shows the followed topics and decides for itself when the page counts as empty.
 */
import type PublishedTopics from '@/corvex/collections/published-topics.coll';
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import FollowedListView from '@/fenwold/harrowby/components/explorer/myspace/followed-list.view';

/** The topics that the reader follows, among all that are published. */
export default class MyFollowedTopicsState extends BaseStateModule {
  getMainView() {
    return FollowedListView;
  }

  /**
   * The store's list also holds topics that are not followed, so its length says nothing. Missing
   * data, an empty list and a list without a followed topic all count as empty.
   */
  isEmptyData(data?: PublishedTopics) {
    return !data?.some((topic) => {
      const dashboard = topic?.get('dashboard');
      // Such an entry is reported and passed over as not followed.
      if (!dashboard) console.warn('Missing model or dashboard in published topic, data:', data);
      return dashboard?.get('isFollowed') === true;
    });
  }
}
