/*
 * Fills the sidebar with an inbox row and, below it, the folding menu of dashboards. renderData
 * passes inbox, collection and place to the content view, which hands the last two on to the menu.
 * Changes to the inbox and to place's displayMode both lead to updateInbox, which refreshes the
 * count and the current mark without rebuilding the menu.
 */
import { Consts } from '@/consts';
import SidebarGeneric from '@/corvex/components/sidebar-generic/views/sidebar-generic.view';
import type Dashboard from '@/corvex/models/dashboard.model';
import type Inbox from '@/corvex/models/inbox.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Collection, type Model } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import type { ListPlace } from '@/fenwold/quillet/notifications';
import AccordeonFolder from './accordeon-folder.view';

interface SideBarOptions {
  /** None when it couldn't be read. */
  inbox?: Inbox;
  collection: Collection<Dashboard>;
  place: Model<ListPlace>;
}

class SidebarContent extends View<SideBarOptions> {
  regions() {
    return { widgets: '.sidebar-content-widgets' };
  }

  events() {
    return {
      'click .sidebar-content-inbox': () =>
        ventChannel.trigger(Events.ARTICLE_LIST_OPEN, { id: Consts.INBOX }),
    };
  }

  initialize({ inbox, place }: SideBarOptions) {
    // Without an inbox the row is still drawn and can be pressed; only its count stays blank.
    if (inbox) this.listenTo(inbox, 'change', this.updateInbox);
    this.listenTo(place, 'change:displayMode', this.updateInbox);
  }

  template() {
    return html`<button type="button" class="feed-menu__row sidebar-content-inbox">
        <i class="icon icon-bell-alt" aria-hidden="true"></i>
        <span class="feed-menu__name">${t('quillet:global.inbox')}</span>
        <span class="feed-menu__count js-count"></span>
      </button>
      <div class="sidebar-content-widgets"></div>`;
  }

  onRender() {
    const { collection, place } = this.options;
    this.showChildView('widgets', new AccordeonFolder({ collection, place }));
    // The template leaves the count empty and sets no aria-current, so both are filled in here
    // instead of waiting for the first change event.
    this.updateInbox();
  }

  private updateInbox(): void {
    const { inbox, place } = this.options;
    this.$('.js-count').text(inbox ? `(${inbox.get('unprocessedArticlesCount')})` : '');
    this.$('.sidebar-content-inbox').attr(
      'aria-current',
      String(place.get('displayMode') === Consts.TYPE_BASKET),
    );
  }
}

/** The user, his inbox, and the lists of his dashboards. */
export default class SideBarView extends SidebarGeneric<SideBarOptions> {
  renderData(): void {
    const { inbox, collection, place } = this.options;
    this.showChildView('content', new SidebarContent({ inbox, collection, place }));
  }
}
