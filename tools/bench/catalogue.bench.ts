/*
 * Measures what the catalogue of sources fetches in its frame, and what a second server's frame
 * adds. It walks through the first catalogue as far as a form, switches to the other library and
 * times that until its buttons show. Only then does it collect the script entries of every frame,
 * and compares them.
 */
import { figure, withPlatform } from './cold-start';
import type { Bench } from './run';

/** The scripts of a page or frame, and how many bytes of each came over the network. */
const SCRIPTS = `performance.getEntriesByType('resource')
  .filter(({ name }) => /\\.js$|all-extensions/.test(name))
  .map(({ name, transferSize }) => [name, transferSize])`;

const measure: Bench = (browser) =>
  withPlatform(async (origin) => {
    const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
    // Has to come before the page opens: once the browser's buffer is full, further entries are no
    // longer recorded.
    await page.addInitScript('performance.setResourceTimingBufferSize(5000)');
    await page.goto(`${origin}/index.php?mod=sources`);
    const catalogue = page.locator('.cairnel-menu:not(.hidden) iframe').contentFrame();
    await catalogue.getByRole('button', { name: /^Web pages/ }).click();
    await catalogue.getByRole('button', { name: /^Feed/ }).click();
    await catalogue.locator('#source-form-submit').waitFor();
    const start = performance.now();
    await page.getByText('Partner library').click();
    await catalogue.getByRole('button', { name: /^Patents/ }).waitFor();
    const time = performance.now() - start;
    const lists = await Promise.all(
      page.frames().map((frame) => frame.evaluate<[string, number][]>(SCRIPTS)),
    );
    await page.close();

    // Scripts from the cache count as 0 bytes and drop out. The first list, that of the outer
    // page, is skipped.
    const [, first = [], second = []] = lists.map((list) => list.filter(([, bytes]) => bytes > 0));
    const fetched = lists.flat().flatMap(([name, bytes]) => (bytes > 0 ? [name] : []));
    const kilobytes = (list: [string, number][]) => list.reduce((sum, [, bytes]) => sum + bytes, 0) / 1024;
    return [
      'The catalogue of sources in its frame:',
      `  ${figure(fetched.length - new Set(fetched).size, 'scripts fetched a second time', 0)}`,
      `  ${figure(kilobytes(first), 'KB of its own scripts, up to a form')}`,
      `  ${figure(kilobytes(second), 'KB for the frame of a second server', 0)}, ${figure(time, 'ms')}`,
    ];
  });

export default measure;
