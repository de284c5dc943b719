import { onDeviceEvent, phoneBridge, whenDeviceReady } from '@/lib/phone-bridge';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import { followLinks } from './follow-links';
import { MobileInternetService } from './mobile-internet-access';
import { MobileNotificationService } from './mobile-notification-service';

/** Gives the web view the session that the user opened in the app, and starts the services of the device. */
export default async function startPhoneServices(): Promise<void> {
  await whenDeviceReady();
  const storage = window.MobilePersistenceService;
  const token = storage?.getSessionToken();
  if (storage && token)
    phoneBridge().cookies?.setCookie(`${storage.getKorvaneServerAddr()}/`, 'PHPSESSID', token);
  followLinks();
  onDeviceEvent('backbutton', () => ventChannel.trigger(Events.STATES_GO_BACK));
  MobileInternetService.initialize();
  void MobileNotificationService.setupNotification();
}
