import { figure, withPlatform } from './cold-start';
import type { Bench } from './run';

const nodes = Array.from({ length: 500 }, (_, id) => ({
  id,
  name: `Concept ${id}`,
  group: id % 12,
  value: (id * 7919) % 100,
}));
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
    'graphic.surface?.simulation.alpha() < 0.001',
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

/** Runs in the page. A task lasts at most as long as the page takes between two turns of a timer. */
const inPage = (name: string, data: object, isDone: string) => `(async () => {
  await QivClassic.use('qivVectorGraphics', 'qivTagCloud');
  Qiv.getView().setContent('right', null, '<div id="measured"></div>');
  await new Promise((resolve) => setTimeout(resolve, 500));
  const place = Qiv.one('#measured');
  const start = performance.now();
  const graphic = new ${name}({ anchor: '#measured', data: ${JSON.stringify(data)} });
  let [longest, last, end] = [0, start, Infinity];
  while (last < end + 100) {
    await new Promise((resolve) => setTimeout(resolve));
    longest = Math.max(longest, performance.now() - last);
    last = performance.now();
    if (end === Infinity && ${isDone}) end = last;
  }
  return { longest, whole: end - start };
})()`;

const measure: Bench = (browser) =>
  withPlatform(async (origin) => {
    const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
    await page.request.get(`${origin}/sign-in/admin`, { maxRedirects: 0 });
    await page.goto(`${origin}/index.php?mod=setup`);
    await page.locator('.classic-table').waitFor();
    const lines = ['Graphics while they are laid out (no task should take more than 100 ms):'];
    for (const [title, name, data, isDone] of CASES) {
      const { longest, whole } = await page.evaluate<{ longest: number; whole: number }>(
        inPage(name, data, isDone),
      );
      lines.push(
        `  ${title}: the longest task ${figure(longest, 'ms')}, in place after ${figure(whole, 'ms')}`,
      );
    }
    await page.close();
    return lines;
  });

export default measure;
