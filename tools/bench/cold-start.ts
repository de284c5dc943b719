import type { Browser, Page } from '@playwright/test';
import type { FastifyInstance } from 'fastify';
import { createPlatform } from '../../platform/platform';

interface Line {
  /** In milliseconds, for each answer. */
  latency: number;
  /** In bytes a second; without it, as fast as this machine. */
  speed?: number;
}

/** Two distances to the server. */
const NEAR: Line = { latency: 50 };
const FAR: Line = { latency: 750 };
/** A phone in the country: 1.6 Mbit/s. */
const SLOW: Line = { latency: 150, speed: 200_000 };
/** How long a page gets to fill after its first content, while its layout is watched. */
const FILLING = 2500;

export interface Start {
  /** From the root of the platform. */
  address: string;
  /** A selector that shows with the screen's content. */
  shows: string;
}

interface Loaded {
  type: string;
  size: number;
}

/** Runs a measurement against a platform of its own. */
export async function withPlatform<Result>(
  measure: (origin: string, platform: FastifyInstance) => Promise<Result>,
): Promise<Result> {
  const platform = await createPlatform({ test: true });
  await platform.listen({ port: 0, host: '127.0.0.1' });
  try {
    return await measure(platform.listeningOrigin, platform);
  } finally {
    await platform.close();
  }
}

/** A quiet classic page, in which a widget is measured. */
export async function openClassicPage(browser: Browser, origin: string): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
  await page.request.get(`${origin}/sign-in/admin`, { maxRedirects: 0 });
  await page.goto(`${origin}/index.php?mod=setup`);
  await page.locator('.classic-table').waitFor();
  return page;
}

/** All shifts of the layout since the page began. */
function layoutShift(page: Page): Promise<number> {
  return page.evaluate(() => {
    const observer = new PerformanceObserver(() => {});
    observer.observe({ type: 'layout-shift', buffered: true });
    return observer
      .takeRecords()
      .reduce((sum, shift) => sum + (shift.toJSON() as { value: number }).value, 0);
  });
}

/** Opens an address with an empty cache until something shows. Answers how long that took and what it loaded. */
async function open(browser: Browser, origin: string, { address, shows }: Start, line: Line) {
  const context = await browser.newContext({ viewport: { width: 1280, height: 800 } });
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  const types = new Map<string, string>();
  const arrived: Loaded[] = [];
  session.on('Network.requestWillBeSent', ({ requestId, type = '' }) => types.set(requestId, type));
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) =>
    arrived.push({ type: types.get(requestId) ?? '', size: encodedDataLength }),
  );
  await session.send('Network.enable');
  await session.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: line.latency,
    downloadThroughput: line.speed ?? -1,
    uploadThroughput: -1,
  });
  await page.goto(origin + address, { waitUntil: 'commit' });
  const shown = await page.waitForFunction(
    (selector) => document.querySelector(selector)?.checkVisibility() && performance.now(),
    shows,
    { timeout: 60_000 },
  );
  const time = Number(await shown.jsonValue());
  const loaded = [...arrived];
  if (line === NEAR) await page.waitForTimeout(FILLING);
  const shift = await layoutShift(page);
  // What is there already may be painted a moment later.
  const painted = await page.waitForFunction(
    () => performance.getEntriesByName('first-contentful-paint')[0]?.startTime,
  );
  const firstPaint = Number(await painted.jsonValue());
  await context.close();
  return { time, loaded, shift, firstPaint };
}

/** What a screen costs with an empty cache, until its content shows. */
export async function coldStart(browser: Browser, origin: string, start: Start) {
  // The quicker of two, since the machine has other things to do.
  const quickest = async (line: Line) => {
    const runs = [await open(browser, origin, start, line), await open(browser, origin, start, line)];
    return runs.toSorted((a, b) => a.time - b.time)[0]!;
  };
  const near = await quickest(NEAR);
  const far = await quickest(FAR);
  const slow = await quickest(SLOW);
  const scripts = near.loaded.filter(({ type }) => type === 'Script');
  return {
    /** Only answers that wait for each other make a start longer on a longer way. The page itself isn't counted. */
    waits: (far.time - near.time) / (FAR.latency - NEAR.latency) - 1,
    scriptFiles: scripts.length,
    /** Compressed. */
    scriptKilobytes: scripts.reduce((sum, { size }) => sum + size, 0) / 1024,
    layoutShift: near.shift,
    /** On a slow line, in seconds. */
    firstPaint: slow.firstPaint / 1000,
    slowTime: slow.time / 1000,
  };
}

/** A figure beside its aim: "4.2 waits in a row (at most 5)". */
export function figure(value: number, unit: string, aim?: number, digits = 0): string {
  const text = value.toFixed(digits);
  if (aim === undefined) return `${text} ${unit}`;
  return `${text} ${unit} (at most ${aim}${Number(text) > aim ? ': MISSED' : ''})`;
}
