/*
 * Shows a switch for each notification channel and, below them, one sentence about the combination
 * that is switched on. The switches save their own state; this view only listens for their
 * `toggle:button:clicked` event and reads `getState` from them to choose the sentence.
 */
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import PreferencesPageView from '@/corvex/components/user-preferences/preferences-page.view';
import UserNotificationsSwitchView from './user-notifications-switch.view';

const CHANNELS = ['push', 'email'] as const;

/** By which channels the user is told of news. */
export default class UserNotificationsView extends PreferencesPageView {
  regions() {
    return { push: '.js-push', email: '.js-email' };
  }

  childViewEvents() {
    return { 'toggle:button:clicked': 'showExplanationText' };
  }

  title() {
    return t('main:user-notifications.dialog-title');
  }

  content() {
    return html`${CHANNELS.map(
        (channel) =>
          html`<div class="notification-channel">
            <div>
              <h4 class="notification-channel__title">
                ${t(`main:user-notifications.notif-${channel}-title`)}
              </h4>
              <p class="preferences-page__hint">${t(`main:user-notifications.notif-${channel}-desc`)}</p>
            </div>
            <div class="js-${channel}"></div>
          </div>`,
      )}
      <p class="preferences-page__note js-explanation" role="status"></p>`;
  }

  onRender() {
    for (const key of CHANNELS) {
      // `Number` comes first because the setting may arrive as a string: `Boolean('0')` would be
      // true.
      const state = Boolean(Number(getConfig(`global.notif_${key}`)));
      this.showChildView(key, new UserNotificationsSwitchView({ key, state }));
    }
    // Must follow the loop, since it reads both child views.
    this.showExplanationText();
  }

  showExplanationText(): void {
    const isOn = (channel: string) => (this.getChildView(channel) as UserNotificationsSwitchView).getState();
    // With push off and email on, the parts are `nopush` and `email`, which gives the key ending
    // in `notif-text-nopush-email`. Each combination needs its own text.
    const parts = CHANNELS.map((channel) => (isOn(channel) ? channel : `no${channel}`));
    this.$('.js-explanation').text(t(`main:user-notifications.notif-text-${parts.join('-')}`));
  }
}
