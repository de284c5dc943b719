/*
 * Times sorting and searching in the monitoring table with 5,000 sources. The rows are made here
 * and put into the platform's ajax answers by its fault injection, then brought in by ticking the
 * advanced box. The page script runs six sorts and three searches, reads a row's height after each
 * so that layout falls within the time, and returns only the longest.
 */
import { figure, withPlatform } from './cold-start';
import type { Bench } from './run';

/**
 * The remainders scatter the values: ids 0, 1 and 2 are named Source 0, 2916 and 829, so a sort
 * has rows to move. Status and mode take three values each, which gives long runs of ties.
 */
const raws = Array.from({ length: 5000 }, (_, id) => ({
  key: String(id),
  sourceid: id + 1,
  src_name: `Source ${(id * 7919) % 5003} of the press`,
  src_mode: ['rss', 'web', 'press'][id % 3],
  nbdom: id % 4,
  status: id % 3,
  messages: [{ status: id % 3, message: 'Some pages took too long to answer' }],
  trend: (id % 5) - 2,
  indx_day: (id * 31) % 97,
  indx: (id * 104_729) % 50_021,
  consumptionDPU: ((id * 17) % 1000) / 100,
}));

/** Runs in the page. Each step is one task, timed until its rows are laid out. */
const STEPS = `(async () => {
  const field = Qiv.one('.search_item input');
  const sort = (key) => () => Qiv.one('[data-column=' + key + ']').click();
  const search = (text) => () => {
    field.value = text;
    field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  };
  const times = [];
  for (const step of [...['src_name', 'src_name', 'status', 'src_mode', 'indx', 'src_name'].map(sort), ...['12', 'press', ''].map(search)]) {
    await new Promise((resolve) => setTimeout(resolve, 50));
    const start = performance.now();
    step();
    if (!Qiv.one('.data-table .menu_source_name').offsetHeight) throw new Error('Nothing was drawn');
    times.push(performance.now() - start);
  }
  return Math.max(...times);
})()`;

const measure: Bench = (browser) =>
  withPlatform(async (origin, platform) => {
    const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
    // Requests made through the page share its cookies, so this signs the page in; the redirect
    // needn't be followed.
    await page.request.get(`${origin}/sign-in/admin`, { maxRedirects: 0 });
    await page.goto(`${origin}/index.php?mod=sources&section=monitoring`);
    await page.locator('.menu_source_name').first().waitFor();
    const payload = { path: '^/ajax', status: 200, body: { YUIParam: { data: { raws } } } };
    await platform.inject({ method: 'POST', url: '/test/faults', payload });
    await page.locator('#advanced').check();
    // Shows that the injected rows have arrived. Without this wait the steps could run on the rows
    // shown before.
    await page.getByText('of 5000').waitFor();
    const longest = await page.evaluate<number>(STEPS);
    await page.close();
    return ['The monitoring of 5,000 sources:', `  longest sort or search ${figure(longest, 'ms', 100)}`];
  });

export default measure;
