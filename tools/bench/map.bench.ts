/*
 * Times three map drawings in a classic page: 5,000 points as a graphic, a zoom of two levels into
 * it, and points at the same places rendered through the map API. The script is a string that runs
 * wholly in the page and returns one pair for each step, the milliseconds taken and the longest
 * long task. The bench then prints each pair beside the label at the same index.
 */
import { figure, openClassicPage, withPlatform } from './cold-start';
import type { Bench } from './run';

const POINTS = 5000;

/** Runs in the page. Each step answers how long it took, and its longest task. */
const inPage = `(async () => {
  await QivClassic.use('qivGIS');
  const pause = (time) => new Promise((resolve) => setTimeout(resolve, time));
  const spread = (index, step) => Math.sin(index * step) * 0.5;
  const data = Array.from({ length: ${POINTS} }, (_, index) => ({
    x: 10 + 50 * spread(index, 1.7), y: 48 + 24 * spread(index, 2.9), label: 'Place ' + index, volume: 1 + (index % 40),
  }));
  let longest = 0;
  new PerformanceObserver((list) => (longest = Math.max(longest, ...list.getEntries().map(({ duration }) => duration))))
    .observe({ type: 'longtask' });
  const time = async (run) => {
    await pause(300);
    longest = 0;
    const start = performance.now();
    run();
    do await pause(10); while (!document.querySelector('.gis-map[aria-busy="false"]'));
    const took = performance.now() - start;
    // The finer shores come a little later.
    await pause(1000);
    return [took, longest];
  };
  const clear = () => Qiv.getView().setContent('right', null, '<div id="measured"></div>');
  clear();
  let graphic;
  const first = [
    await time(() => (graphic = new Gis({ anchor: '#measured', data }))),
    await time(() => graphic.map.setCenter({ lat: 48, lng: 8 }, graphic.map.getZoom() + 2)),
  ];
  clear();
  const points = data.map(({ x, y }, id) => ({ id, lat: y, lng: x }));
  return [...first, await time(() => GetGisApi().render('measured', points))];
})()`;

/**
 * Matched by position, so the order must stay that of the pairs the page script returns: graphic,
 * zoom, API render.
 */
const STEPS = ['the graphic, with its library', 'zooming in', 'the map with an area'];

const measure: Bench = (browser) =>
  withPlatform(async (origin) => {
    const page = await openClassicPage(browser, origin);
    // The string evaluates to a promise, which evaluate awaits. Browsers report long tasks from 50
    // ms on, so a longest of 0 means that none was reported, and is printed as "under 50 ms".
    const steps = await page.evaluate<[took: number, longest: number][]>(inPage);
    await page.close();
    return [
      'A map of 5,000 points (no task should take more than 100 ms):',
      ...steps.map(
        ([took, longest], index) =>
          `  ${STEPS[index]}: ${figure(took, 'ms')}, longest task ${longest ? figure(longest, 'ms') : 'under 50 ms'}`,
      ),
    ];
  });

export default measure;
