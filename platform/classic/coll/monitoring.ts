import type { ClassicAnswer, ClassicModule } from '../../classic-pages';
import { EVER, midnight, scenariosOf, sumOf, type Period } from '../../collection';
import type { Call } from '../../core/call';
import type { Scenario, Subject } from '../../data/collection';

const DAY = 86_400;
/** The scenarios run one after the other from two in the morning, each in a slot of its own. */
const FIRST_RUN = 2 * 3600;
const SLOT = 180;
/** What scheduling and cleaning cost, beside the scenarios. */
const OVERHEAD = 0.08;

function periodsOf(call: Call): Record<'Yesterday' | 'LastMonth' | 'Epoch', Period> {
  const today = midnight(call);
  const date = new Date(today * 1000);
  const month = (shift: number) => Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + shift) / 1000;
  return { Yesterday: [today - DAY, today], LastMonth: [month(-1), month(0)], Epoch: EVER };
}

function row(call: Call, { id, name, active }: Subject | Scenario, scenarios: Scenario[]) {
  const periods = periodsOf(call);
  const figures = Object.entries(periods).flatMap(([suffix, period]) =>
    Object.entries(sumOf(call, scenarios, period)).map(([key, value]) => [key + suffix, value]),
  );
  const ran = scenarios.filter(({ nights }) => nights > 0);
  return {
    idColl: id,
    coll: name,
    active,
    ...Object.fromEntries(figures),
    ...(ran[0] && {
      startTimeYesterday: (periods.Yesterday[0] + FIRST_RUN + Number(ran[0].id) * SLOT) * 1000,
      durationYesterday: 20_000 * ran.length + Math.round(sumOf(call, ran, periods.Yesterday).DPU * 90) * 100,
    }),
  };
}

function rows(call: Call, raws: object[]): ClassicAnswer {
  const { Yesterday, LastMonth } = periodsOf(call);
  const text = ([start]: Period, parts: Intl.DateTimeFormatOptions) =>
    new Date(start * 1000).toLocaleDateString(call.language === 'fr' ? 'fr-FR' : 'en-GB', {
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
  get_monitoring_overheads_data: (call) => ({
    YUIParam: { data: sumOf(call, call.table('scenarios').all(), periodsOf(call).LastMonth).DPU * OVERHEAD },
  }),

  get_monitoring_subject_data: (call) =>
    rows(
      call,
      call
        .table('subjects')
        .all()
        .map((subject) => ({
          ...row(call, subject, everOf(call, subject.id)),
          nbScenarios: scenariosOf(call, subject).length,
          subscriber: call.table('users').get(subject.subscriber)?.name,
        })),
    ),

  get_monitoring_scenario_data: (call) =>
    rows(
      call,
      everOf(call, call.asked.text('subject')).map((scenario) => row(call, scenario, [scenario])),
    ),
} satisfies ClassicModule;
