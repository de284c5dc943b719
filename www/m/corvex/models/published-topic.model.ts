import App from '@/app';
import { Consts } from '@/consts';
import { one, RelationalModel, type Id } from '@/lib/mvc';
import Dashboard from './dashboard.model';
import type Group from './group.model';

export interface PublishedTopicAttributes {
  id: Id;
  /** Its place in the group. */
  orderIndex: number;
  dashboard: Dashboard | null;
  group: Group | null;
}

/**
 * A topic page as a group shows it. Tells the lists that hold it of its page: "dashboardFollowed" and
 * "dashboardDeleted".
 */
export default class PublishedTopic extends RelationalModel<PublishedTopicAttributes> {
  static type = Consts.TYPE_PUBLISHED_TOPIC;
  static path = '/published-topics';

  static relations() {
    return {
      dashboard: one(Dashboard, { reverse: 'publishedTopics', json: 'id' }),
      group: one('Group', { reverse: 'publishedTopics', json: 'id' }),
    };
  }

  initialize() {
    const dashboard = this.get('dashboard');
    if (!dashboard) return;
    this.listenTo(dashboard, 'change:isFollowed', () => this.trigger('dashboardFollowed'));
    // A page also leaves lists that it no longer belongs to, such as that of the unpublished ones.
    this.listenTo(dashboard, 'destroy', () => this.trigger('dashboardDeleted', this.id));
  }
}

App.setModels({ PublishedTopic });
