/* What the pages about the work of sources share. */
import type { IndexationData, IndexationRow } from '@classic/mod/sources/monitoring/protocol';
import type { ClassicAnswer } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { notFound } from '../../core/refusal';
import {
  dateOfDay,
  dayNumber,
  domainsOf,
  firstOfMonth,
  shownDay,
  total,
  watchedSources,
  type WatchedSource,
} from '../../data/source-work';
import { OWN_SERVER, serverOf, sourceTypes, type CollectedSource } from '../../data/sources';
import type { Widget } from '../../data/widgets';
import { js, script } from './script';

/** The last day whose figures are complete. */
export const yesterdayOf = ({ world }: Call) => dayNumber(world.now) - 1;

/**
 * A mode without an entry in `sourceTypes` is shown by its raw name.
 */
export function modeName(call: Call, { mode }: CollectedSource): string {
  const type = sourceTypes[mode];
  return type ? call.say(type.label) : mode;
}

export const isScript = ({ mode }: CollectedSource) => mode === 'script';

/** The server that a request names, with those of its sources that are read into the index that it names. */
export function askedServer(call: Call, id: number | string = call.asked.text('db')) {
  // An unknown server ends the request here, so the callers can rely on `server`.
  const server = serverOf(id);
  if (!server) throw notFound();
  // This is read from the request even when the caller passes the id itself. It makes no
  // difference to the sources of a `saas` server, which are listed whether they are being tested
  // or not.
  const isTest = ['1', 'test'].includes(call.asked.text('test'));
  const day = yesterdayOf(call);
  // One that is switched off shows for as long as it is on the month's bill.
  const own = watchedSources(call.data).filter(
    (source) =>
      source.serverId === server.id &&
      (source.status === 1 || total([source], 'dpu', firstOfMonth(day), day) > 0),
  );
  // Scripts are split off before the test index is considered, so `scripts` holds all of them for
  // either index.
  const sources = own.filter(
    (source) => !isScript(source) && (server.saas || Boolean(source.testing) === isTest),
  );
  return { server, isTest, sources, scripts: own.filter(isScript) };
}

/** The last three days against the week before them. */
function trendOf(source: WatchedSource, day: number): number {
  // Both sums become daily averages, over 7 and over 3 days, before they are compared. With 70 in
  // the week and 36 in the last three days the ratio is 12 to 10, or 1.2. It passes three of the
  // four limits, which gives a trend of 1. The result runs from -2 to 2, and a source without
  // anything in that week gets 0.
  const before = total([source], 'indexed', day - 9, day - 3) / 7;
  const ratio = before ? total([source], 'indexed', day - 2, day) / 3 / before : 1;
  return [0.4, 0.85, 1.15, 1.8].filter((limit) => ratio > limit).length - 2;
}

export function indexationRow(call: Call, source: WatchedSource): IndexationRow {
  const { id, name, mode, deleted, trouble } = source;
  const day = yesterdayOf(call);
  // Every sum ends yesterday. Starting from `day` gives that day alone, starting from 0 everything
  // up to it.
  const of = (figure: Parameters<typeof total>[1], first: number) => total([source], figure, first, day);
  // The row shows the number of domains if there are several, but the domain itself if there is
  // just one.
  const domains = domainsOf(source);
  // An error gives 2, any other trouble 1, and none 0. The message below carries the same number.
  const status = trouble ? (trouble.isError ? 2 : 1) : 0;
  return {
    src_name: name,
    key: id,
    sourceid: id,
    src_mode: deleted ? 'deleted' : mode,
    mode: modeName(call, source),
    nbdom: domains.length > 1 ? domains.length : domains[0],
    status,
    since: trouble && dateOfDay(trouble.since).getTime(),
    messages: trouble
      ? [{ status, message: call.say(trouble.reason), nb_occurs: of('errors', trouble.since) }]
      : [],
    trend: trendOf(source, day),
    indx_day: of('indexed', day),
    indx: of('indexed', 0),
    fail: of('errors', 0),
    work: trouble ? of('errors', trouble.since) : 0,
    consumptionDPU: of('dpu', day),
    consumptionDPUMonth: of('dpu', firstOfMonth(day)),
    consumptionDPUBegin: of('dpu', 0),
  };
}

/**
 * The month is the day's text without its first three characters, so it depends on `shownDay`
 * starting with two digits and a separator.
 */
export function indexationOf(call: Call, raws: IndexationRow[]): IndexationData {
  const date = shownDay(yesterdayOf(call));
  return { raws, globalData: { date, dateMonthStat: date.slice(3) } };
}

/** The widget that shows the platform's own server. */
export function monitoringBox(call: Call, { id }: Widget): ClassicAnswer {
  const data = indexationOf(
    call,
    askedServer(call, OWN_SERVER).sources.map((source) => indexationRow(call, source)),
  );
  return {
    jsFiles: ['scripts/qivMonitoring.js'],
    html: html`${script(js`MonitoringIndexation.monitoringInSpaceModule(${data}, false, ${id})`)}`,
  };
}
