/*
 * Searches documents, counts what was found, and prepares or changes their texts.
 * `searchDocuments` first narrows the rows by trash, period and words, then leaves the other
 * filters to `call.list` and, where statistics were asked for, corrects the counts of the filtered
 * properties. Filters and statistics both draw on `facets`, so a property is counted by the same
 * values by which it is filtered. The folded texts for searching are kept in `searched`, which all
 * calls share. The last methods deal with single documents: `keepTranslations` has to run before a
 * document's own text changes, since it fills gaps from the text as it stands.
 */
import { Consts } from '@/consts';
import type { Call } from '../core/call';
import { foldText } from '../core/fold-text';
import { pictureAddress } from '../core/picture';
import type { Query } from '../core/query';
import type { Definition } from '../core/resource';
import { parseQuery, testOf, type QueryPart, type SearchedText } from '../core/text-query';
import { words } from '../core/words';
import type { ActivityEntry } from '../data/activity';
import { tableOf } from '../data/bases';
import type { CapturedDocument } from '../data/captured';
import type { DocumentText } from '../data/types';
import { withNamesOfToday } from './hashtag-uses';
import { nameOfPerson } from './people';
import { CUSTOM_DAYS, isNewToSearch, rememberSearch } from './saved-searches';
import { worldToday } from './world-today';

/** Resources whose rows are documents. */
type DocumentResource = 'capitalized-documents' | 'indexed-documents';

export const IN_TRASH = words('This document is in the trash.', 'Ce document est dans la corbeille.');

/**
 * In seconds, like the timestamps of the documents.
 */
const DAY = 86_400;

const PERIODS: Record<string, number> = {
  oneDay: DAY,
  oneWeek: 7 * DAY,
  oneMonth: 31 * DAY,
  twoMonth: 62 * DAY,
  custom: CUSTOM_DAYS * DAY,
  sixMonth: 183 * DAY,
  oneYear: 366 * DAY,
  twoYear: 731 * DAY,
};

/** A property by which lists are filtered and counted. */
interface Facet {
  /** Its name in the statistics. */
  statistic: string;
  /** 0 or -1 stands for none. */
  values(document: CapturedDocument, call: Call): (string | number)[];
  /**
   * Without a label, or when it yields `undefined`, the key itself is shown, and an empty text for
   * 0.
   */
  label?(value: string, call: Call): string | undefined;
}

export const domainOf = ({ url }: { url: string }) =>
  URL.canParse(url) ? new URL(url).hostname.replace(/^www\./, '') : '';

/** A source that was deleted keeps its name on what it has brought. */
export const nameOfSource = (id: string | null, { table, world }: Call): string | undefined =>
  table('sources').get(id)?.name ?? world.sources.find((source) => source.id === id)?.name;

/** What an editor has written comes first. */
export const sourceNameOf = ({ source, sourceName }: CapturedDocument, call: Call): string =>
  sourceName || (nameOfSource(source, call) ?? '');

/**
 * The mean of the votes to one decimal: 4, 5 and 5 give 14 / 3, shown as 4.7. Without votes it is
 * null, which callers replace by a number of their own.
 */
export function relevanceOf({ votes }: CapturedDocument): number | null {
  const scores = Object.values(votes);
  const sum = scores.reduce((total, score) => total + score, 0);
  return scores.length ? Math.round((sum / scores.length) * 10) / 10 : null;
}

/**
 * Sections come with all their ancestors, each once even if several sections share it. The climb
 * ends where a parent has no row, so the parents must never form a circle.
 */
export function withParents(ids: string[], { table }: Call): string[] {
  const all = new Set<string>();
  for (const id of ids) {
    for (let step = table('rubriques').get(id); step; step = table('rubriques').get(step.parentId))
      all.add(step.id);
  }
  return [...all];
}

/** The kind of a file, as the filter names it. */
const fileKind = (mimeType: string) =>
  Consts.ARRAY_FILTER_FILETYPE.find((kind) => mimeType.includes(kind)) ??
  (mimeType === 'text/csv' ? 'xls' : 'txt');

/**
 * The keys become the names of filters, as in "filter.language"; `statistic` is the name in the
 * answer and must differ for each entry, or one count would overwrite another.
 */
const facets: Record<string, Facet> = {
  author: {
    statistic: 'qiv:userid',
    // Goes by the account that the document belongs to, not by the name of its writer.
    values: ({ user }) => [user],
    label: nameOfPerson,
  },
  doctype: { statistic: 'doc_type', values: ({ docType }) => [docType] },
  domain: { statistic: 'qiv:server', values: (document) => [domainOf(document) || 0] },
  filetype: {
    statistic: 'att_type',
    // A document without such attachments yields no value at all, so it isn't counted here, unlike
    // one without hashtags, which counts under 0.
    values: ({ id }, { table }) =>
      table('attachments')
        .filter(({ article, master }) => article === id && !master)
        .map(({ mimeType }) => fileKind(mimeType)),
  },
  hashtagIds: {
    statistic: 'tt:hashtag',
    values: ({ hashtags }) => (hashtags.length ? hashtags : [0]),
    label: (id, { table }) => table('hashtags').get(id)?.value,
  },
  language: { statistic: 'qiv:language', values: ({ lang }) => [lang] },
  pertinence: {
    statistic: 'pertinence',
    // A mean of 4.7 falls under 5; documents without votes fall under -1 and so stay apart from
    // those rated 0.
    values: (document) => [Math.round(relevanceOf(document) ?? -1)],
  },
  rubrique: {
    statistic: 'rubrique',
    // A document in a subsection also counts for the sections above it, so filtering by a parent
    // finds it.
    values: ({ rubriques }, call) => (rubriques.length ? withParents(rubriques, call) : [0]),
    label: (id, { table }) => table('rubriques').get(id)?.name,
  },
  scenario: { statistic: 'qiv:scenarioid', values: () => [0] },
  source: {
    statistic: 'sourcekey',
    values: ({ source }) => [source ?? 0],
    label: nameOfSource,
  },
  status: { statistic: 'statut', values: ({ status }) => [status] },
  truth: { statistic: 'preuve', values: ({ truth }) => [truth] },
};

/**
 * Values are compared as texts because the query brings texts while some values are numbers: "0"
 * finds the documents that have none. One match is enough.
 */
const hasValue = (name: string) => (document: CapturedDocument, wanted: string[], call: Call) =>
  facets[name]!.values(document, call).some((value) => wanted.includes(String(value)));

/** What lists of documents can be restricted to and ordered by. */
export const documentSearch = {
  filters: {
    ...Object.fromEntries(Object.keys(facets).map((name) => [`filter.${name}`, hasValue(name)])),
    // "all" lets every status pass here, but `searchDocuments` has already left out the trash
    // unless "trash" itself is in the list.
    status: (document, wanted, call) => wanted.includes('all') || hasValue('status')(document, wanted, call),
    // The client writes some kinds short: "syn".
    'filter.doctype': ({ docType }, wanted) => wanted.some((value) => docType.startsWith(value)),
    'filter.hashtag'({ hashtags }, wanted, call) {
      // Hashtags are asked for by name with the leading "#", not by id. Names are brought up to
      // date first, and then compared with the names in the table.
      const names = wanted.map((name) => withNamesOfToday(name, call));
      return hashtags.some((id) => names.includes(`#${call.table('hashtags').get(id)?.value}`));
    },
    'filter.myContrib': ({ user }, [wanted], call) => (user === call.user.id) === (wanted === 'true'),
    only_new: isNewToSearch,
    from_newsletter: ({ datetimeCapitalize }, [date]) => datetimeCapitalize > Number(date),
  },
  sorts: {
    dateArticle: ({ timestamp }) => timestamp,
    // Documents without votes rank like those with a mean of 0.
    relevance: (document) => relevanceOf(document) ?? 0,
    // Negated, so that the latest document has the smallest value.
    newest: ({ timestamp }) => -timestamp,
  },
  // Whoever looks for words finds the latest first, among them what he has just written.
  order: (query) => query.list('q').length > 0 && 'newest',
  // Counted only on request, since each property means another walk through the documents. A
  // filter that is no facet simply gets no label.
  extra: (documents, call) =>
    call.query.flag('with_stats')
      ? {
          extra: {
            stats: statistics(documents, call),
            ...rememberSearch(documents, call, (filter, value) => facets[filter]?.label?.(value, call)),
          },
        }
      : {},
} satisfies Partial<Definition<CapturedDocument>>;

function statistics(documents: CapturedDocument[], call: Call): Record<string, unknown> {
  const stats: Record<string, unknown> = {};
  for (const facet of Object.values(facets)) stats[facet.statistic] = countFacet(facet, documents, call);
  return { ...stats, concepts: concepts(documents, call) };
}

function countFacet({ statistic, values, label }: Facet, documents: CapturedDocument[], call: Call) {
  const counts = new Map<string | number, number>();
  // The set makes a document count once for each value: two attachments of the same kind add 1,
  // not 2.
  for (const value of documents.flatMap((document) => [...new Set(values(document, call))])) {
    counts.set(value, (counts.get(value) ?? 0) + 1);
  }
  // The most frequent come first; equal counts keep the order in which they were met.
  return [...counts]
    .toSorted(([, one], [, other]) => other - one)
    .map(([key, count]) => ({
      key,
      label: label?.(String(key), call) ?? (key === 0 ? '' : String(key)),
      [statistic === 'rubrique' ? 'cnt' : 'count']: count,
    }));
}

/** The fields of a query that restrict a property. */
const filtersOn = (name: string) => [
  `filter.${name}`,
  ...(name === 'status' ? ['status'] : []),
  ...(name === 'hashtagIds' ? ['filter.hashtag'] : []),
];

/** The values of one filter are alternatives: what a chosen one leaves out is counted too, so that it can join. */
function countAlternatives(name: DocumentResource, found: CapturedDocument[], query: Query, call: Call) {
  // A filter set to "all" restricts nothing, so the counts of that property need no correction.
  const chosen = Object.entries(facets).filter(([facet]) =>
    filtersOn(facet).some((filter) => query.list(filter).some((value) => value !== 'all')),
  );
  return Object.fromEntries(
    chosen.map(([facet, definition]) => {
      // Drops only the property's own filters and keeps the others. With the language fr and a
      // hashtag chosen, languages are counted among all documents with that hashtag, so en keeps
      // its number; hashtags are counted among the French ones.
      const others = query.with(Object.fromEntries(filtersOn(facet).map((filter) => [filter, undefined])));
      return [definition.statistic, countFacet(definition, call.matching(name, found, others), call)];
    }),
  );
}

/** The companies and subjects that the documents name, in per cent of the documents. */
function concepts(documents: CapturedDocument[], call: Call) {
  const world = worldToday(call);
  const share = (named: { id: string; name: string }[]) =>
    named
      .map(({ id, name }) => {
        // `count` ends up as a percentage: 3 of 8 documents give 38. What rounds to 0 is dropped,
        // and with no documents at all 0 / 0 is NaN, which fails the comparison below too, so the
        // list is empty.
        const count = documents.filter(({ entities }) => entities.includes(id)).length;
        return { key: id, label: name, count: Math.round((100 * count) / documents.length) };
      })
      .filter(({ count }) => count > 0)
      .toSorted((one, other) => other.count - one.count)
      .slice(0, 30);
  return { 'o_entity.companies': share(world.companies), 'ontology.subjects': share(world.concepts) };
}

/**
 * Keyed by the document object itself, so an entry can go when the document is no longer held
 * anywhere else.
 */
const searched = new WeakMap<CapturedDocument, SearchedText & { of: string }>();

/** The document's text as searches look into it; made anew when the text has changed. */
export function searchedText(document: CapturedDocument, { table }: Call): SearchedText {
  const { title, summary, body, hashtags } = document;
  const names = hashtags.map((id) => table('hashtags').get(id)?.value ?? '');
  // Hashtags are included by name, so renaming one renews the text of the documents that bear it,
  // though nothing in them has changed.
  const of = title + summary + body + names.join();
  let text = searched.get(document);
  if (text?.of !== of) {
    const values = names.map(foldText);
    text = { of, title: foldText(title), summary: foldText(summary), body: foldText(body), hashtags: values };
    searched.set(document, text);
  }
  return text;
}

/** A term finds its synonyms of the knowledge base too. */
function searchFor(query: string, call: Call): (text: SearchedText) => boolean {
  // A symmetric entry works in both directions; otherwise a search for `value` finds the other
  // term, but not the reverse. Only the first term of the list is used.
  const pairs = tableOf(call, 'syno')
    .all()
    .flatMap(({ value, termsList: [other = ''], isSymmetric }) =>
      isSymmetric ? [[value, other] as const, [other, value] as const] : [[value, other] as const],
    );
  // Walks down the parsed query and replaces each term by a choice between itself and its
  // synonyms; operators keep their place. Synonyms aren't widened in turn, so two entries that
  // point at each other cause no endless loop.
  const widen = (part: QueryPart): QueryPart => {
    if (typeof part !== 'string') return { ...part, parts: part.parts.map(widen) };
    const term = foldText(part.replaceAll('"', ''));
    // The quotes make a synonym of several words one term, like a phrase typed in quotes.
    const others = pairs.flatMap(([one, other]) => (foldText(one) === term ? `"${other}"` : []));
    return { operator: 'any', parts: [part, ...others] };
  };
  return testOf(widen(parseQuery(withNamesOfToday(query, call))));
}

/** A date given in seconds or as a text. */
const seconds = (value: string) => Number(value) || Date.parse(value) / 1000 || undefined;

/**
 * The start is taken from the first that is given: an explicit date, a number of days, a named
 * period. With 7 days it is `now` less 604,800 seconds. An unknown name sets no start.
 */
export function inPeriod(query: Query, now: number): (document: CapturedDocument) => boolean {
  const period = PERIODS[query.text('sliderValue')];
  const days = query.number('archiveSinceValue');
  const length = days ? days * DAY : period;
  const from = seconds(query.text('archiveFromValue')) ?? (length && now - length);
  const to = seconds(query.text('archiveToValue'));
  if (query.flag('filter_noarchivemode')) return () => true;
  // The end date counts as a whole day: a document from the evening of that date is still found,
  // one from the following midnight isn't.
  return ({ timestamp }) => (!from || timestamp >= from) && (!to || timestamp < to + DAY);
}

/** The answer to a search: one page of the documents that the query finds. */
export function searchDocuments(name: DocumentResource, call: Call, rows = call.table(name).all()): object {
  const { query, world } = call;
  // Parsed once for the whole search. Several "q" must all match, whereas the synonyms within one
  // are alternatives.
  const tests = query.texts('q').map((text) => searchFor(text, call));
  const isInPeriod = inPeriod(query, world.now);
  // The text comes last, as folding it costs the most; documents outside the period never get that
  // far.
  const found = rows.filter(
    (document) =>
      (document.status !== 'trash' || query.list('status').includes('trash')) &&
      isInPeriod(document) &&
      tests.every((test) => test(searchedText(document, call))),
  );
  // The words have already been applied to `found`, so what follows needn't search for them again.
  const filters = query.with({ q: undefined });
  const answer = call.list(name, found, filters) as {
    'hydra:member': object[];
    extra?: { stats: Record<string, unknown> };
  };
  // Overwrites the counts of the filtered properties only; the others stay as `statistics` made
  // them.
  if (answer.extra) Object.assign(answer.extra.stats, countAlternatives(name, found, filters, call));
  // Members beginning with "@" are kept whatever is asked for, so every document can still be
  // identified. `analyse` relies on this.
  const fields = new Set(query.list('fields'));
  if (fields.size === 0) return answer;
  const members = answer['hydra:member'].map((member) =>
    Object.fromEntries(
      Object.entries(member).filter(([field]) => field.startsWith('@') || fields.has(field)),
    ),
  );
  return { ...answer, 'hydra:member': members };
}

/** The documents that a query finds, outside of the trash. */
export function findDocuments(text: string, call: Call): CapturedDocument[] {
  // Takes from the call only what is needed to read the text; the period and the filters of its
  // query play no part.
  const test = searchFor(text, call);
  return call
    .table('capitalized-documents')
    .filter((document) => document.status !== 'trash' && test(searchedText(document, call)));
}

/** The same request, read as if its form stood in its address: long queries come by POST. */
export const fromForm = (call: Call): Call => Object.create(call, { query: { value: call.asked } }) as Call;

/** Words that the document is about, by their kind. */
function analysisTerms({ entities }: CapturedDocument, call: Call) {
  const { companies, persons, places } = call.world;
  const kinds = [
    { id: 'companies', title: words('Companies', 'Entreprises'), known: companies },
    { id: 'persons', title: words('People', 'Personnes'), known: persons },
    { id: 'places', title: words('Places', 'Lieux'), known: places },
  ];
  // A kind of which the document names nothing still appears, with an empty list of terms.
  return kinds.map(({ id, title, known }) => ({
    id,
    subTitle: call.say(title),
    rootType: 'o_entity',
    terms: known
      .filter((entity) => entities.includes(entity.id))
      .map(({ name }) => ({ value: name, syno: [], categorie: id })),
  }));
}

/** What every document shows beside what is kept of it, and `undefined` for what stays on the server. */
export function shownMembers(document: CapturedDocument, call: Call) {
  const { query, world } = call;
  // If the document names several places, the order of `world.places` decides, not that of its
  // entities.
  const place = world.places.find(({ id }) => document.entities.includes(id));
  // Hides the imported `words` within this method. Pieces under three characters aren't
  // highlighted, and hyphens hold together: "a rail-link" gives only "rail-link".
  const words = query.texts('q').flatMap((text) => text.match(/[\p{L}\p{N}-]{3,}/gu) ?? []);
  return {
    picture: undefined,
    source: undefined,
    user: undefined,
    votes: undefined,
    reads: undefined,
    cited: undefined,
    origin: undefined,
    originalBody: undefined,
    exportedTo: undefined,
    duplicateUrls: undefined,
    domain: domainOf(document),
    server: domainOf(document),
    sourceName: undefined,
    sourceLabel: sourceNameOf(document, call),
    sourceKey: document.source ?? '',
    thumbnail: pictureAddress(document.picture),
    geoInfos: place ? { lat: String(place.lat), lng: String(place.lng) } : null,
    nbReaders: document.reads,
    originalLanguage: document.lang,
    ...(words.length > 0 && { termsToHighLight: words }),
    // Whoever reads one document wants them.
    ...((query.flag('with_analysis_terms') || call.params.id) && {
      analysisTerms: analysisTerms(document, call),
    }),
  };
}

/** A document's text in a language; in its own where there is no other. */
export function textIn({ id, lang, translations, ...own }: CapturedDocument, language: string, call: Call) {
  // The document's own language comes first, then a stored translation, then one made on the spot,
  // but only into English or French. For other languages the own text is returned.
  const isSpoken = language === 'en' || language === 'fr';
  const { title, summary, body } =
    language === lang
      ? own
      : (translations[language] ?? (isSpoken ? call.world.translate(id, own, language) : own));
  // `own` still holds nearly the whole document, so the three texts are picked out.
  return { title, summary, body };
}

/** Before a document's own text is changed: what has been translated stays as it was read. */
export function keepTranslations(document: CapturedDocument, call: Call): void {
  // Goes through the languages already listed and fills only those without a text; a stored
  // translation is never replaced. Called after the change, it would store the new text instead of
  // the one that was read.
  for (const language of Object.keys(document.translations))
    document.translations[language] ??= textIn(document, language, call);
}

/** Writes into a translation. */
export function correctTranslation(
  document: CapturedDocument,
  language: string,
  corrected: Partial<DocumentText>,
  call: Call,
): void {
  // Starts from the text as it is read now, so correcting the title alone still stores a full
  // translation. `corrections` holds just the corrected parts and adds them up: a title corrected
  // earlier stays beside a summary corrected now.
  document.translations[language] = { ...textIn(document, language, call), ...corrected };
  document.corrections = {
    ...document.corrections,
    [language]: { ...document.corrections?.[language], ...corrected },
  };
}

/** Takes a document out of sight. */
export function throwAway(document: CapturedDocument): void {
  // Thrown away a second time, the document would otherwise remember "trash" as its earlier status
  // and the real one would be lost.
  if (document.status !== 'trash') document.statusBefore = document.status;
  document.status = 'trash';
}

/** Adds to the history of a document or an entity. */
export function record(call: Call, subject: string, ...data: ActivityEntry[]): void {
  // Whole seconds. All entries passed together share one row, with one date and one user.
  const date = Math.floor(Date.now() / 1000);
  call.table('activity-logs').add({ subject, user: call.user.id, date, data });
}
