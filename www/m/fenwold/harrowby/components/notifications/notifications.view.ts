/*
 * Loads the notifications and shows them by period. Each render starts a load, which clears the
 * region, shows the loader and asks the store. An answer is reduced to the kinds that have a view
 * and then shown; a failure puts a button into the same region, which starts the next load.
 */
import App from '@/app';
import { Consts } from '@/consts';
import type Notifications from '@/corvex/collections/notifications.coll';
import PeriodListView from '@/corvex/components/period-list/period-list.view';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import FlatButton from '@/ui/Button/FlatButton.view';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';
import { kinds } from './kinds';
import NotificationsListView from './notifications-list.view';

/** What happened lately and concerns the user. Opening it marks everything as seen. */
export default class NotificationsView extends View<{ displayHeader?: boolean }> {
  className() {
    return 'notifications';
  }

  regions() {
    return { list: '.js-notifications-list' };
  }

  template() {
    const { displayHeader = true } = this.options;
    // On a phone the dialog around it has a title.
    const hasHeader = displayHeader && !App.isMobileSize();
    return html`${hasHeader && html`<h2 class="notifications__title">${t('main:notifications.title')}</h2>`}
      ${waitingBar({ class: 'js-notifications-loader hidden', label: t('main:dialog.wait') })}
      <div class="js-notifications-list"></div>`;
  }

  onRender() {
    void this.load();
  }

  private async load(): Promise<void> {
    // Removes the button for another try, or an earlier list, before the loader appears.
    this.getRegion('list').empty();
    this.toggleLoader(true);
    try {
      const notifications = await mainChannel.request('store:notification:getCollection');
      if (!this.isDestroyed()) this.showList(notifications);
      // Also sent when the panel was closed meanwhile, since the button's number has to follow
      // anyway. It is forced, so the count doesn't wait for its turn.
      ventChannel.trigger(Events.UPDATE_INBOX_NOTIFICATIONS, true);
    } catch {
      // The store has told the user.
      if (!this.isDestroyed()) this.offerRetry();
    }
  }

  private showList(collection: Notifications): void {
    // Here reject returns the notifications whose kind has no view, and remove drops them from the
    // given collection itself. This has to come before the lists are built, because they look up
    // the view without a check.
    collection.remove(collection.reject((item) => kinds.has(item.get('notificationType'))));
    this.toggleLoader(false);
    this.showChildView(
      'list',
      new PeriodListView({
        collection,
        contentView: NotificationsListView,
        type: Consts.TYPE_NOTIFICATION,
      }),
    );
  }

  private offerRetry(): void {
    this.toggleLoader(false);
    const label = t('main:notifications.retry');
    this.showChildView('list', new FlatButton({ label, onClick: () => void this.load() }));
  }

  private toggleLoader(isShown: boolean): void {
    this.$('.js-notifications-loader').toggleClass('hidden', !isShown);
  }
}
