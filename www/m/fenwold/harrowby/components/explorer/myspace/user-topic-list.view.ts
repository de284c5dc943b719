/*
 * Loads the topics owned by one user and shows them in a list titled with his name. The wrapper is
 * rendered empty, and the list is created only when the store answers, because it needs the
 * collection. Without a user nothing is requested and the wrapper stays empty.
 */
import type Dashboards from '@/corvex/collections/dashboards.coll';
import type User from '@/corvex/models/user.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import TopicListView from '@/fenwold/harrowby/components/explorer/dashtree/topic-list.view';
import { LISTED_TOPICS } from '@/fenwold/harrowby/components/explorer/listed-topics';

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
    // The shared options are spread first, so the owner and the cache setting below would win over
    // entries of the same name.
    void mainChannel.request('store:dashboard:getCollection', {
      ...LISTED_TOPICS,
      owners: [model.id!],
      useCache: false,
      context: this,
      success: (collection) => this.showChildView('wrapper', new TopicsList({ model, collection })),
    });
  }
}
