/*
 * Measures two things at the reading desk: how many network waits the next document's text costs,
 * and what each document read leaves in memory. Everything happens in one page that is never
 * reloaded, since leftovers have to gather there. After a warm-up come the timings at two
 * latencies, then a memory reading before and after 200 documents.
 */
import { expect, type CDPSession, type Page } from '@playwright/test';
import { figure, withPlatform } from './cold-start';
import { kept } from './memory';
import type { Bench } from './run';

const [NEAR, FAR] = [50, 750];
/** Until then the page still loads code, and fills its cache of documents. */
const WARMING = 30;
const DOCUMENTS = 200;

const SHOWN = '#tab_content .classic-document';

/** Shows a document, and answers how long its text took. */
async function read(page: Page, id: string): Promise<number> {
  // Both times come from the page's own clock, so the way to and from the test driver doesn't
  // count. The start is read after displayArticle has returned, which leaves out what that call
  // does at once.
  const start = await page.evaluate(`article_list.displayArticle('${id}'), performance.now()`);
  const shown = await page.waitForFunction(
    (selector) => document.querySelector(selector) && performance.now(),
    `${SHOWN} #text_${id}`,
  );
  const time = Number(await shown.jsonValue()) - Number(start);
  await shown.dispose();
  // The text comes first and the comment form may follow. Waiting for it here keeps the rest of
  // this document out of the next one's time.
  await page.waitForFunction(
    (selector) => document.querySelector(selector) !== null,
    `${SHOWN} .comments__write > *`,
  );
  return time;
}

async function timeAt(page: Page, session: CDPSession, latency: number, ids: string[]): Promise<number> {
  // In these conditions -1 means no limit on throughput, so the latency alone differs between the
  // two timings.
  const conditions = { offline: false, downloadThroughput: -1, uploadThroughput: -1 };
  await session.send('Network.emulateNetworkConditions', { ...conditions, latency });
  const times: number[] = [];
  for (const id of ids) times.push(await read(page, id));
  await session.send('Network.emulateNetworkConditions', { ...conditions, latency: 0 });
  // The quickest reading is the one least disturbed by other work.
  return Math.min(...times);
}

/** What is left once the same documents as before are in the cache. */
async function keptAfter(page: Page, session: CDPSession, last: string[]) {
  for (const id of last) await read(page, id);
  return kept(page, session);
}

const measure: Bench = (browser) =>
  withPlatform(async (origin) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 } });
    const session = await page.context().newCDPSession(page);
    // Without what the browser would record for us.
    await session.send('Network.enable', { maxTotalBufferSize: 0, maxResourceBufferSize: 0 });
    // The sample pictures are drawings, whose nodes the browser's own cache keeps.
    await session.send('Network.setBlockedURLs', { urls: ['*/data.php*'] });
    await page.goto(`${origin}/index.php?mod=diff&section=validate`);
    await page.locator(`${SHOWN} .document-toolbar`).waitFor();
    await page.evaluate(`desk.list('nb_docs=${DOCUMENTS}')`);
    // The list must be complete before its ids are taken, as the ranges below reckon with 200 of
    // them.
    await expect.poll(() => page.evaluate('window.article_list?.articlelist.length')).toBe(DOCUMENTS);
    await page.locator(`${SHOWN} .document-toolbar`).waitFor();
    const ids = await page.evaluate<string[]>('article_list.articlelist');
    // Wraps round at the end of the list: 200 from index 19 are 19 to 199 and then 0 to 18, each
    // document once.
    const next = (count: number, from: number) =>
      Array.from({ length: count }, (_, index) => ids[(from + index) % ids.length]!);

    for (const id of next(WARMING, 1)) await read(page, id);
    // The slope between two latencies, in which fixed costs cancel out: 800 ms at 750 and 100 ms
    // at 50 give 700 / 700 = 1 wait.
    const waits =
      ((await timeAt(page, session, FAR, next(3, 1))) - (await timeAt(page, session, NEAR, next(3, 4)))) /
      (FAR - NEAR);
    // The same twelve documents, 7 to 18, are read last before both memory readings, so what a
    // cache holds of them doesn't look like growth.
    const before = await keptAfter(page, session, next(12, 7));
    for (const id of next(DOCUMENTS, 19)) await read(page, id);
    const after = await keptAfter(page, session, next(12, 7));
    await page.close();
    // 1,000 nodes more after 200 documents are 5 for each; a decrease counts as 0.
    const growth = (name: keyof typeof after) => Math.max(0, (after[name] - before[name]) / DOCUMENTS);
    return [
      `The next document's text: ${figure(waits, 'wait', 1)}`,
      `What each of ${DOCUMENTS} documents read at the desk leaves behind:`,
      `  ${figure(growth('nodes'), 'nodes', 0)}, ${figure(growth('listeners'), 'listeners', 0)}, ${figure(growth('kilobytes'), 'KB')}`,
    ];
  });

export default measure;
