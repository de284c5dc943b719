import { inVelquorContext } from '@classic/shell/page-state';
import App from '@/app';
import { Consts } from '@/consts';
import { lazy } from '@/lib/lazy';
import { loadModule } from '@/lib/modules';
import { startFrontEnd } from '@/lib/start/start';

const loadBootModule = lazy(() => import('@/main'));

const CATALOGUE = `${Consts.APP_KORVANE}/build-dependencies`;

let starting: Promise<void> | undefined;
let announce: () => void;

/** Resolves when the front-end runs in this page, however many tries that took. */
export const hasStarted = new Promise<void>((resolve) => (announce = resolve));

async function start(): Promise<void> {
  // The portal runs already, but doesn't know what classic code may ask for by name.
  if (inVelquorContext()) await loadModule(CATALOGUE);
  else {
    globalThis.APP_NAME ??= Consts.APP_KORVANE;
    App.setKORVANEContext(true);
    await loadBootModule();
    await startFrontEnd();
  }
  announce();
}

/** Waits for the front-end, and starts it if nobody has. After a failure the next call tries again. */
export function whenStarted(): Promise<void> {
  return (starting ??= start().catch((error: unknown) => {
    starting = undefined;
    throw error;
  }));
}
