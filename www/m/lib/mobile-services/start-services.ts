import { onDeviceEvent, phoneBridge, whenDeviceReady } from '@/lib/phone-bridge';
import { closePopup, findPopup, pressEscape } from '@/lib/popups';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import { followLinks } from './follow-links';
import { MobileInternetService } from './mobile-internet-access';
import { MobileNotificationService } from './mobile-notification-service';

/** An open dialog or menu closes; the page behind it stays. */
function goBack(): void {
  const popup = findPopup();
  if (popup) closePopup(popup);
  else if (!pressEscape(document.body)) ventChannel.trigger(Events.STATES_GO_BACK);
}

/** Gives the web view the session that the user opened in the app, and starts the services of the device. */
export default async function startPhoneServices(): Promise<void> {
  await whenDeviceReady();
  const storage = window.MobilePersistenceService;
  const token = storage?.getSessionToken();
  if (storage && token)
    phoneBridge().cookies?.setCookie(`${storage.getKorvaneServerAddr()}/`, 'PHPSESSID', token);
  followLinks();
  onDeviceEvent('backbutton', goBack);
  MobileInternetService.initialize();
  void MobileNotificationService.setupNotification();
}
