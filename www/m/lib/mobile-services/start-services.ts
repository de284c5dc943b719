import { onDeviceEvent, phoneBridge, whenDeviceReady } from '@/lib/phone-bridge';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import { followLinks } from './follow-links';
import { MobileInternetService } from './mobile-internet-access';
import { MobileNotificationService } from './mobile-notification-service';

/** Answers whether something that lay over the page took the key. */
function pressEscape(target: Element): boolean {
  const escape = { key: 'Escape', keyCode: 27, bubbles: true, cancelable: true };
  const isTaken = !target.dispatchEvent(new KeyboardEvent('keydown', escape));
  target.dispatchEvent(new KeyboardEvent('keyup', escape));
  return isTaken;
}

/** On a phone the component kit hears no Escape; its dialogs and menus close on a press beside them. */
function pressBeside(portal: Element): void {
  const beside = portal.querySelector('.q-dialog__backdrop') ?? document.body;
  beside.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
}

/** An open dialog or menu closes; the page behind it stays. */
function goBack(): void {
  const popups = [...document.querySelectorAll('[aria-modal="true"], .q-menu')];
  const popup = popups.findLast((one) => one.getClientRects().length > 0);
  const portal = popup?.closest('[id^="q-portal"]');
  if (portal) pressBeside(portal);
  else if (popup) pressEscape(popup);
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
