/*
 * Feeds small records to a new translator and checks what comes out: the automatic time unit, the
 * grouping into periods with weights and links, percentages, empty categories and missing data.
 * The dates are made and read in local time, as Unix seconds.
 */
import { beforeEach, expect, it } from 'vitest';
import { GraphConsts } from '@/corvex/constants/graph';
import { dayjs } from '@/lib/dates';
import { i18next } from '@/lib/i18n';
import { Model } from '@/lib/mvc';
import ChartsTranslator, { type GraphRecord } from './charts-translator';

const { GRAPH_TYPE_BAR, GRAPH_TYPE_BUBBLE, GRAPH_TYPE_COLUMN, GRAPH_TYPE_LINE } = GraphConsts;
const at = (date: string) => dayjs(date).unix();
/**
 * The model is returned with the result because the automatic unit is written back to it.
 */
const translate = (record: GraphRecord, type: string = GRAPH_TYPE_BAR) => {
  const model = new Model(record);
  return { model, ...new ChartsTranslator().translate(model, type) };
};
const series = (data: (number | null)[], more = {}) => ({ name: 'A', index: 0, data, ...more });

beforeEach(() => i18next.init({ lng: 'en', ns: ['main'] }));

// The interval reads days, from, to. 30 days give weeks although the categories lie one day apart.
// With only a start given, the end is the latest category: 1 January to 2 May is about four
// months. Without an interval the ten days between the categories count.
it.each([
  ['30,,', '2020-01-01', '2020-01-02', 'week'],
  ['0,01/01/2020,31/12/2020', '2020-05-01', '2020-05-02', 'month'],
  ['0,01/01/2015,01/01/2019', '2016-05-01', '2016-05-02', 'year'],
  [',01/01/2020,', '2020-05-01', '2020-05-02', 'month'],
  [undefined, '2020-01-01', '2020-01-11', 'day'],
])('chooses a unit for the period %s', (interval, first, last, unit) => {
  const categories = [at(first), at(last)];
  const data = { categories, series: [series([1, 1])] };
  expect(translate({ isTimeGraph: true, timeUnit: '0', interval, data }).model.get('timeUnit')).toBe(unit);
});

it('groups days into weeks, and leads each week to its latest documents', () => {
  // Seven days from Monday to Sunday and one more Monday, each at eight o'clock, so the weeks sum
  // to 1+1+1+0+1+0+1 = 5 and 4.
  const days = Array.from({ length: 8 }, (_, index) => at('2026-03-02T08:00') + index * 86_400);
  const [monday, nextMonday] = [at('2026-03-02'), at('2026-03-09')];
  const record: GraphRecord = {
    isTimeGraph: true,
    timeUnit: 'week',
    data: { categories: days, series: [series([1, 1, 1, null, 1, 0, 1, 4])] },
    clickLinks: {
      0: { [days[1]!]: 'tuesday', [days[3]!]: 'thursday', [at('2026-05-01')]: 'lost' },
      s1: { '2026/05/01': `&ID1=${days[2]}`, '2026/06/01': `&ID1=${at('2026-06-01')}` },
    },
  };
  const weekly = translate(record);
  expect(weekly.categories).toEqual([monday, nextMonday]);
  expect(weekly.series[0]!.data).toEqual([
    { date: monday, value: 5 },
    { date: nextMonday, value: 4 },
  ]);
  // Tuesday and Thursday fall into one week and the later link stays. The keys of s1 are no
  // timestamps, so the moment named in the link decides: the one within the data is kept under its
  // own key, the one in June is dropped, as is the link of 1 May.
  expect(weekly.clickLinks).toEqual({
    0: { [monday]: 'thursday' },
    s1: { '2026/05/01': `&ID1=${days[2]}` },
  });
  expect(record.data!.categories).toEqual(days);
  // Both spellings group by week, but only "week" moves a period to its Monday; otherwise its
  // first moment stands for it. An unknown unit groups by week too, with the general date format.
  expect(translate({ ...record, timeUnit: 'weeks' }).categories).toEqual([days[0], days[7]]);
  expect(translate({ ...record, timeUnit: 'quarter' })).toMatchObject({
    categories: [days[0], days[7]],
    dateFormat: 'main:graph.dateFormat',
  });
});

it('counts a weight as often as its value', () => {
  const categories = [at('2026-03-01'), at('2026-03-02'), at('2026-04-02')];
  const weights = [25, 75, 90];
  const data = { categories, series: [series([2, 6, -1], { weights })] };
  const { series: translated } = translate({ isTimeGraph: true, timeUnit: 'month', data }, GRAPH_TYPE_BUBBLE);
  // March gives (2·25 + 6·75) / 8 = 62.5. April sums to -1, and a sum that isn't positive gets
  // weight 0.
  expect(translated[0]!.weights).toEqual([[62.5], [0]]);
});

it('draws percentages where they are asked for, and leaves out what is empty', () => {
  const categories = ['a', 'b', 'c'];
  const data = { categories, series: [series([4, null, 6], { percent: [40, 0, 60] })] };
  const record = { data, normalizeDataInPercent: true };
  // A column chart without time gets plain numbers, here the percentages, and category b is gone
  // because its value is null.
  expect(translate(record, GRAPH_TYPE_COLUMN).series[0]!.data).toEqual([40, 60]);
  const bars = translate(record);
  expect(bars).toMatchObject({ categories: ['a', 'c'], typeNumber: GraphConsts.TYPE_PERCENTAGE });
  expect(bars.series[0]!.data[1]).toEqual({ category: 'c', value: 60, originalValue: 6 });
  // A line keeps the empty category and draws it as 0, so its points stay in step with the
  // categories.
  const line = translate({ data }, GRAPH_TYPE_LINE);
  expect(line.categories).toEqual(categories);
  expect(line.series[0]!.data[1]).toEqual({ category: 'b', value: 0 });
});

it('says when there is nothing to draw', () => {
  // Has a series and so passes the first check, but ends with no categories.
  const noFigures = { categories: [], series: [series([])] };
  for (const data of [undefined, {}, { categories: [1], series: [] }, noFigures]) {
    expect(translate({ data, isTimeGraph: true }).isDataAvailable).toBe(false);
  }
});
