/*
 * Measures how long drawing a graph or a word cloud keeps the page busy. Each case holds a class
 * name, its data and a condition as text, which are put together into one script that runs in a
 * classic page. The cases take turns in the same page, each in a new place. What comes back is the
 * longest task and the time until the condition held.
 */
import { figure, openClassicPage, withPlatform } from './cold-start';
import type { Bench } from './run';

/**
 * The values look scattered but are the same in each run: ids 1, 2 and 3 get 19, 38 and 57.
 */
const nodes = Array.from({ length: 500 }, (_, id) => ({
  id,
  name: `Concept ${id}`,
  group: id % 12,
  value: (id * 7919) % 100,
}));
/**
 * Two links leave each node, 1,000 in all: node 100 leads to 701 % 500 = 201 and to 13,101 % 500 =
 * 101. No node is linked to itself.
 */
const links = nodes.flatMap(({ id }) =>
  [7, 131].map((step) => ({ source: id, target: (id * step + 1) % nodes.length })),
);
const words = nodes.slice(0, 300).map(({ name, value }) => ({ concept: name, value }));

/** The class, its data, and the expression that is true once it stands still. */
const CASES: [title: string, name: string, data: object, isDone: string][] = [
  [
    'A force graph of 500 nodes',
    'ForceGraphSvg',
    { nodes, links },
    'place.querySelector(".force-graph__sketch:not([d])")',
  ],
  [
    'A cloud of 300 turned words',
    'TagCloud_D3',
    words.map(({ concept, value }) => ({ concept, level: 10 + value / 4 })),
    'place.querySelectorAll("text").length === 300',
  ],
  [
    'A cloud of 300 links',
    'TagCloud',
    { tagCData: words.map(({ concept, value }) => ({ concept, level: value % 9 })) },
    'place.querySelectorAll("a").length === 300',
  ],
];

/** Runs in the page. The browser reports only tasks of 50 ms or more. */
const inPage = (name: string, data: object, isDone: string) => `(async () => {
  await QivClassic.use('qivVectorGraphics', 'qivTagCloud');
  Qiv.getView().setContent('right', null, '<div id="measured"></div>');
  await new Promise((resolve) => setTimeout(resolve, 500));
  const place = Qiv.one('#measured');
  let longest = 50;
  const observer = new PerformanceObserver((list) => {
    longest = Math.max(longest, ...list.getEntries().map(({ duration }) => duration));
  });
  observer.observe({ type: 'longtask' });
  const pause = (time) => new Promise((resolve) => setTimeout(resolve, time));
  const start = performance.now();
  setTimeout(() => new ${name}({ anchor: '#measured', data: ${JSON.stringify(data)} }));
  while (!(${isDone})) await pause(20);
  const whole = performance.now() - start;
  await pause(500);
  observer.disconnect();
  return { longest, whole };
})()`;

const measure: Bench = (browser) =>
  withPlatform(async (origin) => {
    const page = await openClassicPage(browser, origin);
    const lines = ['Graphics while they are laid out (no task should take more than 100 ms):'];
    for (const [title, name, data, isDone] of CASES) {
      const { longest, whole } = await page.evaluate<{ longest: number; whole: number }>(
        inPage(name, data, isDone),
      );
      // The longest task starts out as 50, so "no task over 50 ms" means that the browser reported
      // none above that. The time in place can be some 20 ms late, the pause between two looks.
      lines.push(`  ${title}: no task over ${figure(longest, 'ms')}, in place after ${figure(whole, 'ms')}`);
    }
    await page.close();
    return lines;
  });

export default measure;
