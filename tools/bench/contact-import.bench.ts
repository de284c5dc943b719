/*
 * Times an import of contacts from choosing the file until the first faults show, and finds the
 * longest task that blocked the page meanwhile. The observer is set up before the file is chosen,
 * so that no task of the import escapes it.
 */
import { figure, withPlatform } from './cold-start';
import type { Bench } from './run';

/** In no order, and every tenth is at fault. */
const lines = Array.from({ length: 2000 }, (_, line) => {
  const number = (line * 7919) % 2003;
  return `"Dupré, Zoé ${number}",zoe.${number}${line % 10 ? '@' : ''}example.org,${(line % 6) + 1},Line ${line}`;
});

const measure: Bench = (browser) =>
  withPlatform(async (origin) => {
    const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
    await page.request.get(`${origin}/sign-in/admin`, { maxRedirects: 0 });
    await page.goto(`${origin}/index.php?mod=addressbook`);
    await page.getByRole('button', { name: 'Add contacts' }).click();
    await page.getByRole('button', { name: 'Many at once' }).click();
    await page.evaluate(`window.longest = 0;
      new PerformanceObserver((list) => {
        for (const { duration } of list.getEntries()) longest = Math.max(longest, duration);
      }).observe({ type: 'longtask' })`);
    const start = performance.now();
    const file = { name: 'contacts.csv', mimeType: 'text/csv', buffer: Buffer.from(lines.join('\n')) };
    await page.locator('input[type=file]').setInputFiles(file);
    // Counted from zero, so this is the tenth fault.
    await page.locator('.contact-import__fault').nth(9).waitFor();
    const time = performance.now() - start;
    // A task is reported after it has ended.
    const longest = await page.evaluate<number>('new Promise((end) => setTimeout(() => end(longest), 200))');
    await page.close();
    return [
      'The first screenful of an import of 2,000 contacts:',
      `  ${figure(time, 'ms')} with the server's check; ${figure(longest, 'ms for the longest task over 50', 100)}`,
    ];
  });

export default measure;
