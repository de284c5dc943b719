/*
 * Measures the validation desk in two parts. Cold starts tell when its tabs, its list and its
 * clickable state arrive. Then a single page reads many documents, to count what they leave behind
 * and how often the next one waits for the server. The order matters: warming up comes before the
 * first count, and the delays of the network only after the second.
 */
import type { Page } from '@playwright/test';
import { coldStart, figure, withPlatform } from './cold-start';
import { kept } from './memory';
import type { Bench } from './run';

const DESK = '/index.php?mod=diff';
/** Until then the page still loads code, and fills the store of documents that wait out of sight. */
const WARMING = 20;
/**
 * Rounded up below to whole rounds of 49 documents, which makes 245.
 */
const READ = 200;
/**
 * Milliseconds of delay. The difference of two times, divided by these 1,500, leaves the waits in
 * a row without the page's own work: 200 ms and 1,700 ms would mean one wait.
 */
const [NEAR, FAR] = [50, 1550];

async function showNext(page: Page, shows: string): Promise<void> {
  await page.keyboard.press('ArrowDown');
  // Asked after the key press, so that it names the document just moved to, whose content is then
  // awaited.
  const id = await page.evaluate(() => window.article_list!.getInViewArticle());
  await page.locator(`#tab_content #content_${id} ${shows}`).waitFor();
}

/** Reads on, and begins anew at the list's end. It stops at the same document each time, so that the counts compare. */
async function read(page: Page, count: number): Promise<void> {
  for (let done = 0; done < count; done++) {
    // At the end there is no next document. The first is then marked as in view, and the key press
    // that follows opens the second.
    if (!(await page.evaluate(() => window.article_list!.getNextArticleId())))
      await page.evaluate(() => window.article_list!.setInViewArticle(window.article_list!.articlelist[0]!));
    await showNext(page, '.document-toolbar');
  }
}

const measure: Bench = (browser) =>
  withPlatform(async (origin) => {
    const tabs = await coldStart(browser, origin, { address: DESK, shows: '.qivTab .module' });
    const list = await coldStart(browser, origin, { address: DESK, shows: '#list_article tr' });
    const usable = await coldStart(browser, origin, { address: DESK, shows: '.desk:not([inert])' });

    const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
    const session = await page.context().newCDPSession(page);
    await page.goto(origin + DESK);
    await page.locator('.desk .document-toolbar').waitFor();
    await page.getByLabel('Documents on a page').selectOption('50');
    // The fiftieth row: the rounds below rely on a full list.
    await page.locator('#list_article tr').nth(49).waitFor();
    await read(page, WARMING);
    const before = await kept(page, session);
    // Whole rounds, each of which leaves the first document out.
    const count = Math.ceil(READ / 49) * 49;
    await read(page, count);
    const after = await kept(page, session);

    const timeOfNext = async (latency: number) => {
      await session.send('Network.emulateNetworkConditions', {
        offline: false,
        latency,
        downloadThroughput: -1,
        uploadThroughput: -1,
      });
      // What the document before it still asks for must not stand in its way.
      await page.waitForTimeout(2000);
      // The clock runs within the page, so the traffic between test and browser isn't part of the
      // time. It looks once a frame.
      return page.evaluate(async () => {
        const start = performance.now();
        window.article_list!.showNext();
        const text = `#tab_content #content_${window.article_list!.getInViewArticle()}`;
        while (!document.querySelector(text)) await new Promise(requestAnimationFrame);
        return performance.now() - start;
      });
    };
    await session.send('Network.enable');
    const [near, far] = [await timeOfNext(NEAR), await timeOfNext(FAR)];
    await page.close();

    // 490 more nodes after 245 documents give 2. Less than half a node each rounds to 0, and so
    // does a decrease.
    const growth = (name: 'nodes' | 'listeners') =>
      Math.max(0, Math.round((after[name] - before[name]) / count));
    return [
      'The validation desk:',
      `  the list shows ${figure(list.waits - tabs.waits, 'waits after the module tabs', 3, 1)}, ${figure(list.layoutShift, 'layout shift', undefined, 2)}`,
      `  it takes clicks ${figure(Math.max(0, usable.waits - list.waits), 'waits later', undefined, 1)}`,
      `  the next document takes ${figure((far - near) / (FAR - NEAR), 'waits', 1, 1)}`,
      `  each of ${count} documents read leaves ${figure(growth('nodes'), 'nodes', 0)}, ${figure(growth('listeners'), 'listeners', 0)}`,
    ];
  });

export default measure;
