import { phoneBridge } from '@/lib/phone-bridge';
import { getQivRestUrl } from '@/lib/helpers-urls';

const registration = (token: string) =>
  getQivRestUrl('/admin/user/one-signal-id', `one_signal_id=${encodeURIComponent(token)}`);

/** Tells the platform where its push messages reach this phone. Whatever fails here, the user goes on without them. */
export const MobileNotificationService = {
  addedObservers: false,

  async setupNotification(): Promise<void> {
    const { push } = phoneBridge();
    // Signing out switches it off.
    push.setSubscription(true);
    push
      .requestPermission({ forceShow: false })
      .then((isGranted) => isGranted && console.log('Push messaging is allowed'), console.warn);
    if (!this.addedObservers) {
      this.addedObservers = true;
      push.onMessage((message) => this.handleNotification(message));
      push.onTokenRefresh((token) => void this.saveDeviceId(token));
    }
    const token = await push.getToken().catch(console.warn);
    if (token) await this.saveDeviceId(token);
  },

  async saveDeviceId(token: string): Promise<void> {
    // Signing out takes the registration back by this token.
    void window.MobilePersistenceService?.savePushDeviceId(token);
    await fetch(registration(token), { method: 'POST' }).catch(console.warn);
  },

  /** The open application shows its own news. */
  handleNotification(message: object): void {
    console.log('Push message', message);
  },
};

Object.assign(window, { MobileNotificationService });
