/*
 * Compares how long the page is busy with a text of about 1 MB when it names known entities and
 * when it doesn't. Each run loads the real document first to collect the names marked in it, then
 * reloads with a generated body put into the server's answer. The result divides the quicker of
 * two named runs by the quicker of two plain ones.
 */
import type { Browser } from '@playwright/test';
import { figure, withPlatform } from './cold-start';
import type { Bench } from './run';

const DOCUMENT = 'capitalized-documents/1471';
const [BYTES, MENTIONS] = [1_000_000, 5000];
const FILLER = 'Nothing in these words is known to anybody, and they go on for a while. ';

/** Five sentences to a paragraph, each with one of the names. */
function writeText(names: string[]): string {
  // 1,000,000 / 5,000 gives 200 characters. Padded to 198, a sentence comes to 202 with its
  // paragraph tag and space or 199 with the space alone, so five make 998 and the whole text
  // 998,000.
  const length = BYTES / MENTIONS;
  const sentences = Array.from({ length: MENTIONS }, (_, index) => {
    const sentence = `${names[index % names.length]} says: `.padEnd(length - 2, FILLER);
    return index % 5 === 0 ? `<p>${sentence} ` : `${sentence} `;
  });
  return sentences.join('');
}

/** The milliseconds for which the page is busy with a long text, from its arrival until all is marked and drawn. */
async function read(browser: Browser, origin: string, isNamed: boolean) {
  const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
  await page.goto(`${origin}/m/#${DOCUMENT}`);
  // At least one mark must be there, since writeText picks names by the remainder of names.length.
  await page.locator('.article-content .markDone').first().waitFor();
  const names = [...new Set(await page.locator('.article-content .markDone').allTextContents())];
  // The plain text swaps each name for as many x's, so both texts have the same length and
  // paragraphs.
  const body = writeText(isNamed ? names : names.map((name) => 'x'.repeat(name.length)));

  const session = await page.context().newCDPSession(page);
  // Thread ticks count the time the thread really runs, so waiting for the network adds nothing.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const busy = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
  };
  let start = 0;
  await page.route(new RegExp(`/rest/${DOCUMENT}(\\?|$)`), async (route) => {
    const json = (await (await route.fetch()).json()) as Record<string, unknown>;
    // Read once the server has answered but before the page gets the text, which keeps the earlier
    // part of the reload out of the difference.
    start = await busy();
    await route.fulfill({ json: { ...json, body } });
  });
  await page.reload();
  await page.locator('.article-comments .comment-write').waitFor({ state: 'attached', timeout: 120_000 });
  await page.evaluate('new Promise((resolve) => requestIdleCallback(() => requestIdleCallback(resolve)))');
  const time = (await busy()) - start;
  const marks = await page.locator('.article-content .markDone').count();
  await page.close();
  return { time, marks };
}

const measure: Bench = (browser) =>
  withPlatform(async (origin) => {
    const quickest = async (isNamed: boolean) => {
      const runs = [await read(browser, origin, isNamed), await read(browser, origin, isNamed)];
      return runs.toSorted((a, b) => a.time - b.time)[0]!;
    };
    const [plain, named] = [await quickest(false), await quickest(true)];
    return [
      'A document of 1 MB, until its entities are marked:',
      `  ${figure(named.time, 'ms')} with ${named.marks} mentions, ${figure(plain.time, 'ms')} with ${plain.marks}: ` +
        figure(named.time / plain.time, 'times as long', 2, 1),
    ];
  });

export default measure;
