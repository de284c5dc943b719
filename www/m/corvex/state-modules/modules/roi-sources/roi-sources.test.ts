/*
 * Runs the monitoring store against a platform started for the tests, and checks both what is sent
 * and what becomes of the answers. One store serves the whole file and is reset before each test,
 * so each test sets only the part of the context it needs. The bodies of the requests are read
 * back from the platform's record of what was sent, while the charts are built with the same
 * helpers as on the screen.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { chartOf, entriesOf, inUnit } from '@/corvex/components/roi-source/figures';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import { startPlatform } from '../../../../../../platform/testing';
import { useRoiSources } from './roi-sources';
import { normalizeData, perimeterOf } from './rows';

const roi = useRoiSources();
let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => (platform = await startPlatform('admin')));
afterAll(() => platform.close());
beforeEach(() => roi.$reset());

/**
 * Needs at least one request to have been sent before.
 */
const lastBody = () => JSON.parse(platform.sent.at(-1)!.body) as Record<string, unknown>;
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

// The cases lie on both sides of each limit: 2 February is 32 days after 1 January and 3 February
// 33; 1 January 2027 is 730 days after and the next day 731.
it.each([
  ['2025-02-02', 'days'],
  ['2025-02-03', 'months'],
  ['2027-01-01', 'months'],
  ['2027-01-02', 'years'],
])('counts the time from 1 January 2025 to %s in %s', (to, unit) => {
  Object.assign(roi.context, { from: '2025-01-01', to });
  expect(roi.getTimeGranularity).toBe(unit);
});

it('asks for a ranking without time and keys, and for other charts with them', async () => {
  // The period spans 19 days, which is why the second request below asks for figures by day.
  Object.assign(roi.context, { indicator: 'read', critKeys: ['3'], from: '2025-01-01', to: '2025-01-20' });
  await roi.fetchData({ graphPressets: 'top' });
  expect(lastBody()).toMatchObject({ monthAgg: false, dayAgg: false, excelMode: false });
  // 'read' has no order, and JSON drops the undefined `sort` and `costed`. The comma after "sort"
  // keeps `sortDirection` from matching.
  expect(Object.keys(lastBody()).join()).not.toMatch(/sort,|costed|critKeys/);
  expect(platform.sent.at(-1)!.headers).not.toHaveProperty('mode');
  roi.context.indicator = 'profitable';
  await roi.fetchData({ graphPressets: 'criteria-projection' });
  expect(lastBody()).toMatchObject({
    dayAgg: true,
    sort: 'dpu_perf',
    costed: 'source',
    critKeys: ['source/3'],
  });
});

it('makes a row of each figure, and adds up those of one key', () => {
  const row = { haveArticle: true, criteria: 'a;;b', criteriaL: 'A;;B', projection: 'p', dpu: 2, year: 2025 };
  const rows = normalizeData([row, { ...row, criteria: 'b', dpu: 3 }]);
  // Two criteria, one projection and eight value types make 16. The second row adds none, since
  // its "b" meets keys that exist already.
  expect(rows).toHaveLength(16);
  const costs = rows.filter(({ typeVal }) => typeVal === 'dpu');
  // Both criteria get the full 2 of the first row, then "b" gains 3. Its label stays "B", from the
  // row that came first.
  expect(costs.map(({ criteriaL, value }) => criteriaL + value)).toEqual(['A2', 'B5']);
  const facet = { criteria: 'qivmonitoring_lang', label: 'French', value: 4 };
  // A facet without a projection is filed under the key "error".
  expect(perimeterOf([{ ...facet, projection: 'lang/fr' }, facet])).toMatchObject({
    lang: [{ key: 'fr', count: 4, cnt: 4 }, { key: 'error' }],
  });
});

it('draws the same documents in every chart, and the filters count them too', async () => {
  const entries = entriesOf(await roi.fetchData({ graphPressets: 'top' }));
  const kept = entries.map(({ values }) => values.countArticle!);
  // Holds the other charts to the ranked entries; otherwise their sums could take in more
  // documents than the ranking shows. The 'top' request itself leaves these keys out.
  roi.context.critKeys = entries.map(({ key }) => key);
  for (const graphPressets of [
    'top',
    'timeserieAgg',
    'time-projection-criteria',
    'criteria-projection',
    'projection',
  ]) {
    // Has to come before `chartOf`, which reads the layout from the model.
    roi.updateInternalWidgetModelAccordingToGraphPressets({ graphPressets });
    const { series } = chartOf(await roi.fetchData({ graphPressets }), roi.getInternalWidgetModel).data;
    expect(sum(series.flatMap(({ data }) => data)), graphPressets).toBe(sum(kept));
    // `toSorted` leaves `kept` in the order of `entries`, which the comparison of the first entry
    // below relies on.
    if (graphPressets === 'top') expect(series[0]!.data).toEqual(kept.toSorted((one, other) => other - one));
  }
  await roi.fetchPerimeter();
  expect(roi.getPerimeter.source!.find(({ key }) => key === entries[0]!.key)!.count).toBe(kept[0]);
  await roi.fetchPerimeterValuesByKey({ key: 'lang' });
  expect(roi.perimeterValues.lang).toHaveLength(2);
  expect(inUnit(['year', 'month', 'criteriaL'], 'days')).toEqual(['year', 'month', 'day', 'criteriaL']);
});

it('blames the version of the service only when that is the fault', async () => {
  const [told, onError] = [vi.fn(), vi.fn()];
  ventChannel.on(Events.ERROR_HTTP_CUSTOM, told);
  for (const code of ['OTHER', 'ARANGO_FOXX_ERROR']) {
    await platform.fail({ path: 'qiv-monitoring', status: 500, body: { code, title: code } });
    // Any reason will do; what counts is that the error reaches the caller even though `onError`
    // was called.
    await expect(roi.fetchData({ graphPressets: 'top', onError })).rejects.toBeDefined();
  }
  expect(onError).toHaveBeenCalledTimes(2);
  expect(told.mock.calls).toMatchObject([[{ message: 'ARANGO_FOXX_ERROR' }]]);
});

it('changes of the chart only what a preset or a setting names', () => {
  // Taken once and read after all the changes, so the test also fails if the model is replaced
  // instead of changed in place.
  const { options, pivotOptions } = roi.getInternalWidgetModel.config;
  roi.updateInternalWidgetModelConfig({
    config: { options: { logScale: true, legend: false, displayLimit: 3 } },
  });
  roi.updateInternalWidgetModelAccordingToGraphPressets({ graphPressets: 'timeserie' });
  // The limit is still the store's initial 10: the 3 given above isn't among the settings that
  // `changeConfig` copies.
  expect(options).toMatchObject({ logScale: true, stacked: false, legend: false, displayLimit: 10 });
  roi.updateInternalWidgetModelAccordingToGraphPressets({ graphPressets: 'unknown', top: 5 });
  roi.prepareInternalWidgetModelForDisplay({ typeVal: ['dpu'] });
  // The unknown preset falls back to a column chart, which is stacked and so has lost its
  // logarithmic scale.
  expect(pivotOptions).toMatchObject({
    rows: ['projectionL'],
    cols: ['criteriaL', 'typeVal'],
    inclusions: { typeVal: ['dpu'] },
    rendererOptions: { showLegend: false, chart: { displayLimit: 5, logScale: false } },
  });
});
