/** The front-end's one door to the classic screens. Nothing of them is loaded before somebody passes it. */
import type { Controller } from '@classic/page/controller';
import type { PublishedConfig } from '@classic/page/front-mode';
import type { RequestFailure } from '@classic/shell/io/failure';
import { loadQivConfig } from './helpers/helpers';
import { lazy } from './lazy';
import type { Id } from './mvc';
import { isOutOfSight } from './screen';
import { loadApplicationStyles } from './start/styles';
import { mainChannel } from '@/message-channels';

const loadStart = lazy(() => import('@classic/units/QivObject'));

/** The units that the front-end calls. */
const UNITS = {
  qivComponentBridge: lazy(() => import('@classic/units/qivComponentBridge')),
  qivDiffNewsletters: lazy(() => import('@classic/units/qivDiffNewsletters')),
  qivDialog: lazy(() => import('@classic/units/qivDialog')),
  qivMonitoringIncidents: lazy(() => import('@classic/units/qivMonitoringIncidents')),
  qivSourceGlobals: lazy(() => import('@classic/units/qivSourceGlobals')),
  qivSSourceExplorer: lazy(() => import('@classic/units/qivSSourceExplorer')),
  qivViewBridge: lazy(() => import('@classic/units/qivViewBridge')),
  qivTreeView: lazy(() => import('@classic/units/qivTreeView')),
  qivGIS: lazy(() => import('@classic/units/qivGIS')),
  qivNlyzStatic: lazy(() => import('@classic/units/qivNlyzStatic')),
  qivSpaceNLYZ: lazy(() => import('@classic/units/qivSpaceNLYZ')),
  qivSpaceWidget: lazy(() => import('@classic/units/qivSpaceWidget')),
};

type Units = typeof UNITS;

const NO_ANSWER = { status: 0, statusText: '', responseText: '' };

interface ClassicOptions {
  /** The caller shows a failure in a place of its own. */
  isQuiet?: boolean;
}

/** The failure that the user knows of: several callers wait for the same start. */
let told: unknown;

let starting: Promise<Controller> | undefined;
let isGuest = false;

/** The front-end has called for the shell. Known before any classic file runs, in whatever order they arrive. */
export const isClassicGuest = () => isGuest;

/**
 * The controller of the classic page around the front-end, if there is one. Such a page starts by `QivClassic`: the controller
 * alone may have come to the portal in one file with something else, and knows nothing yet.
 */
export function getClassicController(): Controller | undefined {
  return isClassicGuest() || !('QivClassic' in window) ? undefined : window.Qiv;
}

/**
 * The classic document view, if it is the one that shows a document. The page keeps it when it has turned to something else,
 * or a page of the portal covers it, where another view may show a document.
 */
export function getClassicViewer(id?: Id) {
  const { documentViewer } = window;
  const places = [...document.querySelectorAll(`[id="content_${id}"]`)];
  const isInSight = !places.every(isOutOfSight);
  return isInSight && String(documentViewer?.id) === String(id) ? documentViewer : undefined;
}

/**
 * Only what is saved can be sent, exported or translated: whoever is still writing one of these documents is asked first.
 * Answers whether to go on.
 */
export async function areTextsSaved(ids: readonly Id[]): Promise<boolean> {
  return (await window.documentViewer?.saveFirst(ids)) ?? true;
}

async function startAsGuest(): Promise<Controller> {
  loadApplicationStyles('classic');
  // An application may ask for the shell while its own configuration is still on the way.
  const [{ startFrontMode }, configuration] = await Promise.all([loadStart(), loadQivConfig()]);
  const published = (configuration.publishedConfig as PublishedConfig | undefined) ?? {};
  return startFrontMode(published);
}

/** Without its labels the shell can't say itself why it doesn't start. */
function tellFailure(error: unknown): never {
  if (error !== told) {
    told = error;
    const { response = NO_ANSWER } = error as Partial<RequestFailure>;
    mainChannel.trigger('controller:handleHTTPGlobalErrors', response);
  }
  throw error;
}

/** The controller; outside a classic page it is started first. After a failure the next call tries again. */
export function loadQivClassic({ isQuiet }: ClassicOptions = {}): Promise<Controller> {
  const host = getClassicController();
  if (host) return Promise.resolve(host);
  isGuest = true;
  // Whoever waits at the same time shares one try.
  starting ??= startAsGuest().catch((error: unknown) => {
    starting = undefined;
    throw error;
  });
  return isQuiet ? starting : starting.catch(tellFailure);
}

/** The names that a unit gives to the page, once the shell runs. */
export async function loadClassicUnit<Name extends keyof Units>(name: Name, options?: ClassicOptions) {
  const [unit] = await Promise.all([UNITS[name](), loadQivClassic(options)]);
  return unit as Awaited<ReturnType<Units[Name]>>;
}

/** For names that the server sends. */
export async function loadClassicUnitsByName(names: string[], options?: ClassicOptions): Promise<void> {
  await (await loadQivClassic(options)).getY().use(names);
}
