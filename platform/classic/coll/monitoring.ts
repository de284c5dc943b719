/*
 * Answers the monitoring requests with figures per subject or scenario for yesterday, last month
 * and all time. A period is a pair of times in seconds, and its end isn't part of it.
 * `pricedPeriods` works out one price per unit of effort from the platform's cost, and `row`
 * multiplies the effort of its scenarios by it. That price rests on all scenarios, even when the
 * answer shows those of one subject.
 */
import type { Call } from '../../core/call';
import { localeOf } from '../../core/dates';
import type { Scenario, Subject } from '../../data/collection';
import { DAY, dayNumber, total, watchedSources } from '../../data/source-work';
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import { EVER, midnight, scenariosOf, sumOf, type Period } from '../../sources/collection';

/** The scenarios run one after the other from two in the morning, each in a slot of its own. */
const FIRST_RUN = 2 * 3600;
const SLOT = 180;
/** What scheduling and cleaning cost, beside the scenarios. */
const OVERHEAD = 0.08;

function periodsOf(call: Call): Record<'Yesterday' | 'LastMonth' | 'Epoch', Period> {
  const today = midnight(call);
  const date = new Date(today * 1000);
  // `Date.UTC` carries a month of -1 over into the year before, so in January last month is
  // December.
  const month = (shift: number) => Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + shift) / 1000;
  return { Yesterday: [today - DAY, today], LastMonth: [month(-1), month(0)], Epoch: EVER };
}

/** What the platform's consumption counts for collecting, in DPU. */
function costOf(call: Call, [from, to]: Period): number {
  // The period ends at the midnight after its last day, hence the minus one: for yesterday both
  // day numbers are the same.
  return total(watchedSources(call.data), 'collectDpu', dayNumber(from), dayNumber(to) - 1);
}

/** The scenarios share a period's cost by their effort. */
const pricedPeriods = (call: Call) =>
  Object.entries(periodsOf(call)).map(([suffix, period]) => {
    const { effort } = sumOf(call, call.table('scenarios').all(), period);
    // Without effort the price is 0, which avoids a division by zero. A cost of 100 and an effort
    // of 40 give 92 / 40 = 2.3 per unit.
    return { suffix, period, price: effort && (costOf(call, period) * (1 - OVERHEAD)) / effort };
  });

function row(
  call: Call,
  { id, name, active }: Subject | Scenario,
  scenarios: Scenario[],
  priced: ReturnType<typeof pricedPeriods>,
) {
  const periods = periodsOf(call);
  const figures = priced.flatMap(({ suffix, period, price }) => {
    const { effort, ...counts } = sumOf(call, scenarios, period);
    // The suffix makes keys such as `DPUYesterday`.
    return Object.entries({ ...counts, DPU: effort * price }).map(([key, value]) => [key + suffix, value]);
  });
  const ran = scenarios.filter(({ nights }) => nights > 0);
  // Both fields are left out when no scenario has run. With the id 4 the start is 7200 + 4 × 180 =
  // 7920 seconds after midnight, or 02:12. Two scenarios with a joint effort of 1.234 last 40,000
  // + 11,100 = 51,100.
  return {
    idColl: id,
    coll: name,
    active,
    ...Object.fromEntries(figures),
    ...(ran[0] && {
      startTimeYesterday: (periods.Yesterday[0] + FIRST_RUN + Number(ran[0].id) * SLOT) * 1000,
      durationYesterday:
        20_000 * ran.length + Math.round(sumOf(call, ran, periods.Yesterday).effort * 90) * 100,
    }),
  };
}

function rows(call: Call, raws: object[]): ClassicAnswer {
  const { Yesterday, LastMonth } = periodsOf(call);
  // The month starts are set in UTC; read in a zone west of it, 1 February would be named January.
  const text = ([start]: Period, parts: Intl.DateTimeFormatOptions) =>
    new Date(start * 1000).toLocaleDateString(localeOf(call.language), {
      ...parts,
      timeZone: 'UTC',
    });
  const globalData = {
    dateYesterday: text(Yesterday, { day: 'numeric', month: 'short' }),
    dateLastMonth: text(LastMonth, { month: 'long' }),
  };
  return { YUIParam: { data: { raws, globalData } } };
}

const everOf = ({ table }: Call, id: string) => table('scenarios').filter(({ subject }) => subject === id);

export default {
  // The part that `pricedPeriods` takes off: 8 of a cost of 100.
  get_monitoring_overheads_data: (call) => ({
    YUIParam: { data: costOf(call, periodsOf(call).LastMonth) * OVERHEAD },
  }),

  get_monitoring_subject_data(call) {
    // Worked out once for all rows, as it sums over every scenario.
    const priced = pricedPeriods(call);
    const raws = call
      .table('subjects')
      .all()
      .map((subject) => ({
        ...row(call, subject, everOf(call, subject.id), priced),
        nbScenarios: scenariosOf(call, subject).length,
        subscriber: call.table('users').get(subject.subscriber)?.name,
      }));
    return rows(call, raws);
  },

  get_monitoring_scenario_data(call) {
    const priced = pricedPeriods(call);
    return rows(
      call,
      everOf(call, call.asked.text('subject')).map((scenario) => row(call, scenario, [scenario], priced)),
    );
  },
} satisfies ClassicModule;
