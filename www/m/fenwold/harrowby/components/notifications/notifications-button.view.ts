import App from '@/app';
import { commandsOf } from '@/corvex/models/commands';
import { Events } from '@/events';
import { cancelableDebounce, type Debounced } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

const loadPanel = lazy(() => import('./notifications.view'));
const runWithPopups = commandsOf(lazy(() => import('@/corvex/helpers/actions/popups')));

const REFRESH_INTERVAL = 5 * 60_000;

/** The last answer, for a button that takes the place of another one. */
let count: number | undefined;

/** Tells how many notifications the user hasn't seen, and opens them. */
export default class NotificationsButton extends View {
  declare private countLater: Debounced<unknown, [], void>;

  preinitialize() {
    this.countLater = cancelableDebounce(() => void this.updateCount(), REFRESH_INTERVAL);
  }

  className() {
    return 'notifications-button';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  events() {
    return { click: 'onClickOpen' };
  }

  initialize() {
    this.listenTo(ventChannel, Events.STATES_NAVIGATE, () => void this.updateCount());
    this.listenTo(ventChannel, Events.UPDATE_INBOX_NOTIFICATIONS, (isForced?: boolean) => {
      void this.updateCount(isForced);
    });
    this.once('render', () => {
      this.countLater();
      void this.updateCount();
    });
  }

  template() {
    return html`<button mdc-icon-button title="${t('main:notifications.title')}">
      <i class="icon icon-bell"></i>
      <span class="notifications-button__count js-notification-count"></span>
    </button>`;
  }

  onRender() {
    this.showCount();
  }

  onBeforeDestroy() {
    this.countLater.cancel();
  }

  onClickOpen(): void {
    loadPanel.preload();
    runWithPopups(
      ({ showViewInSidePopup }) => showViewInSidePopup(loadPanel, t('main:notifications.title')),
      {
        opens: true,
      },
    );
  }

  /** Many things ask for a count; unless it is forced, the page allows one every now and then. */
  private async updateCount(isForced = false): Promise<void> {
    if (!isForced && !App.canCheckNotifications()) return;
    try {
      count = await mainChannel.request('store:notification:getUnreadCount');
    } catch {
      // The last count stands until the next one.
    }
    if (this.isDestroyed()) return;
    this.showCount();
    this.countLater();
  }

  private showCount(): void {
    this.$('.js-notification-count')
      .text(count ?? '')
      .toggleClass('hidden', !count);
    const label = count ? t('main:notifications.unread', { count }) : t('main:notifications.title');
    this.$('button').attr('aria-label', label);
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** Notifications came or were seen. A forced count doesn't wait for its turn. */
    [Events.UPDATE_INBOX_NOTIFICATIONS](isForced?: boolean): void;
  }
}
