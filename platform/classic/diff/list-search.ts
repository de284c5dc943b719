import type { Call } from '../../core/call';
import { asText, isRecord, type FormValues } from '../../core/form';
import { Query } from '../../core/query';
import type { ResourceName } from '../../core/resource';
import { textQuery } from '../../core/text-query';
import type { CapturedDocument } from '../../data/captured';
import { scenarioOf } from '../../data/collection';
import type { User } from '../../data/types';
import { domainOf, inPeriod, relevanceOf, searchedText, withParents } from '../../domain/documents';
import { withNamesOfToday } from '../../domain/hashtag-uses';
import { words } from '../../core/words';

/* Which documents the validation list holds, and in which order. */

type Test = (document: CapturedDocument) => boolean;

export const DOC_TYPES = {
  0: { name: words('All types', 'Tous les types'), kind: undefined },
  1: { name: words('Syntheses', 'Synthèses'), kind: 'synthesis' },
  2: { name: words('Articles', 'Articles'), kind: 'article' },
  3: { name: words('Posts', 'Messages'), kind: 'tweet' },
};

const SORTS: Record<string, (one: CapturedDocument, other: CapturedDocument) => number> = {
  date_article: (one, other) => one.timestamp - other.timestamp,
  date_collect: (one, other) => one.datetimeCapitalize - other.datetimeCapitalize,
  relevance: (one, other) => (relevanceOf(one) ?? 0) - (relevanceOf(other) ?? 0),
  title: (one, other) => one.title.localeCompare(other.title),
};

export function storedFilters({ preferences }: User): FormValues {
  try {
    const stored: unknown = JSON.parse(asText(preferences.diff?.diff_search_filters));
    return isRecord(stored) ? stored : {};
  } catch {
    return {};
  }
}

const PERIOD = ['sliderValue', 'archiveFromValue', 'archiveToValue', 'archiveSinceValue'];

/** The period isn't among the stored filters: it lasts as long as the session. */
const periods = new WeakMap<User, Record<string, string>>();

export const periodOf = (user: User) => periods.get(user) ?? {};

/** What is chosen in the trees: its names in the stored filters and in a search, and where it comes from. */
const CHOSEN = [
  ['section', 'id_rubrique', 'rubriques'],
  ['scenario', 'scenario', 'scenarios'],
  ['source', 'source', 'sources'],
  ['bookmark', '_CF_select_bouquet', 'bouquets'],
] as const;

/** Whether something chosen hasn't been deleted since; "0" is a whole tree. */
const isThere = (name: ResourceName, id: string, call: Call) =>
  ['', '0'].includes(id) || call.matching(name, call.table(name).all(), new Query({ id })).length > 0;

/** Whether something in the filters of the person's chips was renamed or deleted since they were stored. */
export function renewFilters(call: Call): boolean {
  const { preferences } = call.user;
  const stored = storedFilters(call.user);
  const chosen = CHOSEN.map(([type, , name]) => {
    const [value, isKept] = [stored[type], (id: unknown) => isThere(name, asText(id), call)];
    return [type, Array.isArray(value) ? value.filter(isKept) : isKept(value) ? value : undefined];
  });
  const filters = JSON.stringify({ ...stored, ...Object.fromEntries(chosen) });
  const diff_search_filters = withNamesOfToday(filters, call);
  if (diff_search_filters === JSON.stringify(stored)) return false;
  preferences.diff = { ...preferences.diff, diff_search_filters };
  return true;
}

/** The search that the person's chips stand for. */
function storedSearch({ user }: Call): Query {
  const stored = storedFilters(user);
  const { section, status, docType, bookmark, pertinence, ...same } = stored;
  const texts = new Query(stored);
  const [words, hashtags] = [texts.texts('query').join(' '), texts.texts('hashtagQuery').join(' OR ')];
  return new Query({
    ...same,
    ...periodOf(user),
    id_rubrique: section,
    cx_status: status,
    doc_type: docType,
    _CF_select_bouquet: bookmark,
    _CF_pertinence: pertinence,
    include_subsections: user.preferences.diff?.include_subsections ?? 1,
    req: hashtags ? `(${words}) ,${hashtags}` : words,
  });
}

function askedSearch(call: Call): Query {
  const { asked, user } = call;
  // Also when a tab begins anew with the place that it showed.
  if (asked.has('sliderValue'))
    periods.set(user, Object.fromEntries(PERIOD.map((name) => [name, asked.text(name)])));
  if (!asked.has('cx_status') || asked.text('section') === 'init_validate') return storedSearch(call);
  return asked.with(periodOf(user));
}

/**
 * A search brings all its values. Any other request, and the page's start, show the stored one. What was deleted since
 * has no chip, and must not filter unseen.
 */
export function searchOf(call: Call): Query {
  const search = askedSearch(call);
  const chosen = CHOSEN.map(([, field, name]) => [
    field,
    search.list(field).filter((id) => isThere(name, id, call)),
  ]);
  return search.with(Object.fromEntries(chosen));
}

function wordsTest(search: Query, call: Call): Test {
  const [words = '', hashtags = ''] = (search.texts('req')[0] ?? '').split(/(?:^|\s),(?=[#(]|NOT\b)/);
  const tests = [words, hashtags]
    .filter((text) => /\w/.test(text))
    .map((text) => textQuery(withNamesOfToday(text, call)));
  const field = search.text('sfield');
  return (document) =>
    tests.every((test) => {
      const text = searchedText(document, call);
      if (field === 'title') return test({ ...text, summary: '', body: '' });
      return test(field === 'summary' ? { ...text, title: '', body: '' } : text);
    });
}

function periodTest(search: Query, { world }: Call): Test {
  const seconds = (name: string) => String((search.number(name) ?? 0) / 1000 || '');
  const isOwn = search.text('sliderValue') === 'advanced';
  const bounds = { archiveFromValue: seconds('archiveFromValue'), archiveToValue: seconds('archiveToValue') };
  return inPeriod(new Query(isOwn ? bounds : { sliderValue: search.text('sliderValue') }), world.now);
}

export function findInList(search: Query, call: Call): CapturedDocument[] {
  /** Holds when nothing is asked of that field, or one of the document's values is. */
  const has = (name: string, values: (document: CapturedDocument) => string[], none = '0'): Test => {
    const wanted = search.list(name).filter((value) => value !== none);
    return (document) => wanted.length === 0 || values(document).some((value) => wanted.includes(value));
  };
  const isOn = (box: string, test: Test): Test => (search.text(box) ? test : () => true);
  const withBranches = search.flag('include_subsections');
  const bouquets = call.table('bouquets').all();
  const [domain, relevance] = [
    // People paste addresses, too.
    search
      .text('domain')
      .trim()
      .toLowerCase()
      .replace(/^(\w+:\/\/)?(www\.)?|\/.*$/g, ''),
    search.number('_CF_pertinence') ?? 0,
  ];
  const tests: Test[] = [
    ({ status }) => status !== 'trash',
    has('cx_status', ({ status }) => [status], 'all'),
    has('doc_type', ({ docType }) =>
      Object.entries(DOC_TYPES).flatMap(([code, { kind }]) => (kind === docType ? code : [])),
    ),
    has('id_rubrique', ({ rubriques }) => (withBranches ? withParents(rubriques, call) : rubriques)),
    has('scenario', (document) => [scenarioOf(document)]),
    has('source', ({ source }) => [source ?? '']),
    has('cx_author', ({ user }) => [user]),
    has('lang', ({ lang }) => [lang]),
    has('_CF_select_bouquet', ({ source }) =>
      bouquets.filter(({ sources }) => sources.includes(source ?? '')).map(({ id }) => id),
    ),
    isOn('chk_rel', (document) => (relevanceOf(document) ?? 0) >= relevance),
    isOn(
      'chk_truth',
      has('_CF_preuve', ({ truth }) => [String(truth)], ''),
    ),
    isOn(
      'chk_mood',
      has('_CF_mood', ({ mood }) => [String(mood)]),
    ),
    (document) => !domain || domainOf(document).includes(domain),
    periodTest(search, call),
    wordsTest(search, call),
  ];
  return call.table('capitalized-documents').filter((document) => tests.every((test) => test(document)));
}

export function orderOf(search: Query) {
  const asked = search.text('cx_filter');
  return {
    field: Object.hasOwn(SORTS, asked) ? asked : 'date_article',
    way: search.text('order_by') === 'asc' ? 'asc' : 'desc',
  };
}

function sortedList(search: Query, call: Call): CapturedDocument[] {
  const { field, way } = orderOf(search);
  return findInList(search, call).toSorted(
    (one, other) => SORTS[field]!(one, other) * (way === 'asc' ? 1 : -1),
  );
}

const sizeOf = (search: Query) => Math.min(Math.max(search.number('nb_docs') || 20, 1), 200);

/**
 * The page that begins with what comes after these documents. Some may have left the list since it was drawn, and
 * those behind them have moved up: then it is the same page again.
 */
export function pageAfter(shown: string[], call: Call): number {
  const search = searchOf(call);
  const passed = sortedList(search, call).findLastIndex(({ id }) => shown.includes(id)) + 1;
  return Math.floor(passed / sizeOf(search)) + 1;
}

/** Where these documents stand in what the search finds now: those that have left it don't count. */
export function placeInList(shown: string[], call: Call) {
  const found = sortedList(searchOf(call), call);
  const isShown = ({ id }: CapturedDocument) => shown.includes(id);
  return {
    first: Math.max(found.findIndex(isShown), 0),
    count: found.filter(isShown).length,
    total: found.length,
  };
}

/** One page of what a search finds; the last one where the asked one is gone. */
export function pageOfList(search: Query, call: Call) {
  const found = sortedList(search, call);
  const size = sizeOf(search);
  const pages = Math.max(1, Math.ceil(found.length / size));
  const page = Math.min(Math.max(search.number('pg') ?? 1, 1), pages);
  const documents = found.slice((page - 1) * size, page * size);
  return { documents, all: found, total: found.length, size, page, pages };
}
