import { t } from '@/lib/i18n';
import { nativeAlert, onDeviceEvent, phoneBridge, whenDeviceReady } from '@/lib/phone-bridge';
import { closePopup, findPopup, pressEscape } from '@/lib/popups';
import { endPage } from '@/lib/navigation/leaving';
import { address, leaveForGood } from '@/lib/navigation/address';
import { closeCover, getPlaceInHistory, returnToEntryBefore } from '@/lib/navigation/steps';
import { followLinks } from './follow-links';
import type { PhoneAppStart } from './mobile-helper-service';
import { MobileInternetService } from './mobile-internet-access';
import { MobileNotificationService } from './mobile-notification-service';

const firstRoute = location.hash;
let firstPlace = getPlaceInHistory();

/** How far the user has gone since the application began. Not every browser counts the places. */
const countSteps = () =>
  firstPlace === undefined ? Number(location.hash !== firstRoute) : getPlaceInHistory()! - firstPlace;

/** An open dialog or menu closes; the page behind it stays. Otherwise "back" leads where the browser's own would. */
function goBack(): void {
  const popup = findPopup();
  if (popup) closePopup(popup);
  else if (pressEscape(document.body) || closeCover()) return;
  else if (firstRoute && countSteps() === 0 && window.MobileHelperService?.opener)
    window.MobileHelperService.goToOpener();
  // The entries before the first place may be those of another application, whose addresses mean nothing here.
  else if (address.before() !== undefined || (firstPlace !== undefined && countSteps() > 0))
    returnToEntryBefore();
  // Above the first place lies nothing that "back" could lead down from again.
  else leaveForGood();
}

/** It counts for this start of the application alone. */
function takeStart(): void {
  const service = window.MobileHelperService;
  const json = window.MobilePersistenceService?.getPhoneAppStart();
  if (!service) return;
  if (json) {
    const start = JSON.parse(json) as PhoneAppStart;
    service.opener = start.opener;
    firstPlace = start.firstPlace ?? firstPlace;
  }
  service.getOpenerOf = (appName) =>
    appName === APP_NAME
      ? service.opener
      : { name: APP_NAME, route: location.hash, opener: service.opener, firstPlace };
  void window.MobilePersistenceService?.savePhoneAppStart('');
}

function askBeforeSwitching(go: () => void, keepShare?: () => void): void {
  const stay = () => {
    keepShare!();
    void nativeAlert(t('main:unsaved-input.share-waits'));
  };
  endPage(go, keepShare && stay);
}

/** Gives the web view the session that the user opened in the app, and starts the services of the device. */
export default async function startPhoneServices(): Promise<void> {
  await whenDeviceReady();
  const storage = window.MobilePersistenceService;
  const token = storage?.getSessionToken();
  if (storage && token)
    phoneBridge().cookies?.setCookie(`${storage.getKorvaneServerAddr()}/`, 'PHPSESSID', token);
  takeStart();
  // Neither the web view nor the package asks who writes in the page that another application is to take the place of.
  if (window.MobileHelperService) window.MobileHelperService.beforeSwitching = askBeforeSwitching;
  followLinks();
  onDeviceEvent('backbutton', goBack);
  MobileInternetService.initialize();
  void MobileNotificationService.setupNotification();
}
