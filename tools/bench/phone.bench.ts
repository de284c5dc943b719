/*
 * Measures the phone app in three ways: the compressed size of its package, the cold start of its
 * feed, and the work of a swipe in lists of 20 and 500 documents. The swipe opens a page of its
 * own with a touch context, stretches the feed's answer to the wanted length, and takes the
 * browser's counters before and after the finger moves. Comparing both lengths shows whether the
 * cost grows with the list.
 */
import { readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import type { Browser } from '@playwright/test';
import { touch, touchPhone } from '../../tests/browser/phone';
import { filesIn, root } from '../sources';
import { coldStart, figure, withPlatform } from './cold-start';
import type { Bench } from './run';

const MOVES = 60;

/** All scripts of the package, the launcher's too. */
function packageKilobytes(): number {
  // Each file is compressed by itself and the sizes are added, so likenesses between files save
  // nothing.
  const sizes = filesIn('dist/phone', /\.js$/).map((file) => gzipSync(readFileSync(root + file)).length);
  return sizes.reduce((sum, size) => sum + size, 0) / 1024;
}

/** What the browser does while a finger moves a document to and fro in a list of that length. */
async function measureSwipe(browser: Browser, origin: string, length: number): Promise<string> {
  const context = await browser.newContext(touchPhone);
  const page = await context.newPage();
  await page.route('**/rest/widgets/*/documents?*', async (route) => {
    const answer = (await (await route.fetch()).json()) as { 'hydra:member': object[] };
    const samples = answer['hydra:member'];
    // Repeats the fetched documents until the length is reached, each under an address of its own.
    // With 20 samples, item 20 has the content of item 0 but ends in 100020.
    const members = Array.from({ length }, (_, index) => ({
      ...samples[index % samples.length],
      '@id': `/rest/capitalized-documents/${100_000 + index}`,
    }));
    await route.fulfill({ json: { ...answer, 'hydra:member': members, 'hydra:totalItems': samples.length } });
  });
  await page.goto(`${origin}/m/?qlt`);
  // The last item must be attached, or the swipe would be measured in a list that is still
  // growing.
  await page
    .locator('.feed-article')
    .nth(length - 1)
    .waitFor({ state: 'attached' });
  await page.waitForLoadState('networkidle');

  const session = await context.newCDPSession(page);
  await session.send('Performance.enable');
  const read = async () => {
    // Lets a frame come round before the counters are read, so that drawing still due from the
    // last move doesn't fall on the wrong side of the difference.
    await page.evaluate(() => new Promise(requestAnimationFrame));
    const { metrics } = await session.send('Performance.getMetrics');
    const value = (wanted: string) => metrics.find(({ name }) => name === wanted)!.value;
    return { layouts: value('LayoutCount'), seconds: value('ScriptDuration') + value('RecalcStyleDuration') };
  };
  const finger = await touch(page.locator('.feed-article').nth(1));
  // This first move comes before the first reading, so what it costs to begin the drag isn't
  // counted.
  await finger.moveTo(40);
  const before = await read();
  await finger.moveTo(120, MOVES / 2);
  await finger.moveTo(-100, MOVES / 2);
  const after = await read();
  // Proves that the finger really dragged the document; otherwise the wait fails, instead of a
  // swipe that did nothing being reported as cheap.
  await page.locator('.dragging[data-side=right]').waitFor();
  await context.close();
  const layouts = figure(after.layouts - before.layouts, 'layouts', 0);
  // Spread over all 60 moves: a difference of 0.09 s gives 0.09 * 1000 / 60 = 1.5 ms for each.
  const time = figure(
    ((after.seconds - before.seconds) * 1000) / MOVES,
    'ms of script and style for each',
    2,
    2,
  );
  return `  a swipe of ${MOVES} moves in a list of ${length}: ${layouts}, ${time}`;
}

const measure: Bench = (browser) =>
  withPlatform(async (origin) => {
    const list = await coldStart(browser, origin, { address: '/m/?qlt', shows: '.feed-article' });
    return [
      'The phone app and the news feed:',
      `  start page: ${figure(packageKilobytes(), 'KB of compressed scripts', 40)}`,
      `  first list: ${figure(list.waits, 'waits in a row', 5, 1)}, ${figure(list.scriptFiles, 'script files')}, ${figure(list.scriptKilobytes, 'KB compressed')}`,
      await measureSwipe(browser, origin, 20),
      await measureSwipe(browser, origin, 500),
    ];
  });

export default measure;
