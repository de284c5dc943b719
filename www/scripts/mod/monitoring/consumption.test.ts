/*
 * Checks the consumption figures from the server's answer through to the progress bar, the daily
 * chart, the list of details and the module's sections. Most cases start from one April answer
 * with a single consumer, change a field or two of it, and compare the computed data or the nodes
 * built from it. The cases share the global `settings`, which some of them write to.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { createNode } from '@classic/shell/markup/fragments';
import { settings } from '@classic/shell/settings';
import { buildProgressBar } from './bars';
import { buildConsumptionData, type Consumed, type ConsumptionAnswer } from './consumption';
import { dailyChart } from './daily-graph';
import { MonitoringModule } from './monitoring.module';
import { detailsByDay } from './other-details';

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // One case below turns this off, so it is set again before each.
  settings.showDPU = true;
});

/** All of it on the second day; a day of another month has strayed in. */
const consumed = (dpu: number): Consumed => ({
  sumConsumptionMonth: dpu,
  dailyConsumptionMonth: [
    { date: [2025, 3, 31], dpu: 7 },
    { date: [2025, 4, 2], dpu },
  ],
});

/**
 * The changes are spread last and replace whole fields: passing `indexation` drops the 80 of
 * `cairnel` instead of merging with it.
 */
const april = (changes: Partial<ConsumptionAnswer> = {}, shift = 0) =>
  buildConsumptionData(
    {
      contract: { contract_type: 1, max_dpu: 100 },
      dates: { fromDate: '2025-04-01', toDate: '2025-04-30' },
      yesterday: '10/04/2025',
      indexation: { cairnel: consumed(80) },
      ...changes,
    },
    shift,
  );

// By the 10th, 10 of 30 days have passed, so 80 becomes 80 × 30 / 10 = 240. The 30th completes the
// month, 31 March leaves no day consumed, and a shifted month ignores `yesterday`.
it.each([
  ['10/04/2025', 0, true, 240],
  ['30/04/2025', 0, false, 80],
  ['31/03/2025', 0, false, 80],
  ['10/05/2025', -1, false, 80],
])(
  'estimates the month’s end only while there is something to go by: %s',
  (yesterday, shift, doEstim, estimDPU) => {
    expect(april({ yesterday }, shift)).toMatchObject({ doEstim, estimDPU, offPlan: false });
  },
);

it('warns of what is above the plan, and knows no limit without one', () => {
  const data = april();
  const bar = createNode(buildProgressBar(data, data.consumers));
  // The 80 consumed stays below the plan of 100; only the estimate exceeds it.
  expect([...bar.querySelectorAll('.monitoring-warn')].map(({ textContent }) => textContent.trim())).toEqual([
    '240.00',
  ]);
  expect(bar.querySelector('.consumption-bar__plan')).not.toBeNull();
  const free = april({ contract: { contract_type: 0, max_dpu: 500 } });
  expect([free.maxDPU, dailyChart(free, true).trendlines]).toEqual([0, undefined]);
  expect(buildProgressBar(free, free.consumers).text).not.toContain('your_plan');
});

it('adds the days up to yesterday, and leaves out only a stray day', () => {
  const { chart, dataset } = dailyChart(april({ indexation: { cairnel: consumed(130) } }), true);
  const values = dataset![0]!.data.map(({ value }) => value);
  // The axis ends at 1.25 × 130 = 162.5, rounded up. The 10th still has the running total, the
  // 11th has no point.
  expect([chart!.yAxisMaxValue, values.length, values[0], values[9], values[10]]).toEqual([
    163,
    30,
    0,
    130,
    undefined,
  ]);
});

it('lists the consumers that the user may see, providers in turning colours', () => {
  const providers = Object.fromEntries(['a', 'b', 'c', 'd', 'e', 'f'].map((name) => [name, consumed(1)]));
  const all = {
    indexation: { ...providers, localIndexation: consumed(0), cairnel: consumed(2) },
    others: consumed(3),
  };
  const { consumers } = april(all);
  // `localIndexation` consumed 0 and drops out; `f`, the sixth provider, gets the first of five
  // colours again.
  expect([consumers.map(({ key }) => key).join(), consumers[6]!.color]).toEqual([
    'cairnel,a,b,c,d,e,f,others',
    'de3960',
  ]);
  settings.showDPU = false;
  expect(april(all).sumDPU).toBe(2);
});

it('groups the details by day, without kinds that it doesn’t know', () => {
  const rows = ['NLYZ', 'OTHER', 'SRCH_COLL'].map((type) => ({
    date: [2025, 4, 2] as [number, number, number],
    user_name: 'A',
    type,
    dpu: 1,
  }));
  const list = createNode(detailsByDay(rows));
  expect([list.children.length, list.querySelectorAll('.detail_date > div').length]).toEqual([1, 2]);
});

// The right on collection adds a section only together with the one on documents.
it.each([
  [true, true, 'performance,list_subjects,list_sections,consumption'],
  [true, false, 'list_sections,consumption'],
  [false, true, 'consumption'],
])('offers its sections by the rights on documents (%s) and collection (%s)', (diff, coll, keys) => {
  settings.perms = { modules: { diff: { _admin: diff }, coll: { _admin: coll } } };
  expect(Object.keys(new MonitoringModule().sections).join()).toBe(keys);
});
