/*
 * Follows a chart from its configuration through the kit's names and data readers to the drawing
 * options. The tests on reading call `readKitXml`, `readKitJson` and `chartOptions` directly,
 * without a `Chart`, while the one on wrong data lets a `Chart` draw into `#place`. That element
 * is made anew before each test, and warnings are silenced there too. The shared `settings` object
 * is not put back, so what the naming test writes to it stays for the tests after it.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { settings } from '@classic/shell/settings';
import { chartJson, chartXml } from '../../../../../platform/classic/pieces/graphics';
import { Chart } from './chart';
import { followLink } from './chart-links';
import { chartOptions } from './chart-options';
import { formOf } from './chart-types';
import { readKitJson, readKitXml, type KitChart } from './kit-data';

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  document.body.innerHTML = '<div id="place"></div>';
});

/**
 * Joins the parts as `KitChartView` does: the form comes from the kit's name and the number of
 * series. The look is left neutral and the width fixed at 600, so the results depend on the data
 * alone.
 */
const optionsOf = (chart: KitChart, name: string) =>
  chartOptions(
    {
      ...chart,
      form: formOf(name, chart.series.length),
      look: { palette: [], fontFamily: '', fontSize: 12 },
    },
    600,
  );

// Only 1 counts as several series, so `ms: 2` still gives `Bar2D`. `MSLine` is already a kit name
// and ignores `smoothen`. `constructor` must reach the default, which holds because the names are
// looked up in a `Map` and not on an object with inherited members. Without a type, `Bar` is
// taken.
it.each([
  [{ graphType: 'Pie' }, 'Pie2D'],
  [{ graphType: 'Pie', ms: '1' }, 'StackedColumn3D'],
  [{ graphType: 'Line', ms: 1, smoothen: true }, 'MSSpline'],
  [{ graphType: 'HBar', ms: 2 }, 'Bar2D'],
  [{ graphType: 'MSLine', smoothen: 1 }, 'MSLine'],
  [{ graphType: 'constructor' }, 'Column3D'],
  [{ ms: 1 }, 'StackedColumn2D'],
])('names the chart of %o', (cfg, name) => {
  Object.assign(settings, { QIV_HTML5_CHART: 0, QIV_CHART_KIT_PATH: '/kit' });
  expect(new Chart(cfg).getFlashFileName()).toBe(`/kit/${name}.swf`);
});

it('reads the same chart from the XML and the JSON that the platform writes', () => {
  const figures = {
    caption: 'R&D <"2">',
    categories: ["l'eau", 'air'],
    series: [
      { name: 'a', color: '0b6e82', values: [{ value: 0, onclick: 'show("a&b")' }, null] },
      { name: 'b', as: 'Line' as const, onSecondAxis: true, values: [2, 3.5] },
    ],
    trendLines: [{ value: 9, label: 'Plan' }],
  };
  const chart = readKitXml(chartXml(figures))!;
  expect(chart).toEqual(readKitJson(chartJson(figures)));
  // The colour gains its "#", an `onclick` arrives as a `javascript:` link, and a missing point
  // stays as a null value so that later points keep their categories.
  expect(chart).toMatchObject({
    settings: { caption: figures.caption },
    categories: figures.categories,
    series: [
      { color: '#0b6e82', points: [{ value: 0, link: 'javascript:show("a&b")' }, { value: null }] },
      { renderAs: 'line', onSecondAxis: true },
    ],
  });
  // The name holds both "column" and "line", and "column" is found first. Only the series with its
  // own `renderAs` becomes a line, which leaves the stack.
  expect(optionsOf(chart, 'StackedColumn2DLineDY').series).toMatchObject([
    { type: 'bar', stack: 'all', markLine: { data: [{ yAxis: 9 }] } },
    { type: 'line', stack: undefined, yAxisIndex: 1 },
  ]);
  // Zero has no logarithm, so the first point becomes null like the missing one.
  expect(optionsOf(chart, 'LogMSColumn2D').series![0]!.data).toMatchObject([
    { value: null },
    { value: null },
  ]);
  // Two series are too many for a doughnut, so `formOf` turns it into stacked columns.
  expect(optionsOf(chart, 'Doughnut2D').series![0]!.type).toBe('bar');
});

it('takes the XML as loosely as it is written', () => {
  const chart = readKitXml(`<graph yAxisMaxValue='163'><set name='a' VALUE='4' link='mod.php?a=1&b=2'/>
    <styles><definition><style name='f' type='font' size='14' bold='1'/></definition>
    <application><apply toObject='DataLabels' styles='f'/></application></styles></graph>`)!;
  expect(chart.series[0]!.points).toMatchObject([{ label: 'a', value: 4, link: 'mod.php?a=1&b=2' }]);
  expect(optionsOf(chart, 'Column2D')).toMatchObject({
    valueAxis: { max: 163 },
    categoryAxis: { axisLabel: { fontSize: 14, fontWeight: 'bold' } },
  });
});

it('says what is wrong with its data, and ends the last chart when it draws the next', () => {
  const chart = new Chart({ anchor: '#place', data: '<chart><set' });
  const first = chart.getChartObject()!;
  // The default width of 700 comes out as 1050px, a zoom of 1.5.
  expect([first.el.textContent.trim(), first.el.style.width]).toEqual(['[InvalidXMLText]', '1050px']);
  chart.setData('<chart/>');
  chart.render();
  expect([first.isDestroyed(), document.body.textContent.trim()]).toEqual([true, '[NoDataText]']);
  // Both drawings may fall within one millisecond, and their ids must differ even then.
  expect(chart.getChartObject()!.el.id).not.toBe(first.el.id);
});

it('calls a function of the page with the rest of a link, and follows no script in the place of an address', () => {
  const [show, open] = [vi.fn<(text: string) => void>(), vi.spyOn(window, 'open')];
  vi.stubGlobal('show', show);
  // Only the first two dashes separate; the rest, dash and quote included, reaches `show` as one
  // text.
  followLink("j-show-a-b');", document.body);
  followLink('n-javascript:show(1)', document.body);
  expect([show.mock.calls, open.mock.calls]).toEqual([[["a-b');"]], []]);
});
