/* A month's consumption against the contract: who consumed what, and where the month will end. */
import { T } from '@classic/shell/labels';
import { isOn, settings } from '@classic/shell/settings';

/**
 * The month counts from 1, as in the server's dates; `dateOf` turns it into the 0-based month of
 * `Date`.
 */
export type Day = [year: number, month: number, day: number];

export interface Consumed {
  sumConsumptionMonth: number;
  dailyConsumptionMonth?: { date: Day; dpu: number }[];
}

/** Its days are "YYYY-MM-DD", but `yesterday` is "DD/MM/YYYY". */
export interface ConsumptionAnswer {
  /** The type 0 pays as it goes, the type 1 has `max_dpu` a month. */
  contract: { contract_type: number; max_dpu?: number; subscriptionDate?: string };
  dates: { fromDate: string; toDate: string };
  /**
   * Read only for the current month; an earlier one counts as complete up to `toDate`.
   */
  yesterday: string;
  /** By provider. */
  indexation?: Record<string, Consumed | undefined>;
  collect?: Consumed;
  others?: Consumed;
}

export interface Consumer {
  key: string;
  name: string;
  color: string;
  /**
   * False for the other providers, true for the consumers with a fixed key.
   */
  details: boolean;
  sumDPU: number;
  dailyDPU: NonNullable<Consumed['dailyConsumptionMonth']>;
}

export type ConsumptionData = ReturnType<typeof buildConsumptionData>;

/**
 * Without a leading "#", like the other colours here.
 */
const PROVIDER_COLORS = ['de3960', '47c4b4', '6AAB7E', '685987', '571818'];

/** At local midnight. */
export const dateOf = ([year, month = 1, day = 1]: readonly (number | string)[]) =>
  new Date(Number(year), Number(month) - 1, Number(day));

/** A day on which the clocks change counts as one. */
export const daysBetween = (first: Date, last: Date) =>
  Math.round((last.getTime() - first.getTime()) / 86_400_000);

/**
 * An empty list gives 0.
 */
export const sumOf = (values: number[]) => values.reduce((sum, value) => sum + value, 0);

/**
 * Gives a list of one or none, so that callers can spread it. A missing sum becomes NaN and drops
 * the consumer just as 0 does; so does a missing list of days, though an empty one is kept.
 */
function consumer(key: string, name: string, color: string, consumed?: Consumed, details = true): Consumer[] {
  const [sumDPU, dailyDPU] = [Number(consumed?.sumConsumptionMonth), consumed?.dailyConsumptionMonth];
  return sumDPU && dailyDPU ? [{ key, name, color, details, sumDPU, dailyDPU }] : [];
}

/**
 * The colour goes by the place among all other providers, before those without consumption drop
 * out: if the first consumed nothing, the second still gets '47c4b4'.
 */
export function getOtherSourceProviders({ indexation }: ConsumptionAnswer): Consumer[] | false {
  if (!indexation) return false;
  const { cairnel: _cloud, localIndexation: _own, ...others } = indexation;
  return Object.entries(others).flatMap(([name, consumed], index) =>
    consumer(name, name, PROVIDER_COLORS[index % PROVIDER_COLORS.length]!, consumed, false),
  );
}

/** Whoever may not see costs sees only what the cloud service bills. */
export function getConsumptionFromJson(data: ConsumptionAnswer): Consumer[] {
  const cloud = consumer('cairnel', T('cairnel'), 'ffbc00', data.indexation?.cairnel);
  if (!isOn(settings.showDPU)) return cloud;
  return [
    ...cloud,
    ...consumer('localIndexation', T('my_sources'), 'a13de8', data.indexation?.localIndexation),
    ...(getOtherSourceProviders(data) || []),
    ...consumer('collect', T('my_collects'), '5e7be5', data.collect),
    ...consumer('others', T('others'), '1eb41e', data.others),
  ];
}

/**
 * Turns the answer into numbers and local dates, which the bar and the chart share. `monthShift`
 * must belong to the month of the answer, because 0 makes `yesterday` the last day.
 */
export function buildConsumptionData(data: ConsumptionAnswer, monthShift: number) {
  const { contract, dates, yesterday } = data;
  const plan = Number(contract.contract_type);
  // Paying as one goes means no limit, even if the answer has a `max_dpu`. A missing or unreadable
  // one also gives 0.
  const maxDPU = plan === 0 ? 0 : Number(contract.max_dpu) || 0;
  const [fromDate, toDate] = [dateOf(dates.fromDate.split('-')), dateOf(dates.toDate.split('-'))];
  const lastDay = monthShift === 0 ? dateOf(yesterday.split('/').toReversed()) : toDate;
  // Both ends count: from 1 to 10 April is 1 + 9 = 10 days. On 1 April, yesterday is 31 March,
  // which gives 1 − 1 = 0.
  const [consumedDays, periodDays] = [1 + daysBetween(fromDate, lastDay), 1 + daysBetween(fromDate, toDate)];
  // On the first of a month there is nothing to go by.
  const doEstim = consumedDays > 0 && consumedDays < periodDays;
  // Carries the daily average on to the whole period: 80 after 10 of 30 days gives 240. Without
  // `doEstim` the sum stays as it is, which also avoids dividing by 0.
  const estimate = (sum: number) => (doEstim ? (sum * periodDays) / consumedDays : sum);
  const consumers = getConsumptionFromJson(data).map((one) => ({ ...one, estimDPU: estimate(one.sumDPU) }));
  // Adds up only the consumers in the list, so without `showDPU` the total, its estimate and
  // `offPlan` rest on the cloud service alone.
  const sumDPU = sumOf(consumers.map((one) => one.sumDPU));
  return {
    plan,
    maxDPU,
    maxDPUColor: 'ff0000',
    fromDate,
    toDate,
    subscriptionDate: contract.subscriptionDate ? dateOf(contract.subscriptionDate.split('-')) : undefined,
    lastDay,
    doEstim,
    consumers,
    estimColor: 'eeeeee',
    sumDPU,
    maxEstim: Math.max(0, ...consumers.map(({ estimDPU }) => estimDPU)),
    offPlan: plan === 1 && sumDPU > maxDPU,
    estimDPU: estimate(sumDPU),
  };
}
