import { loadModule } from '@/lib/modules';
import '@/lib/phone-services';

const SERVICES = ['mobile-notification-service', 'mobile-internet-access'];

/** Gives the web view the session that the user opened in the app, and starts the services of the device. */
export async function preparePhone(): Promise<void> {
  await new Promise((resolve) => document.addEventListener('deviceready', resolve, { once: true }));
  const storage = window.MobilePersistenceService;
  const token = storage?.getSessionToken();
  if (token) window.cordova?.cookies?.setCookie(`${storage!.getKorvaneServerAddr()}/`, 'PHPSESSID', token);
  await Promise.all(SERVICES.map((id) => loadModule(id)));
}
