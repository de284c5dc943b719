import { webcrypto } from 'node:crypto';
import { afterAll, vi } from 'vitest';

// What the platform's page defines before the front-end starts.
globalThis.APP_NAME = 'harrowby';
globalThis.env = 'test';
globalThis.useCacheVersion = () => 'cv=1';
globalThis.config = {
  baseUrl: '/m/',
  korvaneBaseUrl: '/',
  korvaneServerAddr: '',
  restBaseUrl: '/rest',
  qivStylesPath: 'styles',
  logoutUrl: '/logout.php',
};

// Browser features that the simulated page lacks.
globalThis.crypto ??= webcrypto as Crypto;
globalThis.matchMedia ??= (media: string) =>
  Object.assign(new EventTarget(), {
    media,
    get matches() {
      const [, width] = /min-width: (\d+)px/.exec(media) ?? [];
      return width !== undefined && window.innerWidth >= Number(width);
    },
    onchange: null,
    addListener() {},
    removeListener() {},
  }) as MediaQueryList;
class Observer {
  root = null;
  rootMargin = '';
  scrollMargin = '';
  thresholds = [];
  takeRecords = () => [];
  observe() {}
  unobserve() {}
  disconnect() {}
}
globalThis.ResizeObserver ??= Observer;
globalThis.IntersectionObserver ??= Observer;
Element.prototype.scrollIntoView ??= () => {};
HTMLElement.prototype.togglePopover ??= () => false;

// A busy machine takes its time to load what a test waits for.
const { waitFor, waitUntil } = vi;
type WaitOptions = Parameters<typeof waitFor>[1];
const patient = (options: WaitOptions = {}) =>
  typeof options === 'number' ? options : { timeout: 25_000, ...options };
vi.waitFor = (callback, options) => waitFor(callback, patient(options));
vi.waitUntil = (callback, options) => waitUntil(callback, patient(options));

// What a page still loads when the next one starts would take that one's mocks. A busy machine takes its time for it.
afterAll(() => vi.dynamicImportSettled(), 120_000);
