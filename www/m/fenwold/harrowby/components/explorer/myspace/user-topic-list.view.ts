import type Dashboards from '@/corvex/collections/dashboards.coll';
import type User from '@/corvex/models/user.model';
import { nameComparator } from '@/lib/helpers/helpers-models';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import TopicListView from '../dashtree/topic-list.view';

class TopicsList extends TopicListView<User, Dashboards> {
  getTitle() {
    return t('harrowby:navbar.user-topics', { name: this.model.get('presentationName') });
  }
}

/** The topics that one user looks after. */
export default class UserTopicListView extends View<object, User | undefined> {
  regions() {
    return { wrapper: '.user-topic-list-wrapper' };
  }

  template() {
    return html`<div class="user-topic-list-wrapper"></div>`;
  }

  onRender() {
    const { model } = this;
    if (!model) return;
    void mainChannel.request('store:dashboard:getCollection', {
      withSections: true,
      withGroups: true,
      withWidgets: false,
      withOwners: true,
      computeFollow: false,
      owners: [model.id!],
      withPublished: true,
      useCache: false,
      comparator: nameComparator,
      perPage: 5000,
      context: this,
      success: (collection) => this.showChildView('wrapper', new TopicsList({ model, collection })),
    });
  }
}
