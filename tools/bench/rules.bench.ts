/*
 * Measures how soon a list of 500 rules shows its first 20 items and then all of them, and the
 * longest task on the way. The bench first tops up the platform's rules over its REST interface,
 * then opens a single scenario. From there the page script only changes the hash to the list and
 * counts the items frame by frame.
 */
import { figure, withPlatform } from './cold-start';
import type { Bench } from './run';

const RULES = 500;

/** Runs in the page: from the request for the screen on, whose code has been loaded before. */
const inPage = `(async () => {
  const tasks = [];
  const observer = new PerformanceObserver((list) => tasks.push(...list.getEntries()));
  observer.observe({ type: 'longtask' });
  const shown = async (count) => {
    while (document.querySelectorAll('.ruleItem').length < count) await new Promise(requestAnimationFrame);
    await new Promise((resolve) => setTimeout(resolve));
    tasks.push(...observer.takeRecords());
    return { time: performance.now() - start, longest: Math.max(0, ...tasks.map(({ duration }) => duration)) };
  };
  const start = performance.now();
  location.hash = 'rules';
  return [await shown(20), await shown(${RULES})];
})()`;

const measure: Bench = (browser) =>
  withPlatform(async (origin) => {
    const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
    await page.request.get(`${origin}/sign-in/admin`, { maxRedirects: 0 });
    // Asks how many rules there are, so that only the missing ones are made: with 12 known, the
    // loop posts numbers 12 to 499, and with 500 or more none.
    const known = (await (await page.request.get(`${origin}/rest/rules?only_documents=true`)).json()) as {
      'hydra:totalItems': number;
    };
    for (let count = known['hydra:totalItems']; count < RULES; count++) {
      const conditions = ['article_title', 'article_summary'].map((target) => ({
        target,
        operator: 'EQUALS',
        value: `word ${count}`,
      }));
      const actions = [
        { action: 'change_status', parameter: 'prop' },
        { action: 'section_add', parameter: '2,3' },
      ];
      await page.request.post(`${origin}/rest/rules`, {
        data: { name: `Rule ${count}`, rubriques: ['1'], conditions, actions },
      });
    }
    await page.goto(`${origin}/m/?krv#rulesScenario/1`);
    // Waits for the scenario to show before the script starts its clock, so that loading the page
    // stays out of the time.
    await page.locator('.ruleItem').first().waitFor();
    // Both results count from the same start, and the tasks aren't cleared in between, so the
    // second longest task is never shorter than the first.
    const steps = await page.evaluate<{ time: number; longest: number }[]>(inPage);
    await page.close();
    return [
      `A list of ${RULES} rules (tasks count from 50 ms on):`,
      ...steps.map(
        ({ time, longest }, index) =>
          `  ${index ? 'all items' : 'the first screenful'} after ${figure(time, 'ms')}, the longest task ${figure(longest, 'ms', 100)}`,
      ),
    ];
  });

export default measure;
