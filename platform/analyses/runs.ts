/* The life of an analysis: who sees it, and how it is computed, recomputed and cancelled. */
import type { Call } from '../core/call';
import { startOfDay } from '../core/dates';
import { notFound } from '../core/refusal';
import { blankCuration, type Analysis, type AnalysisSearch } from '../data/analyses';
import type { CapturedDocument } from '../data/captured';
import { findDocuments, withParents } from '../domain/documents';

const DAY = 86_400;

/** Long enough to be watched and cancelled, in milliseconds. */
const durationFor = (documents: number) => 4000 + 2 * documents;

export function documentsFor(search: AnalysisSearch, call: Call): CapturedDocument[] {
  const { query, rubrique, language, among } = search;
  const sources = call.table('bouquets').get(search.bouquet)?.sources;
  const from =
    startOfDay(search.from) / 1000 || (Number(search.age) && call.world.now - Number(search.age) * DAY);
  const to = startOfDay(search.to) / 1000 + DAY || Infinity;
  return findDocuments(query, call).filter(
    ({ id, timestamp, lang, source, rubriques }) =>
      timestamp >= from &&
      timestamp < to &&
      (!among || among.includes(id)) &&
      (!language || lang === language) &&
      (!sources || sources.includes(source ?? '')) &&
      (!rubrique || withParents(rubriques, call).includes(rubrique)),
  );
}

/** Nothing runs behind the scenes: a computation whose time has passed ends when somebody looks. */
function settle(analysis: Analysis, call: Call): Analysis {
  const { run } = analysis;
  if (run && run.ends <= Date.now()) {
    const date = Math.floor(run.ends / 1000);
    Object.assign(analysis, { search: run.search, date, documents: undefined, run: undefined });
  }
  if (analysis.date) analysis.documents ??= documentsFor(analysis.search, call).map(({ id }) => id);
  return analysis;
}

export const isListedFor = ({ owner, shared }: Analysis, call: Call) =>
  owner === call.user.id || shared.includes(call.user.id) || call.may('admin');

export const mayManage = ({ owner }: Analysis, call: Call) =>
  call.may('admin') || (call.may('editor') && owner === call.user.id);

/** Whoever sees a topic may follow its charts to their documents. */
const isOnTopic = ({ id }: Analysis, { table }: Call) =>
  table('widgets').find(({ settings }) => settings.nlyzId === id) !== undefined;

export const analysesOf = (call: Call): Analysis[] =>
  call
    .table('analyze')
    .filter((analysis) => isListedFor(analysis, call))
    .map((analysis) => settle(analysis, call));

/** By its own id, or by that of one of its recomputations. */
export function lookUpAnalysis(call: Call, id: string): Analysis | undefined {
  const found = call.table('analyze').find((analysis) => analysis.id === id || analysis.runIds.includes(id));
  return found && (isListedFor(found, call) || isOnTopic(found, call)) ? settle(found, call) : undefined;
}

export function findAnalysis(call: Call, id: string): Analysis {
  const analysis = lookUpAnalysis(call, id);
  if (!analysis) throw notFound();
  return analysis;
}

/** The id by which clients know it just now. */
export const shownId = ({ id, run }: Analysis) => run?.id ?? id;

function start(analysis: Analysis, id: string, search: AnalysisSearch, call: Call): void {
  const starts = Date.now();
  analysis.run = { id, search, starts, ends: starts + durationFor(documentsFor(search, call).length) };
}

export function createAnalysis(call: Call, name: string, search: AnalysisSearch): Analysis {
  const own = { owner: call.user.id, shared: [], date: 0, runIds: [], curation: blankCuration() };
  const analysis = call.table('analyze').add({ name, search, ...own });
  start(analysis, analysis.id, search, call);
  return analysis;
}

/** Its former result holds until the new one is there. */
export function recompute(call: Call, analysis: Analysis, search = analysis.search): void {
  const table = call.table('analyze');
  // Only to take a number that no analysis will have.
  const { id } = table.add(analysis);
  table.remove(id);
  analysis.runIds.push(id);
  start(analysis, id, search, call);
}

export function cancel(analysis: Analysis): void {
  analysis.run = undefined;
}

/** In per cent, and in seconds. */
export function progressOf({ run }: Analysis): { progress: number; remainingTime: number } {
  if (!run) return { progress: 100, remainingTime: 0 };
  const left = run.ends - Date.now();
  return {
    progress: Math.floor(100 * (1 - left / (run.ends - run.starts))),
    remainingTime: Math.ceil(left / 1000),
  };
}
