import type { Browser } from '@playwright/test';
import { figure, openClassicPage, withPlatform } from './cold-start';

const ROUNDS = 15;

interface Comparison {
  title: string;
  /** The action that is asked for, and the `YUIParam` in its place. */
  action: string;
  answer: object;
  unit: string;
  /** Scripts of `async (place, url) => …`: each reads the answer and draws its first screenful. */
  ways: { widget: string; plain: string };
  /** What both must have drawn. */
  drawn: [selector: string, count: number];
}

/** Runs in the page, whose globals it uses. Each way is timed from its request until its rows are laid out. */
const inPage = ({ action, unit, ways, drawn: [selector, count] }: Comparison) => `(async () => {
  await QivClassic.use('${unit}');
  const ways = { widget: ${ways.widget}, plain: ${ways.plain} };
  const times = { widget: [], plain: [] };
  for (let round = 0; round < ${ROUNDS}; round++) {
    for (const [name, draw] of Object.entries(ways)) {
      Qiv.getView().setContent('right', null, '<div id="measured"></div>');
      await new Promise((resolve) => setTimeout(resolve, 50));
      const place = Qiv.one('#measured');
      const start = performance.now();
      await draw(place, 'ajax.php?mod=main&action=${action}&includeJS=1&returnJSON=1');
      if (!place.offsetHeight || place.querySelectorAll('${selector}').length !== ${count}) throw new Error('Nothing was drawn: ' + name);
      times[name].push(performance.now() - start);
    }
  }
  return times;
})()`;

const median = (times: number[]) => times.toSorted((one, other) => one - other)[times.length >> 1]!;

/** How much longer a classic widget takes for its first screenful than plain markup does. */
export const againstPlain = (browser: Browser, comparison: Comparison) =>
  withPlatform(async (origin, platform) => {
    const page = await openClassicPage(browser, origin);
    // Only now: the page has asked the same address for its configuration.
    const payload = { path: '^/ajax', status: 200, body: { YUIParam: comparison.answer } };
    await platform.inject({ method: 'POST', url: '/test/faults', payload });
    const times = await page.evaluate<Record<'widget' | 'plain', number[]>>(inPage(comparison));
    await page.close();
    const [widget, plain] = [median(times.widget), median(times.plain)];
    return [
      comparison.title,
      `  ${figure(widget, 'ms')}, reading the answer and plain markup ${figure(plain, 'ms')}: ` +
        figure(widget / plain, 'times as long', 3, 1),
    ];
  });
