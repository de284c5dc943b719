/* Fetches an application's page from the platform and puts it in its own place, so that it runs inside the app. */
import { MobileHelperService } from '@/lib/mobile-services/mobile-helper-service';
import { MobilePersistenceService } from '@/lib/mobile-services/mobile-persistence-service';
import { MobileSharingService } from '@/lib/mobile-services/mobile-sharing-service';
import { nativeAlert, whenDeviceReady } from '@/lib/phone-bridge';
import { I18nService } from './i18n-service';
import { postForm, RequestFailure } from './requests';

function applicationAddress(): string {
  const { APP_URL, joinPaths } = MobileHelperService;
  const page = `/m/?${APP_URL[MobilePersistenceService.getModuleName()] ?? ''}`;
  return joinPaths(
    MobilePersistenceService.getKorvaneServerAddr(),
    joinPaths(MobilePersistenceService.getKorvaneBaseUrl(), page),
  );
}

/** The page's links are the platform's. Those who write it may leave out the tags that a page can do without. */
const HEAD_START = /^\s*(<!doctype[^>]*>\s*)?(<html[^>]*>\s*)?(<head[^>]*>)?/i;

function replacePage(markup: string, address: string): void {
  const base = Object.assign(document.createElement('base'), { href: address });
  // This ends all listeners.
  document.open();
  watchScripts(address);
  document.write(markup.replace(HEAD_START, (start) => start + base.outerHTML));
  document.close();
}

/**
 * A page that has lost its first scripts to a bad connection stays white, and has nothing left to say so itself. What
 * failed at first may have come in the browser's second try: then the front-end has set its tables.
 */
function watchScripts(address: string): void {
  let hasFailed = false;
  const onError = ({ target }: Event) => {
    hasFailed ||= target instanceof HTMLScriptElement;
  };
  const onLoad = () => {
    window.removeEventListener('error', onError, true);
    if (hasFailed && !('Routes' in window)) void giveUp(address, new RequestFailure(0, 'error'));
  };
  window.addEventListener('error', onError, true);
  window.addEventListener('load', onLoad, { once: true });
}

async function giveUp(address: string, error: unknown): Promise<void> {
  let reason = error instanceof RequestFailure ? error.statusText : String(error);
  if (error instanceof RequestFailure && error.status === 0) {
    await I18nService.initialize();
    reason = I18nService.t('no_internet');
  }
  console.error(`Failed to launch app from URL '${address}', please contact your administrator: ${reason}`);
  await nativeAlert(`Failed to launch app: ${reason}`);
  // What waits for an application that this user may not open would lead him there at every start.
  if (error instanceof RequestFailure && [403, 404].includes(error.status))
    await MobilePersistenceService.forgetShares();
  // A start page that signed in by itself would lead straight back here.
  MobileHelperService.openLocalFile('index.html?logout=true');
}

async function run(): Promise<void> {
  const address = applicationAddress();
  try {
    const answer = await postForm(address, { cordova: 'true' });
    replacePage(await answer.text(), address);
  } catch (error) {
    await giveUp(address, error);
  }
}

async function runWithoutSharing(error: unknown): Promise<void> {
  await nativeAlert(
    `Mobile share feature failed to initialize, please contact your administrator:${String(error)}`,
  );
  await run();
}

await whenDeviceReady();
MobileHelperService.phonePluginsHooks();
await MobileHelperService.getMobileParams('../params.json');
await MobilePersistenceService.checkSecurityStorage();
MobileSharingService.setupSharePlugin(run, runWithoutSharing);
