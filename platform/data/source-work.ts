/*
 * What reading each source brought and cost, day by day. It is worked out from the documents that were kept, and
 * every page about monitoring or consumption adds up these same days.
 */
import type { Data } from '../core/data';
import { words, type Words } from '../core/words';
import type { CapturedDocument } from './captured';
import { scenarioOf, type Scenario } from './collection';
import { Dice } from './dice';
import { createSources, type CollectedSource } from './sources';

/** How much work it is to ask one source once, and to take one document in. */
export const EFFORT = { source: 0.01, document: 0.25 };

export const DAY = 86_400;
/** The days that the platform has figures of, unless a source's documents are older. */
const HISTORY = 400;

/** A day is counted from 1970. */
export const dayNumber = (seconds: number) => Math.floor(seconds / DAY);
export const dateOfDay = (day: number) => new Date((day + 0.5) * DAY * 1000);
export const isoDay = (day: number) => dateOfDay(day).toISOString().slice(0, 10);
export const shownDay = (day: number) => isoDay(day).split('-').toReversed().join('/');
export const firstOfMonth = (day: number, shift = 0) =>
  dayNumber(Date.UTC(dateOfDay(day).getUTCFullYear(), dateOfDay(day).getUTCMonth() + shift) / 1000);

export const rounded = (value: number) => Math.round(value * 100) / 100;
export const sum = <T>(items: readonly T[], value: (item: T) => number) =>
  rounded(items.reduce((total, item) => total + value(item), 0));

export interface Work {
  day: number;
  /** Documents, or the queries of a script. */
  indexed: number;
  /** Those that a scenario took. */
  collected: number;
  kept: CapturedDocument[];
  errors: number;
  dpu: number;
  /** What collecting from them cost. */
  collectDpu: number;
}

export interface Trouble {
  isError: boolean;
  since: number;
  reason: Words;
}

export interface WatchedSource extends CollectedSource {
  deleted: boolean;
  trouble?: Trouble;
  /** The oldest first, up to today. */
  days: Work[];
}

const ERRORS = [
  words('The site answers "403 Forbidden"', 'Le site répond « 403 Interdit »'),
  words('The certificate has expired', 'Le certificat a expiré'),
  words('The address leads nowhere (404)', 'L’adresse ne mène à rien (404)'),
];
const WARNINGS = [
  words('Some pages took too long to answer', 'Des pages ont mis trop de temps à répondre'),
  words('Some articles have no date', 'Des articles n’ont pas de date'),
];
const SWITCHED_OFF = words('The source is switched off', 'La source est désactivée');

/** A source can only have failed since the last document that came from it. */
function troubleOf({ id, dormant }: CollectedSource, lastKept: number, today: number): Trouble | undefined {
  const number = Number(id);
  if (dormant || number % 5 !== 1 || !Number.isFinite(lastKept)) return undefined;
  const isError = lastKept < today - 1;
  const reasons = isError ? ERRORS : WARNINGS;
  return {
    isError,
    since: isError ? lastKept + 1 : today - 2 - (number % 7),
    reason: reasons[number % reasons.length]!,
  };
}

function watch(
  source: CollectedSource,
  documents: CapturedDocument[],
  scenarios: Scenario[],
  today: number,
  deleted: boolean,
): WatchedSource {
  const keptOn = groupBy(documents, ({ datetimeCapitalize }) => dayNumber(datetimeCapitalize));
  const lastKept = Math.max(...keptOn.keys());
  const first = Math.min(Math.max(today - HISTORY, dayNumber(source.creation)), ...keptOn.keys());
  const trouble = troubleOf(source, lastKept, today);
  const asking = scenarios.filter(({ sources }) =>
    sources.length > 0 ? sources.includes(source.id) : source.mode !== 'script',
  );
  const own = new Dice(Number(source.id) * 7919);
  const [pace, price] = [own.between(3, 40), source.mode === 'script' ? 0 : own.between(4, 16) / 100];
  const days = Array.from({ length: Math.max(0, today - first + 1) }, (_, index): Work => {
    const day = first + index;
    const dice = new Dice(Number(source.id) * 100_003 + day);
    const kept = keptOn.get(day) ?? [];
    const isTroubled = trouble !== undefined && day >= trouble.since;
    const isSilent =
      (isTroubled && trouble.isError) ||
      // What somebody switches today doesn't change the days before.
      (day < today ? source.dormant && day > lastKept : source.status !== 1) ||
      day * DAY < source.creation;
    const isWeekend = [0, 6].includes(dateOfDay(day).getUTCDay());
    const read = isSilent ? 0 : Math.round(pace * (0.5 + dice.roll()) * (isWeekend ? 0.6 : 1));
    const [indexed, collected] = [read + kept.length, kept.filter(scenarioOf).length];
    const asked = asking.filter(({ nights }) => day < today && day >= today - nights).length;
    const errors = isTroubled ? dice.between(2, 9) : Number(!isSilent && dice.chance(0.04));
    return {
      day,
      indexed,
      collected,
      kept,
      errors,
      dpu: rounded((indexed + errors) * price),
      collectDpu: rounded(asked * EFFORT.source + collected * EFFORT.document),
    };
  });
  const since = source.dormant ? Math.min(today, Math.max(first, lastKept + 1)) : today;
  return {
    ...source,
    deleted,
    days,
    trouble: source.status === 1 ? trouble : { isError: false, since, reason: SWITCHED_OFF },
  };
}

export function groupBy<T, Key>(items: readonly T[], keyOf: (item: T) => Key): Map<Key, T[]> {
  const groups = new Map<Key, T[]>();
  for (const item of items) {
    const key = keyOf(item);
    if (!groups.has(key)) groups.set(key, []);
    groups.get(key)!.push(item);
  }
  return groups;
}

/** All sources; a deleted one stays for as long as documents of it do. */
export function watchedSources(data: Data): WatchedSource[] {
  const documents = groupBy(data.table('capitalized-documents').all(), ({ source }) => source);
  const sources = data.table('sources');
  const gone = createSources(data.world).filter(({ id }) => documents.has(id) && !sources.get(id));
  return [...sources.all(), ...gone].map((source) =>
    watch(
      source,
      documents.get(source.id) ?? [],
      data.table('scenarios').all(),
      dayNumber(data.world.now),
      gone.includes(source),
    ),
  );
}

export function between({ days }: WatchedSource, first: number, last = first): Work[] {
  const place = (day: number) => Math.max(0, day - (days[0]?.day ?? 0));
  return days.slice(place(first), place(last + 1));
}

/** A figure of some sources over some days. */
export const total = (
  sources: WatchedSource[],
  figure: Exclude<keyof Work, 'day' | 'kept'>,
  first: number,
  last = first,
) => sum(sources, (source) => sum(between(source, first, last), (work) => work[figure]));

/** The web domains that a source is read on; the first one is the largest. */
export function domainsOf({ id, url }: CollectedSource): string[] {
  const host = URL.canParse(url) ? new URL(url).hostname.replace(/^www\./, '') : '';
  return host
    ? ['', 'news.', 'archive.'].slice(0, Number(id) % 4 === 3 ? 3 : 1).map((part) => part + host)
    : [];
}

/** One of `count` parts of a whole number, which add up to it. */
export const partOf = (whole: number, index: number, count: number) =>
  index === 0 ? whole - (count - 1) * Math.floor(whole / (count + 1)) : Math.floor(whole / (count + 1));
