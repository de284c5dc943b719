/*
 * Shows the reader's topics and, when there are none, offers a button that opens the wizard for a
 * new one.
 */
import { Consts } from '@/consts';
import type Dashboards from '@/corvex/collections/dashboards.coll';
import type Dashboard from '@/corvex/models/dashboard.model';
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { ventChannel } from '@/message-channels';
import MyTopicListView from '@/fenwold/harrowby/components/explorer/myspace/my-topic-list.view';

/** The reader's own topics. */
export default class MyTopicsState extends BaseStateModule {
  getMainView() {
    return MyTopicListView;
  }

  emptyViewButtonCallback() {
    const topics = this.entry.data as Dashboards;
    // The saved topic is added to the same collection that this state holds, so the list gains it
    // without being loaded again. `void` drops what `add` returns.
    const cfg = { onValidateSuccess: (topic: Dashboard) => void topics.add(topic) };
    ventChannel.trigger(Events.STATES_NAVIGATE, { route: [Consts.TYPE_DASHBOARD_EDIT], cfg });
  }

  emptyViewButtonHasRights() {
    // The same rights that `DashboardState` asks for before it shows the wizard for a new topic,
    // so the button does not lead to the page for missing access.
    return checkUserRight(Consts.MODULE_SPACE, [Consts.RIGHT_ADMIN, Consts.RIGHT_ADD]);
  }

  hideEmptyViewButtonOnMobile() {
    return true;
  }
}
