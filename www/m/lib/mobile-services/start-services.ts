import { onDeviceEvent, phoneBridge, whenDeviceReady } from '@/lib/phone-bridge';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import { followLinks } from './follow-links';
import { MobileInternetService } from './mobile-internet-access';
import { MobileNotificationService } from './mobile-notification-service';

/** An open dialog closes; the page behind it stays. */
function goBack(): void {
  const dialogs = [...document.querySelectorAll('[aria-modal="true"]')];
  const dialog = dialogs.findLast((one) => one.getClientRects().length > 0);
  const escape = { key: 'Escape', keyCode: 27, bubbles: true };
  if (!dialog) ventChannel.trigger(Events.STATES_GO_BACK);
  else for (const name of ['keydown', 'keyup']) dialog.dispatchEvent(new KeyboardEvent(name, escape));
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
