import App from '@/app';
import { setCurrentAppInPrefs } from '@/lib/helpers/helpers';
import { lazy } from '@/lib/lazy';
import { isPhoneApp } from '@/lib/phone-bridge';

/** A platform that hasn't answered by then won't. */
const TIME_LIMIT = 60_000;

const loadPhoneServices = lazy(() => import('@/lib/mobile-services/start-services'));

let starting: Promise<void> | undefined;

async function start(): Promise<void> {
  if (isPhoneApp()) await loadPhoneServices().then((startServices) => startServices());
  const limit = new Promise<never>((_resolve, reject) => {
    setTimeout(() => reject(new Error('The platform does not answer')), TIME_LIMIT);
  });
  await Promise.race([App.initAll(), limit]);
  App.start();
  App.doStart();
  if (!App.isEmbeddedApp()) setCurrentAppInPrefs();
}

/** Starts the application once. A classic page outlives a failure, and may ask again. */
export function startFrontEnd(): Promise<void> {
  return (starting ??= start().catch((error: unknown) => {
    starting = undefined;
    throw error;
  }));
}
