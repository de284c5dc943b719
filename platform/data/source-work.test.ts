/*
 * Checks that the pages about monitoring, consumption, collection and performance agree with one
 * another. Before each test a fresh platform is created and an admin signs in, because one of the
 * tests switches off and deletes sources. The helpers then ask the HTTP routes with that session's
 * cookie, and the tests compare the sums of the answers, not fixed figures.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';
import type { ConsumptionAnswer } from '@classic/mod/monitoring/consumption';
import type { IndexationRow } from '@classic/mod/sources/monitoring/protocol';
import type { DataRow } from '@/corvex/state-modules/modules/roi-sources/rows';
import { createPlatform } from '../platform';
import { sum } from './source-work';

type Rows<Row> = { data: { raws: Row[] } };

let platform: Awaited<ReturnType<typeof createPlatform>>;
let cookie: string;

beforeEach(async () => {
  platform = await createPlatform({ test: true });
  // The header may be one string or a list, so it is flattened first. Only the name and value
  // before the first semicolon are sent back.
  cookie = [(await platform.inject('/sign-in/admin')).headers['set-cookie']].flat()[0]!.split(';')[0]!;
});
afterEach(() => platform.close());

async function post<Answer>(url: string, payload: object = {}): Promise<Answer> {
  const answer = await platform.inject({ method: 'POST', url, payload, headers: { cookie } });
  // The URL is the message of the check, so that a failure tells which of the parallel requests it
  // was.
  expect(answer.statusCode, url).toBe(200);
  return answer.json<Answer>();
}

const ask = async <Payload>(query: string) =>
  (await post<{ YUIParam: Payload }>(`/ajax.php?returnJSON=1&${query}`)).YUIParam;

const consumption = async (shift: number) =>
  (await ask<{ monitoring: ConsumptionAnswer }>(`mod=monitoring&action=getDatas&month_shift=${shift}`))
    .monitoring;

/**
 * Without any indexation the sum is 0, so a month with no providers doesn't fail here.
 */
const indexing = ({ indexation = {} }: ConsumptionAnswer) =>
  sum(Object.values(indexation), (provider) => provider!.sumConsumptionMonth);

/**
 * Dates left out are undefined and vanish from the JSON body, which then asks for the whole
 * history.
 */
const performance = (from?: string, to?: string, criteria = 'source') =>
  post<DataRow[]>('/rest/qiv-monitoring/traversal/criteria', {
    criteria,
    article_from: from,
    article_to: to,
  });

const subjects = async () =>
  (await ask<Rows<Record<string, number>>>('mod=coll&section=monitoring&action=get_monitoring_subject_data'))
    .data.raws;

/**
 * Asks two tables of every server at once. A source listed in several tables must count once, so
 * the rows are keyed: keys 5, 5 and 8 leave two rows.
 */
async function monitored(): Promise<IndexationRow[]> {
  const section = 'mod=sources&section=monitoring';
  const { servers } = await ask<{ servers: { id: number }[] }>(`${section}&action=getServersData`);
  const tables = servers.flatMap(({ id }) =>
    ['active', 'test'].map((test) =>
      ask<Rows<IndexationRow>>(`${section}&action=sub_indexmonitoring&db=${id}&test=${test}`),
    ),
  );
  const rows = (await Promise.all(tables)).flatMap(({ data }) => data.raws);
  return [...new Map(rows.map((row) => [row.key, row])).values()];
}

it('tells the same cost in the consumption, the collection and the performance', async () => {
  const month = await consumption(-1);
  const rows = await performance(month.dates.fromDate, month.dates.toDate);
  const overheads = await ask<{ data: number }>(
    'mod=coll&section=monitoring&action=get_monitoring_overheads_data',
  );
  const collecting = month.collect!.sumConsumptionMonth;
  // Costs are sums of rounded figures, so they may differ by less than 0.05.
  expect(sum(rows, ({ dpu }) => dpu!)).toBeCloseTo(indexing(month), 1);
  expect(sum(rows, ({ dpuFull }) => dpuFull!)).toBeCloseTo(indexing(month) + collecting, 1);
  expect(sum(await subjects(), (row) => row.DPULastMonth!) + overheads.data).toBeCloseTo(collecting, 1);
});

it('adds the monitored sources up to the consumption, also after one was switched off and one deleted', async () => {
  const before = await monitored();
  // On the first of a month, the monitoring still shows the one before.
  const shift = new Date().getUTCDate() === 1 ? -1 : 0;
  const cost = indexing(await consumption(shift));
  expect(sum(before, (row) => row.consumptionDPUMonth!)).toBeCloseTo(cost, 1);
  // Only sources that cost something this month will do: losing a source without cost would go
  // unnoticed. At least two are needed.
  const [one, other] = before.filter((row) => row.consumptionDPUMonth);
  await post('/rest/sources/toggle', { status: 0, ids: [one!.key] });
  await ask(`mod=sources&action=deleteItems&ids=${other!.key}`);
  // The cost measured before both changes stays the yardstick, since work already done must remain
  // counted.
  expect(indexing(await consumption(shift))).toBeCloseTo(cost, 1);
  expect(sum(await monitored(), (row) => row.consumptionDPUMonth!)).toBeCloseTo(cost, 1);
});

it('counts the same documents in the collection and in the performance', async () => {
  const { dates } = await consumption(-1);
  const [rows, month, ever] = await Promise.all([
    subjects(),
    performance(dates.fromDate, dates.toDate),
    performance(),
  ]);
  // Documents are whole numbers, so here the sums must match exactly.
  expect(sum(month, (row) => row.nbDoc_coll!)).toBe(sum(rows, (row) => row.nbDocsLastMonth!));
  expect(sum(ever, (row) => row.nbDoc_coll!)).toBe(sum(rows, (row) => row.nbDocsEpoch!));
  const byScenario = await performance(undefined, undefined, 'scenario');
  expect(sum(byScenario, (row) => row.countArticle!)).toBe(sum(rows, (row) => row.nbDocsEpoch!));
  expect(byScenario.map((row) => row.nbDoc_coll)).toEqual(byScenario.map((row) => row.countArticle));
});
