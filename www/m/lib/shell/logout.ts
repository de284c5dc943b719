import App from '@/app';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { $, history } from '@/lib/mvc';
import { endPage } from '@/lib/navigation/leaving';
import { isPhoneApp, phoneBridge } from '@/lib/phone-bridge';
import { getDynamicQivUrl, getQivRestUrl, getStaticQivUrl } from '@/lib/helpers-urls';
import { mainChannel, ventChannel } from '@/message-channels';
import { showSignedOutPage } from './plain-page';

const TIME_LIMIT = 2000;

/** Asks for a page whose answer doesn't matter. */
function visit(settings: JQuery.AjaxSettings): Promise<unknown> {
  return Promise.allSettled([$.ajax({ timeout: TIME_LIMIT, dataType: 'text', ...settings })]);
}

/** Makes the browser forget a login that it adds to every request by itself: a wrong one takes its place. */
function visitAsNobody(url: string): Promise<unknown> {
  return visit({ url, username: 'aaaaa', password: 'aaaaa', headers: { Authorization: 'none' } });
}

/** Comes first: only a session that is still open can take its push registration back. */
async function forgetPhone(): Promise<void> {
  phoneBridge().push.setSubscription(false);
  // Earlier versions of the app kept these.
  localStorage.removeItem('login');
  localStorage.removeItem('passwd');
  const storage = window.MobilePersistenceService;
  const query = `one_signal_id=${encodeURIComponent(storage?.getPushDeviceId() ?? '')}`;
  await Promise.allSettled([
    storage?.removeAuthentication(),
    visit({ method: 'DELETE', url: getQivRestUrl('/admin/user/one-signal-id', query) }),
  ]);
}

/** Ends the session, after a question when that loses input. */
export const doLogout = (): void => endPage(() => void signOut());

/** Whatever the server answers, the user ends up signed out. */
async function signOut(): Promise<void> {
  ventChannel.trigger(Events.SHOW_LOADER);
  if (isPhoneApp()) await forgetPhone();
  if (config.logoutHttpAuth) {
    const limit = new Promise((resolve) => setTimeout(resolve, TIME_LIMIT));
    const signedOut = Promise.race([mainChannel.request('store:user:logout'), limit]);
    await Promise.allSettled([signedOut, visitAsNobody(`${window.location.origin}${config.restBaseUrl}/`)]);
  }
  const base = getDynamicQivUrl();
  await visit({ url: `${base}rest/logout` });
  await visitAsNobody(`${base}logout.php`);
  ventChannel.trigger(Events.HIDE_LOADER);
  document.cookie = 'PHPSESSID=; expires=Thu, 01 Jan 1970 00:00:00 GMT; path=/';
  if (isPhoneApp()) {
    window.MobileHelperService?.openLocalFile(getStaticQivUrl('index.html?logout=true'));
  } else {
    App.getRegion().empty();
    history.stop();
    showSignedOutPage(t('main:main_disconnected'), {
      label: t('main:qiv_reconnect'),
      url: `${base}index.php`,
    });
  }
}
