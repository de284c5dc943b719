/* What the scenarios do, and what that has brought and cost. */
import type { Call } from '../core/call';
import { foldText } from '../core/fold-text';
import { textQuery } from '../core/text-query';
import type { CapturedDocument } from '../data/captured';
import { scenarioOf, subscribersAmong, type Scenario, type Subject } from '../data/collection';
import { EFFORT } from '../data/source-work';
import { searchedText } from '../domain/documents';
import { take } from './take';

const DAY = 86_400;

const TERM_WEIGHT = 40;

/** From a moment up to, and without, another one. */
export type Period = [from: number, to: number];

export const EVER: Period = [0, Infinity];

/**
 * Keyed by the data object, so that calls on the same data get the same account, and the entry can
 * go when that data does.
 */
const accounts = new WeakMap<Call['data'], { id: string; name: string }>();

/** The one that holds all subscriptions. */
export function accountOf({ data }: Call) {
  if (!accounts.has(data)) accounts.set(data, { id: '1', name: 'Head office' });
  return accounts.get(data)!;
}

export const subscribers = ({ table }: Call) => subscribersAmong(table('users').all());

/**
 * Zero still counts as active; only a negative value takes a subject out of the list.
 */
export const subjectsOf = ({ table }: Call, person: string) =>
  table('subjects').filter(({ subscriber, active }) => subscriber === person && active >= 0);

export const scenariosOf = ({ table }: Call, { id }: Pick<Subject, 'id'>) =>
  table('scenarios').filter(({ subject, active }) => subject === id && active >= 0);

export const broughtBy = ({ table }: Call, { id }: Scenario): CapturedDocument[] =>
  table('capitalized-documents').filter((document) => scenarioOf(document) === id);

/**
 * The start of the current day in UTC, in seconds: a clock at 200,000 gives 200,000 − 27,200 =
 * 172,800.
 */
export const midnight = ({ world }: Call) => world.now - (world.now % DAY);

function figuresOf(call: Call, scenario: Scenario, [from, to]: Period) {
  const today = midnight(call);
  const documents = broughtBy(call, scenario).filter(
    ({ datetimeCapitalize: time }) => time >= from && time < to,
  );
  // Nightly runs are computed, not recorded: the period is cut to the stretch of `nights` days
  // that ends at today's midnight. With ten nights and a period that starts seven days before
  // midnight and has no end, seven remain. Without an overlap the outer `max` gives 0.
  const nights = Math.max(0, Math.min(to, today) - Math.max(from, today - scenario.nights * DAY)) / DAY;
  // Runs by hand carry no date, so they count in full for a period that reaches past midnight, and
  // not at all for one that ends there or earlier.
  const nbExec = Math.round(nights) + (to > today ? scenario.runsByHand : 0);
  // An empty list stands for all sources, as it does in `runScenario`.
  const asked = scenario.sources.length || call.world.sources.length;
  return {
    nbExec,
    nbDocs: documents.length,
    docsToProcess: documents.filter(({ status }) => status === 'collect').length,
    effort: nbExec * asked * EFFORT.source + documents.length * EFFORT.document,
  };
}

export type Figures = ReturnType<typeof figuresOf>;

export function sumOf(call: Call, scenarios: Scenario[], period: Period): Figures {
  const each = scenarios.map((scenario) => figuresOf(call, scenario, period));
  const sum = (name: keyof Figures) => each.reduce((total, figures) => total + figures[name], 0);
  return {
    nbExec: sum('nbExec'),
    nbDocs: sum('nbDocs'),
    docsToProcess: sum('docsToProcess'),
    effort: sum('effort'),
  };
}

/** In percent: the document's own weight, moved by each weighted term that it holds. */
function scoreOf(call: Call, { strong, weak }: Scenario, document: CapturedDocument): number {
  const text = searchedText(document, call);
  // A quoted phrase is one term; elsewhere spaces and commas part them, so `"green deal", tax`
  // holds two.
  const met = (terms: string) =>
    (terms.match(/"[^"]+"|[^\s,]+/g) ?? []).filter((term) => textQuery(term)(text)).length;
  // A weight of 50 with one strong and two weak terms met gives 50 + 40 × (1 − 2) = 10.
  return Math.min(100, Math.max(0, document.weight + TERM_WEIGHT * (met(strong) - met(weak))));
}

/** Brings what a scenario finds in the index, and the platform doesn't hold yet, to its subject's section. */
export function runScenario(call: Call, scenario: Scenario, section: string): number {
  const own = call.table('capitalized-documents').all();
  const held = new Set(own.map(({ origin }) => origin));
  const titles = new Set(own.map(({ title }) => foldText(title)));
  // It notes the title as it answers, so it has to stay the last filter: a document that a later
  // one turned down would still block others of the same title.
  const isFirstOfTitle = ({ title }: CapturedDocument) =>
    !titles.has(foldText(title)) && titles.add(foldText(title));
  const matches = textQuery(scenario.exhaustive ? '' : scenario.containing);
  const found = call
    .table('indexed-documents')
    .filter(({ id }) => !held.has(id))
    .filter(({ source }) => scenario.sources.length === 0 || scenario.sources.includes(source ?? ''))
    .filter((document) => matches(searchedText(document, call)))
    .filter((document) => scenario.exhaustive || scoreOf(call, scenario, document) >= scenario.threshold)
    .filter((document) => !scenario.deduplication || isFirstOfTitle(document))
    .slice(0, scenario.maxDocuments);
  // `take` would set the status 'prop'; with 'collect' the documents count as still to process in
  // `figuresOf`.
  for (const { id } of found)
    take(call, id, { rubriques: [section] }, { status: 'collect', broughtBy: scenario.id });
  // Counted even when nothing was found, but not when a `take` throws.
  scenario.runsByHand += 1;
  return found.length;
}
