import { saveUserPref } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import MdSwitch from '@/ui/switch/md-switch.behavior';

export interface NotificationsSwitchOptions {
  key: 'push' | 'email';
  state: boolean;
}

/** Turns the notifications of one channel on and off, at once. */
export default class UserNotificationsSwitchView extends View<NotificationsSwitchOptions> {
  declare private isOn: boolean;

  initialize({ state }: NotificationsSwitchOptions) {
    this.isOn = state;
  }

  behaviors() {
    return { MdSwitch };
  }

  attributes(): Record<string, string> {
    const { key, state } = this.options;
    return { 'aria-label': t(`main:user-notifications.notif-${key}-title`), ...(state && { state: '1' }) };
  }

  getState(): boolean {
    return this.isOn;
  }

  onStateChange(_switch: MdSwitch, state: unknown): void {
    this.isOn = Boolean(state);
    saveUserPref(`notif_${this.options.key}`, Number(this.isOn));
    this.triggerMethod('toggle:button:clicked');
  }
}
