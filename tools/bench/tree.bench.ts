import { figure, withPlatform } from './cold-start';
import type { Bench } from './run';

const ADDRESS = 'ajax.php?mod=main&action=get_json_tree&includeJS=1&returnJSON=1';
const ROUNDS = 15;

/** 25 sections at the top, with 19 in each and 20 in each of those: 10,000 in all. */
function plan() {
  let id = 0;
  const nodes = ([count = 0, ...below]: number[]): object[] =>
    Array.from({ length: count }, () => ({
      r: ++id,
      n: `Section ${id}`,
      i: 1,
      lc: 3,
      rc: 60,
      s: nodes(below),
    }));
  return { hrub: [{ r: 0, n: 'All', i: 1, v: 1, s: nodes([25, 19, 20]) }], count: 1 };
}

/** Runs in the page, whose globals it uses. Each way is timed from its request until its rows are laid out. */
const IN_PAGE = `async () => {
  await QivClassic.use('qivTreeView');
  const jsonUrl = ${JSON.stringify(ADDRESS)};
  const ways = {
    tree: (place) => new Promise((onLoaded) => new jsonTreeView({ id: place.id, jsonUrl, onLoaded, onBuildLink: () => 'void 0' })),
    async plain(place) {
      const [root] = (await (await fetch(jsonUrl)).json()).YUIParam.hrub;
      place.innerHTML = '<ul>' + [root, ...root.s].map(({ n, rc }) => '<li><a>' + n + ' (' + rc + ')</a></li>').join('') + '</ul>';
    },
  };
  const times = { tree: [], plain: [] };
  for (let round = 0; round < ${ROUNDS}; round++) {
    for (const [name, draw] of Object.entries(ways)) {
      Qiv.getView().setContent('right', null, '<div id="measured"></div>');
      await new Promise((resolve) => setTimeout(resolve, 50));
      const place = Qiv.one('#measured');
      const start = performance.now();
      await draw(place);
      if (!place.offsetHeight || place.querySelectorAll('li').length !== 26) throw new Error('Nothing was drawn: ' + name);
      times[name].push(performance.now() - start);
    }
  }
  return times;
}`;

const median = (times: number[]) => times.toSorted((one, other) => one - other)[times.length >> 1]!;

const measure: Bench = (browser) =>
  withPlatform(async (origin, platform) => {
    const payload = { path: 'get_json_tree', status: 200, body: { YUIParam: plan() } };
    await platform.inject({ method: 'POST', url: '/test/faults', payload });
    const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
    await page.request.get(`${origin}/sign-in/admin`, { maxRedirects: 0 });
    await page.goto(`${origin}/index.php?mod=setup`);
    await page.locator('.classic-table').waitFor();
    const times = await page.evaluate<Record<'tree' | 'plain', number[]>>(`(${IN_PAGE})()`);
    await page.close();
    const [tree, plain] = [median(times.tree), median(times.plain)];
    return [
      'The first screenful of 10,000 folded sections:',
      `  ${figure(tree, 'ms')}, reading the answer and plain markup ${figure(plain, 'ms')}: ` +
        figure(tree / plain, 'times as long', 3, 1),
    ];
  });

export default measure;
