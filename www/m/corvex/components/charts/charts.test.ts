/*
 * Builds chart views from small records and checks the translated figures, the options for the
 * kit, and the markup and events once a region shows them. `series` and `named` write the records,
 * and `make` wraps one in a model for a view class. The chart kit is replaced by a mock that the
 * tests share: `kit.width` is the width that a chart reads, and `kit.setOption` keeps what it was
 * told.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import type { GraphRecord } from '@/corvex/components/charts-translator/graph-record';
import { GraphConsts } from '@/corvex/constants/graph';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { Model, Region } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import ChartBarMultiAxis from './views/chart-bar-multi-axis.view';
import ChartBar from './views/chart-bar.view';
import ChartBubble from './views/chart-bubble.view';
import ChartColumn from './views/chart-column.view';
import ChartDonut from './views/chart-donut.view';
import ChartLine from './views/chart-line.view';
import ChartPie from './views/chart-pie.view';
import ChartRadar from './views/chart-radar.view';
import type MainChartLayout from './views/chart.view';

beforeEach(() => i18next.init({ lng: 'en', ns: ['main'] }));

// The drawing itself needs a browser.
const kit = vi.hoisted(() => ({ width: 0, setOption: vi.fn() }));
// Vitest moves this call above the imports; `kit` comes from `vi.hoisted` so that it exists
// whenever the factory runs.
vi.mock('./chart-kit', () => ({
  default: () => ({
    setOption: kit.setOption,
    getOption: () => ({}),
    // Read at each call, so a test can change the width under a chart that is already drawn.
    getWidth: () => kit.width,
    resize() {},
    on() {},
    getZr: () => ({ on() {} }),
    dispose() {},
  }),
}));

const make = (Kind: typeof MainChartLayout, record: GraphRecord, more = {}) =>
  new Kind({ data: new Model(record), ...more });
const series = (index: number, data: number[], more = {}) => ({ name: `S${index}`, index, data, ...more });
/**
 * Each row becomes a series with its place as index: the rows [1, 5] and [2, 0] give S0 and S1.
 */
const named = (categories: string[], ...rows: number[][]): GraphRecord => ({
  data: { categories, series: rows.map((row, index) => series(index, row)) },
});

it('puts the highest stacked columns first, and leaves single ones in their order', () => {
  const categories = ['A', 'B', 'C'];
  const graphType = GraphConsts.GRAPH_TYPE_COLUMN;
  // The stacks are 1 + 2 = 3 for A, 5 + 0 = 5 for B and 2 + 2 = 4 for C.
  const stacked = make(ChartColumn, named(categories, [1, 5, 2], [2, 0, 2]), { graphType });
  expect(stacked.translatedOptions.categories).toEqual(['B', 'C', 'A']);
  // The values move along with their categories: [2, 0, 2] in the order B, C, A.
  expect(stacked.translatedOptions.series[1]!.data).toEqual([0, 2, 2]);
  const single = make(ChartColumn, named(categories, [1, 5, 2]), { graphType });
  expect(single.translatedOptions.categories).toEqual(categories);
});

it('can keep the order, set columns side by side, and draw on a logarithmic scale', () => {
  const more = { graphType: GraphConsts.GRAPH_TYPE_COLUMN, keepsOrder: true };
  const record = named(['A', 'B'], [1, 500], [20, 0]);
  // B has 500 in all and A only 21, so without `keepsOrder` B would come first.
  expect(make(ChartColumn, record, more).translatedOptions.categories).toEqual(['A', 'B']);
  const { graphOptions } = make(ChartColumn, record, { ...more, stacked: false, logScale: true });
  expect(graphOptions.seriesDefaults!.stack).toBeUndefined();
  // A logarithmic axis can't begin at zero; 0.1 keeps a value of 1 above its foot.
  expect(graphOptions.valueAxis).toMatchObject({ type: 'log', min: 0.1 });
  const lines = make(ChartLine, record, { logScale: true }).graphOptions.series!;
  // Zero has no logarithm, so null takes its place.
  expect(lines[1]!.data).toEqual([{ value: 20 }, { value: null }]);
});

it('takes the configured colours in turn', () => {
  // With no `templatesList` set, 'own' passes `getCheckedTemplateName` unchanged, and it equals
  // `templateQivName`, the condition for configured colours.
  App.qivConfig = { graphs: { templateQivName: 'own', templateQivColors: ['#1', '#2', '#3', '#4'] } };
  const record = named(['a', 'b', 'c', 'd', 'e', 'f'], [1, 2, 3, 4, 5, 6]);
  const colorsOf = (more: object) =>
    make(ChartBar, record, { templateName: 'own', ...more }).translatedOptions.series[0]!.data.map(
      (point) => (point as { color?: string }).color,
    );
  // Four colours serve six points, so the fifth and sixth begin again.
  expect(colorsOf({})).toEqual(['#1', '#2', '#3', '#4', '#1', '#2']);
  expect(new Set(colorsOf({ useOneColor: true }))).toEqual(new Set(['#1']));
  // The tests share `App`, so the colours are taken back for those that follow.
  App.qivConfig = {};
});

it('keeps a place for the periods without documents', () => {
  // A time without a zone is read as local, so each moment is midnight where the test runs, in
  // seconds.
  const days = ['2026-03-02', '2026-03-03', '2026-03-05'].map((day) => Date.parse(`${day}T00:00`) / 1000);
  const data = { categories: days, series: [series(0, [3, 0, 4])] };
  const { translatedOptions } = make(ChartColumn, { isTimeGraph: true, timeUnit: 'day', data });
  expect(translatedOptions.categories).toHaveLength(4);
  // The zero of 3 March was given; the one after it stands for 4 March, which the record leaves
  // out.
  expect(translatedOptions.series[0]!.data.map((point) => (point as { value: number }).value)).toEqual([
    3, 0, 0, 4,
  ]);
});

it('gives a star at least three axes, and asks for the weights of bubbles', () => {
  const star = make(ChartRadar, named(['a'], [4]), { graphType: GraphConsts.GRAPH_TYPE_RADAR_AREA });
  expect(star.translatedOptions.categories).toEqual([
    'a',
    'main:graph.fictiveAxis',
    'main:graph.fictiveAxis',
  ]);
  // The empty implementation keeps the expected message out of the test's output.
  const warn = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(make(ChartBubble, named(['a'], [4])).isDataAvailable).toBe(false);
  expect(warn).toHaveBeenCalled();
});

it('leads from a figure to its documents, also without a mouse', async () => {
  const went = vi.fn();
  ventChannel.on(Events.STATES_NAVIGATE, went);
  // The outer key is the index of the series, the inner one the category, so only b has a link.
  const record = { ...named(['a', 'b'], [1, 2]), clickLinks: { 0: { b: 'nid=4&ID0=b' } } };
  const place = document.body.appendChild(document.createElement('div'));
  // The second chart has the same links under another `widgetId`; if it answered the click too,
  // there would be two calls.
  const [chart, other] = [7, 8].map((widgetId) => make(ChartLine, record, { widgetId }));
  new Region({ el: place }).show(chart!);
  const buttons = chart!.el.querySelectorAll('button');
  // The figure of a has no documents and is plain text, which leaves one button.
  expect([...buttons].map(({ textContent }) => textContent)).toEqual(['2']);
  buttons[0]!.click();
  expect(went).toHaveBeenCalledExactlyOnceWith({
    route: [Consts.TYPE_DOC_LIST],
    ids: {},
    cfg: { docListParams: 'nid=4&ID0=b' },
  });
  other!.destroy();
});

it('says once that it is drawn, also when there is nothing to draw', async () => {
  vi.useFakeTimers();
  const heard = vi.fn();
  const place = document.body.appendChild(document.createElement('div'));
  // Listening on the parent hears the event only if it bubbles up from the view.
  place.addEventListener(Events.VIEW_RENDERED, (event) => heard((event as CustomEvent).detail));
  const empty = make(ChartLine, {});
  new Region({ el: place.appendChild(document.createElement('div')) }).show(empty);
  // Nothing is awaited before this, so an empty chart has to report while it is being shown.
  expect(heard).toHaveBeenCalledExactlyOnceWith({ viewId: empty.cid });
  expect(empty.el.textContent).toContain('main:graph.emptyGraph');

  const chart = make(ChartLine, named(['a'], [1]));
  new Region({ el: place.appendChild(document.createElement('div')) }).show(chart);
  // The kit comes by a dynamic import, so this chart reports later. `vi.waitFor` moves the faked
  // clock on while it asks.
  await vi.waitFor(() => expect(heard).toHaveBeenLastCalledWith({ viewId: chart.cid }), 5000);
  // Leaves time for a second report from either chart, which would raise the count above two.
  await vi.advanceTimersByTimeAsync(5000);
  expect(heard).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});

it('turns its labels where it gets too narrow for them, and back', async () => {
  const chart = make(ChartColumn, named(['January 2026', 'February 2026', 'March 2026'], [1, 2, 3]));
  new Region({ el: document.body.appendChild(document.createElement('div')) }).show(chart);
  // The property has no initial value, so it appears only when `draw` sets it after loading the
  // kit.
  await vi.waitFor(() => expect(chart).toHaveProperty('chart'));
  // The last width repeats the first, to show that the angle is chosen anew each time.
  const turns = [900, 200, 900].map((width) => {
    kit.width = width;
    chart.handleResponsiveDesign();
    return kit.setOption.mock.lastCall![0].xAxis.axisLabel.rotate;
  });
  expect(turns).toEqual([0, 60, 0]);
});

it('draws shares as a ring or, without its hole, as a pie', () => {
  // The first radius is the inner one, so '0%' leaves no hole.
  const hole = (Kind: typeof MainChartLayout) =>
    (make(Kind, named(['A', 'B'], [1, 3])).graphOptions.series![0] as { radius: string[] }).radius[0];
  expect([hole(ChartDonut), hole(ChartPie)]).toEqual(['46%', '0%']);
});

it('gives each measure of a multi-axis chart an axis of its own', () => {
  // On one common axis 1 and 2 would hardly show beside 300 and 400.
  const { graphOptions } = make(ChartBarMultiAxis, named(['A', 'B'], [1, 2], [300, 400]));
  expect(graphOptions.valueAxis).toMatchObject([{ position: 'left' }, { position: 'right' }]);
  // `yAxisIndex` counts in the list of axes, so the first series is measured on the left and the
  // second on the right.
  expect(graphOptions.series).toMatchObject([{ yAxisIndex: 0 }, { yAxisIndex: 1 }]);
});
