/*
 * Answers the screens on consumption: the totals of a month by day, the entries behind one of
 * these totals, and two lists of subjects and sections with their counts. The month comes from the
 * request as a shift from the current one, and only days before today have figures. The
 * consumption of others isn't stored but worked out anew from the day number, in the same way for
 * the total and for its details.
 */
import type { Consumed, ConsumptionAnswer, Day } from '@classic/mod/monitoring/consumption';
import type { OtherDetail } from '@classic/mod/monitoring/other-details';
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { Dice } from '../../data/dice';
import {
  dayNumber,
  firstOfMonth,
  groupBy,
  isoDay,
  shownDay,
  sum,
  total,
  watchedSources,
  type WatchedSource,
} from '../../data/source-work';
import { serverOf } from '../../data/sources';
import { isIn } from '../../rules/conditions';
import { widgetsOf } from '../../domain/topic-pages';
import { label } from '../pieces/labels';
import { yesterdayOf } from '../pieces/monitoring';
import { header } from '../pieces/page';
import { table } from '../pieces/table';

const PLAN = 4400;
/**
 * Counted back from the month of yesterday: with yesterday in June, the subscription starts on the
 * first of July of the year before.
 */
const MONTHS_OF_CONTRACT = 11;

/**
 * The ISO day 2024-03-05 becomes [2024, 3, 5], with months counted from 1.
 */
const partsOf = (day: number) => isoDay(day).split('-').map(Number) as Day;

/** The month that is asked for, and those of its days that are over. */
function askedMonth(call: Call) {
  // On the 10th with shift 0, the days run from the 1st to the 9th. On the 1st, and for a month to
  // come, the length would be zero or less, and the list is empty. A past month has all its days.
  const [today, shift] = [dayNumber(call.world.now), call.asked.number('month_shift') ?? 0];
  const [first, last] = [firstOfMonth(today, shift), firstOfMonth(today, shift + 1) - 1];
  const days = Array.from(
    { length: Math.max(0, Math.min(last, today - 1) - first + 1) },
    (_, index) => first + index,
  );
  return { first, last, days };
}

function othersOn({ world }: Call, day: number): OtherDetail[] {
  // The dice start from the day alone, so getDatas and details_others arrive at the same entries.
  // The order of the draws is part of the result: one more draw in between would change those
  // after it.
  const dice = new Dice(day * 13);
  return dice
    .some(
      world.users.filter(({ role }) => role !== 'reader'),
      dice.between(0, 3),
    )
    .map(({ name }) => ({
      date: partsOf(day),
      user_name: name,
      type: dice.pick(['SRCH_COLL', 'NLYZ']),
      dpu: dice.between(10, 120) / 10,
    }));
}

function providerOf({ serverId }: WatchedSource): string {
  // The order of the tests matters: a server with saas set counts as cairnel whatever its type. A
  // source without a server falls to localIndexation.
  const server = serverOf(serverId);
  return server?.saas ? 'cairnel' : server?.type === 'OB' ? server.name : 'localIndexation';
}

export default {
  getDatas(call) {
    const { first, last, days } = askedMonth(call);
    const sources = watchedSources(call.data);
    // The sum is taken from the same daily rows that are sent, so the two can't disagree. A month
    // without finished days has an empty list.
    const consumed = (on: (day: number) => number): Consumed => {
      const dailyConsumptionMonth = days.map((day) => ({ date: partsOf(day), dpu: on(day) }));
      return { sumConsumptionMonth: sum(dailyConsumptionMonth, ({ dpu }) => dpu), dailyConsumptionMonth };
    };
    // The dates span the whole month, even where the daily rows stop at yesterday. Under
    // indexation, a provider appears only if one of the watched sources belongs to it.
    const monitoring: ConsumptionAnswer = {
      contract: {
        contract_type: 1,
        max_dpu: PLAN,
        subscriptionDate: isoDay(firstOfMonth(yesterdayOf(call), -MONTHS_OF_CONTRACT)),
      },
      dates: { fromDate: isoDay(first), toDate: isoDay(last) },
      yesterday: shownDay(yesterdayOf(call)),
      indexation: Object.fromEntries(
        [...groupBy(sources, providerOf)].map(([name, own]) => [
          name,
          consumed((day) => total(own, 'dpu', day)),
        ]),
      ),
      collect: consumed((day) => total(sources, 'collectDpu', day)),
      others: consumed((day) => sum(othersOn(call, day), ({ dpu }) => dpu)),
    };
    return { YUIParam: { monitoring } };
  },

  // The latest day comes first; within a day, the entries keep the order in which they were drawn.
  details_others: (call) => ({
    YUIParam: {
      details: askedMonth(call)
        .days.toReversed()
        .flatMap((day) => othersOn(call, day)),
    },
  }),

  a_list_subjects: (call) => ({
    right: html`${header(label(call, 'monitoring_list_subjects'))}
    ${table(call.table('dashboards').all(), [
      { title: call.say(words('Name', 'Nom')), cell: ({ name }) => name },
      { title: 'Widgets', cell: (page) => widgetsOf(page, call).length, atEnd: true },
    ])}`,
  }),

  a_list_sections(call) {
    // The documents are read once for all rows, as the count filters the full list for each
    // section. The table itself is kept at hand to look up the parent, whose cell stays blank at
    // the top level.
    const [sections, documents] = [call.table('rubriques'), call.table('capitalized-documents').all()];
    return {
      right: html`${header(label(call, 'monitoring_list_sections'))}
      ${table(sections.all(), [
        { title: call.say(words('Section', 'Rubrique')), cell: ({ name }) => name },
        { title: call.say(words('In', 'Dans')), cell: ({ parentId }) => sections.get(parentId)?.name },
        {
          title: 'Documents',
          cell: ({ id }) => documents.filter((document) => isIn(document, [id], call)).length,
          atEnd: true,
        },
      ])}`,
    };
  },
} satisfies ClassicModule;
