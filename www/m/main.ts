import App from '@/app';
import { Consts } from '@/consts';
import '@/corvex/state-modules/store';
import '@/corvex/stores/user.store';
import { Events } from '@/events';
// These add the operations of texts and numbers that classic pages call.
import '@/lib/helpers/helpers-crypto';
import '@/lib/helpers/helpers-files';
import '@/lib/helpers/helpers-string';
import { lazy } from '@/lib/lazy';
import { isPhoneApp } from '@/lib/phone-bridge';
import { showStartFailure } from '@/lib/start/failure';
import '@/router';
import { Routes } from '@/routes';

// Classic pages and frames reach these tables through the window.
Object.assign(window, { Consts, Events, Routes });

/** A platform that hasn't answered by then won't. */
const TIME_LIMIT = 60_000;

const loadPhoneServices = lazy(() => import('@/lib/mobile-services/start-services'));

async function start(): Promise<void> {
  if (isPhoneApp()) await loadPhoneServices().then((startServices) => startServices());
  const limit = new Promise<never>((_resolve, reject) => {
    setTimeout(() => reject(new Error('The platform does not answer')), TIME_LIMIT);
  });
  await Promise.race([App.initAll(), limit]);
  App.start();
  App.doStart();
}

start().catch((error: unknown) => {
  console.error(error);
  // A classic page goes on without the front-end.
  if (!window.ViewBridge) showStartFailure();
});
