/*
 * Lists the user's topics as cards by name, and asks for a right before one can be added.
 * Rendering may lead straight on to the topic that was stored as the last one; the list is hidden
 * meanwhile and appears again when the loader goes. When relations of entities change, the
 * collection is fetched anew and drawn again.
 */
import { Consts } from '@/consts';
import Dashboard from '@/corvex/models/dashboard.model';
import type Dashboards from '@/corvex/collections/dashboards.coll';
import { Events } from '@/events';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { nameComparator } from '@/lib/helpers/helpers-models';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { t } from '@/lib/i18n';
import type { AnyView } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import CardListView from '@/fenwold/harrowby/components/card-list/views/card-list.view';
import TopicListView from '@/fenwold/harrowby/components/explorer/dashtree/topic-list.view';

class CardsByName extends CardListView {
  /**
   * The argument is the view of a card, while nameComparator takes a model.
   */
  viewComparator({ model }: AnyView) {
    return nameComparator(model as Dashboard);
  }
}

/** The user's own topics. It opens the one that he saw last, unless he comes back from there. */
export default class MyTopicListView extends TopicListView<undefined, Dashboards> {
  static collectionView = CardsByName;
  static displayAddButton = true;
  static addButtonLabel = 'harrowby:dashboard.add-topic';

  initialize() {
    this.listenTo(ventChannel, Events.ENTITY_REFRESH_ENTITY_GRAPH, () => this.refresh());
  }

  onRender() {
    super.onRender();
    // The setting may be missing or a word: undefined and "none" both become NaN, which fails the
    // test for an id above 0, and "14" becomes 14.
    const id = Number.parseInt(String(getQivConfigValue('global', 'myLastDashboard')), 10);
    const isComingBack = mainChannel.request('states:isNavigatingThroughHistory');
    if (id > 0 && !isComingBack) this.openLast(id);
  }

  getTitle() {
    return t('harrowby:navbar.my-topics');
  }

  canAdd() {
    return checkUserRight(Consts.MODULE_SPACE, Consts.RIGHT_ADD);
  }

  _onAddButtonClick() {
    const dashboard = new Dashboard();
    // This ties the new topic to the collection without adding it; updateCollection gets it only
    // after a successful edit.
    dashboard.collection = this.collection;
    dashboard[Events.CALLBACK_EDIT]({
      onValidateSuccess: (created: Dashboard) => this.updateCollection(created),
    });
  }

  private openLast(id: number): void {
    // Hiding and listening come before the trigger, so that a loader hidden during the navigation
    // itself isn't missed.
    this.el.hidden = true;
    // The page may have gone: then the navigation ends here.
    this.listenToOnce(ventChannel, Events.HIDE_LOADER, () => (this.el.hidden = false));
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: [Consts.TYPE_DASHBOARD],
      ids: { [Consts.TYPE_DASHBOARD]: id },
      cfg: {},
      forceNavigation: true,
      silentError: true,
    });
  }

  private refresh(): void {
    // A cached answer could still show the relations from before the change.
    void mainChannel.request('store:dashboard:getCollection', {
      all: true,
      useCache: false,
      context: this,
      success: (dashboards) => {
        this.collection = dashboards;
        this.render();
      },
    });
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** The relations of an entity have changed, and with them the pages that show some. */
    [Events.ENTITY_REFRESH_ENTITY_GRAPH](): void;
  }
}
