import type { AddressInfo } from 'node:net';
import type { Browser } from '@playwright/test';
import { createPlatform } from '../../platform/platform';
import type { Bench } from './run';

const FIRST_SCREEN = '.group-card';
/** Two distances to the server, in milliseconds for each answer. */
const [NEAR, FAR] = [50, 550];

interface Loaded {
  type: string;
  size: number;
}

/** Opens an address with an empty cache until something shows. Answers how long that took and what it loaded. */
async function open(browser: Browser, url: string, shown: string, latency: number) {
  const context = await browser.newContext({ viewport: { width: 1280, height: 800 } });
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  const types = new Map<string, string>();
  const loaded: Loaded[] = [];
  session.on('Network.requestWillBeSent', ({ requestId, type = '' }) => types.set(requestId, type));
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) =>
    loaded.push({ type: types.get(requestId) ?? '', size: encodedDataLength }),
  );
  await session.send('Network.enable');
  await session.send('Network.emulateNetworkConditions', {
    offline: false,
    latency,
    downloadThroughput: -1,
    uploadThroughput: -1,
  });
  const start = performance.now();
  await page.goto(url, { waitUntil: 'commit' });
  await page.locator(shown).first().waitFor();
  const time = performance.now() - start;
  await context.close();
  return { time, loaded };
}

/** The quickest of a few, since the machine has other things to do. */
async function quickest(browser: Browser, url: string, shown: string, latency: number) {
  const runs = [];
  for (let run = 0; run < 3; run++) runs.push(await open(browser, url, shown, latency));
  return runs.toSorted((a, b) => a.time - b.time)[0]!;
}

/** A cold start of the portal until its first cards show, beside an empty page of the same server. */
const measure: Bench = async (browser) => {
  const platform = await createPlatform({ test: true });
  platform.get('/empty', (_request, reply) => reply.type('text/html').send('<!doctype html><p>Empty</p>'));
  await platform.listen({ port: 0, host: '127.0.0.1' });
  const base = `http://127.0.0.1:${(platform.server.address() as AddressInfo).port}`;
  try {
    const near = await quickest(browser, `${base}/m/`, FIRST_SCREEN, NEAR);
    const far = await quickest(browser, `${base}/m/`, FIRST_SCREEN, FAR);
    const empty = await quickest(browser, `${base}/empty`, 'p', NEAR);
    // Only answers that wait for each other make the start longer on a longer way.
    const waits = (far.time - near.time) / (FAR - NEAR) - 1;
    const size = (...types: string[]) => {
      const bytes = near.loaded.reduce((sum, item) => sum + (types.includes(item.type) ? item.size : 0), 0);
      return `${(bytes / 1024).toFixed(0)} KB`;
    };
    return [
      'Cold start of the portal, until its first cards show:',
      `  scripts ${size('Script')} (at most 220), styles ${size('Stylesheet')}, data ${size('XHR', 'Fetch')}, compressed`,
      `  ${near.loaded.length} requests, ${waits.toFixed(1)} waits in a row after the page (at most 5)`,
      `  ${near.time.toFixed(0)} ms, an empty page ${empty.time.toFixed(0)} ms, with ${NEAR} ms for each answer`,
    ];
  } finally {
    await platform.close();
  }
};

export default measure;
