import { getConfig, saveUserPrefs } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { uiChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';
import { sendGuarded } from '@/ui/core/input-guard';
import MdSwitch from '@/ui/switch/md-switch.behavior';

export interface NotificationsSwitchOptions {
  key: 'push' | 'email';
  state: boolean;
}

/** The changes under way: whoever closes the settings and opens them again finds them waiting still. */
const saves = new Map<string, PromiseLike<unknown>>();

/** Turns the notifications of one channel on and off, at once. */
export default class UserNotificationsSwitchView extends View<NotificationsSwitchOptions> {
  declare matSwitch?: MdSwitch;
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

  onRender(): void {
    void this.waitForSave();
  }

  onStateChange(_control: MdSwitch, state: unknown): void {
    const { key } = this.options;
    this.isOn = Boolean(state);
    if (this.isOn !== this.isSaved()) {
      const value = Number(this.isOn);
      // A new try takes the refusal of the last one away.
      uiChannel.trigger('change:sent');
      // A page that is loaded anew meanwhile would show the old choice.
      saves.set(key, sendGuarded(saveUserPrefs({ category: 'global', name: `notif_${key}`, value })));
      void this.waitForSave();
    }
    this.triggerMethod('toggle:button:clicked');
  }

  /** Of two changes under way, the server might take the first one last. One that is refused is taken back. */
  private async waitForSave(): Promise<void> {
    const { key } = this.options;
    const saving = saves.get(key);
    if (!saving) return;
    await holdFor(saving, [this.el]).catch(() => {});
    if (saves.get(key) === saving) saves.delete(key);
    if (!this.isDestroyed()) this.matSwitch?.mdModel.set({ state: this.isSaved() });
  }

  private isSaved(): boolean {
    return Boolean(Number(getConfig(`global.notif_${this.options.key}`)));
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    /** Whether the user is notified that way: 1 or 0. */
    [channel: `global.notif_${string}`]: number | string;
  }
}
