import { getConfig, saveUserPrefs } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { holdFor } from '@/ui/core/hold';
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
    return {
      'data-no-input': '',
      'aria-label': t(`main:user-notifications.notif-${key}-title`),
      ...(state && { state: '1' }),
    };
  }

  getState(): boolean {
    return this.isOn;
  }

  onStateChange(control: MdSwitch, state: unknown): void {
    const name = `notif_${this.options.key}` as const;
    const isSaved = () => Boolean(Number(getConfig(`global.${name}`)));
    this.isOn = Boolean(state);
    if (this.isOn !== isSaved()) {
      const goBack = () => this.isDestroyed() || control.mdModel.set({ state: isSaved() });
      const saving = saveUserPrefs({ category: 'global', name, value: Number(this.isOn) }, true, goBack);
      // Of two changes under way, the server might take the first one last.
      holdFor(saving, [this.el]).catch(() => {});
    }
    this.triggerMethod('toggle:button:clicked');
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    /** Whether the user is notified that way: 1 or 0. */
    [channel: `global.notif_${string}`]: number | string;
  }
}
