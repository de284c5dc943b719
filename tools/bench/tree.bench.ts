/*
 * Compares the tree widget with a plain list for 10,000 sections, of which only the root and the
 * top 25 are to show: 26 items.
 */
import { againstPlain } from './against-plain';
import type { Bench } from './run';

/** 25 sections at the top, with 19 in each and 20 in each of those: 10,000 in all. */
function plan() {
  // Counts on through all levels: 25 + 25 * 19 + 25 * 19 * 20 = 10,000. A section takes its number
  // before its children, so 1 holds 2, which holds 3 to 22. Past the last level the count defaults
  // to 0, which gives an empty list and ends the recursion.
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

const measure: Bench = (browser) =>
  againstPlain(browser, {
    title: 'The first screenful of 10,000 folded sections:',
    action: 'get_json_tree',
    answer: plan(),
    unit: 'qivTreeView',
    ways: {
      widget: `(place, jsonUrl) =>
        new Promise((onLoaded) => new jsonTreeView({ id: place.id, jsonUrl, onLoaded, onBuildLink: () => 'void 0' }))`,
      plain: `async (place, url) => {
        const [root] = (await (await fetch(url)).json()).YUIParam.hrub;
        place.innerHTML = '<ul>' + [root, ...root.s].map(({ n, rc }) => '<li><a>' + n + ' (' + rc + ')</a></li>').join('') + '</ul>';
      }`,
    },
    drawn: ['li', 26],
  });

export default measure;
