/* What the sources bring and cost, by any property of the documents that were kept from them. */
import type { DataRow, FacetRow, ValueType } from '@/corvex/state-modules/modules/roi-sources/rows';
import type { Call } from '../core/call';
import { badRequest } from '../core/refusal';
import { routes } from '../core/resource';
import { words } from '../core/words';
import { writeXlsx, XLSX_TYPE } from '../core/xlsx';
import type { CapturedDocument } from '../data/captured';
import { scenarioOf } from '../data/collection';
import { nameOfPerson } from '../domain/people';
import {
  between,
  dayNumber,
  groupBy,
  isoDay,
  sum,
  watchedSources,
  type WatchedSource,
} from '../data/source-work';
import { statuses } from '../data/vocabulary';

/**
 * All members are optional: a missing date leaves that side of the range open, and missing filters
 * let every fact pass.
 */
interface Question {
  article_from?: string;
  article_to?: string;
  filters?: Record<string, string[]>;
  criteria?: string;
  collection?: string;
  projection?: string;
  top?: number;
  critKeys?: string[];
  sort?: ValueType;
  sortDirection?: string;
  monthAgg?: boolean;
  dayAgg?: boolean;
  excelMode?: boolean;
}

/** A document that was kept, or a day's work, which counts for the next document that the source brought. */
interface Fact {
  source: WatchedSource;
  document?: CapturedDocument;
  day: number;
  figures: Partial<Record<ValueType, number>>;
}

/**
 * Filtering and grouping compare the key alone; the label is only for showing and sorting.
 */
type Value = [key: string, label: string];

const TYPES = {
  article: words('Article', 'Article'),
  tweet: words('Post', 'Message'),
  synthesis: words('Synthesis', 'Synthèse'),
};

/**
 * Wraps a reader that needs a document. A fact without one yields no values, so it drops out of
 * such a criterion instead of failing.
 */
const ofDocument =
  (read: (document: CapturedDocument, call: Call) => Value[]) =>
  ({ document }: Fact, call: Call) =>
    document ? read(document, call) : [];

const DELETED = words('(deleted) ', '(supprimée) ');

/**
 * Each reader lists the values of a fact under one criterion. Several values, as with sections or
 * hashtags, make the fact count under each; an empty list leaves it out. Where a section or
 * hashtag is no longer found, its id stands in for the name.
 */
const CRITERIA: Record<string, (fact: Fact, call: Call) => Value[]> = {
  source: ({ source: { id, name, deleted } }, call) => [[id, deleted ? call.say(DELETED) + name : name]],
  rubrique: ofDocument(({ rubriques }, { table }) =>
    rubriques.map((id) => [id, table('rubriques').get(id)?.name ?? id]),
  ),
  scenario: ofDocument((document, { table }) => {
    const scenario = table('scenarios').get(scenarioOf(document));
    return scenario ? [[scenario.id, scenario.name]] : [];
  }),
  hashtag: ofDocument(({ hashtags }, { table }) =>
    hashtags.map((id) => [id, `#${table('hashtags').get(id)?.value ?? id}`]),
  ),
  author: ofDocument(({ user }, call) => [[user, nameOfPerson(user, call)]]),
  lang: ofDocument(({ lang }, call) => [
    [
      lang,
      { en: call.say(words('English', 'Anglais')), fr: call.say(words('French', 'Français')) }[lang] ?? lang,
    ],
  ]),
  type: ofDocument(({ docType }, call) => [[docType, call.say(TYPES[docType])]]),
  statut: ofDocument(({ status }, call) => [[status, call.say(statuses[status])]]),
};

/**
 * Object.hasOwn keeps inherited names such as "toString" from passing as criteria. A missing name
 * becomes the empty one, which has no entry and is refused too.
 */
function criterion(name = '') {
  if (!Object.hasOwn(CRITERIA, name))
    throw badRequest(words('There is no such criterion.', 'Ce critère n’existe pas.'));
  return CRITERIA[name]!;
}

/** An export comes as a form. */
function questionOf(call: Call): Question {
  // The role is asked for before the body is read. In a form the question is JSON text in
  // bodyVars; otherwise the body itself is the question.
  call.need('admin');
  const { bodyVars } = call.body;
  return typeof bodyVars === 'string' ? (JSON.parse(bodyVars) as Question) : call.body;
}

/**
 * Builds the facts that all answers are counted from: for each source and day one fact for the
 * work, then one for each kept document. The filters are applied last, since the work facts need
 * their document first.
 */
function factsOf(call: Call, { article_from: from, article_to: to, filters = {} }: Question): Fact[] {
  // Date.parse gives milliseconds and dayNumber takes seconds, hence the division.
  const [first, last] = [from ?? '1970', to ?? '9999'].map((day) => dayNumber(Date.parse(day) / 1000));
  const facts = watchedSources(call.data).flatMap((source) => {
    const days = source.mode === 'script' ? [] : between(source, first!, last);
    // Start value for the days after the last kept document: no later one exists, so their work
    // counts for the last day's first document. It stays undefined if nothing was kept in the
    // range.
    let document = days.findLast(({ kept }) => kept.length > 0)?.kept[0];
    // The days are walked from last to first, and the order matters because document carries over
    // between steps. With A kept on day 2 and B on day 4 of five days, the work of days 5, 4 and 3
    // goes to B, that of days 2 and 1 to A.
    return days.toReversed().flatMap(({ day, kept, indexed, dpu, collectDpu }): Fact[] => {
      document = kept[0] ?? document;
      // Kept documents are subtracted because each brings its own nbDoc of 1 below. With 10
      // indexed and 3 kept, 7 + 3 gives 10 again.
      const work = {
        source,
        day,
        document,
        figures: { nbDoc: indexed - kept.length, dpu, dpuFull: dpu + collectDpu },
      };
      const own = kept.map((one) => ({
        source,
        day,
        document: one,
        figures: { countArticle: 1, nbDoc: 1, nbDoc_coll: scenarioOf(one) ? 1 : 0 },
      }));
      return [work, ...own];
    });
  });
  // Within one filter a single matching key is enough, but a fact must pass all the filters. A
  // filter with an empty list of keys lets nothing through.
  const passes = (fact: Fact, [name, keys]: [string, string[]]) =>
    criterion(name)(fact, call).some(([key]) => keys.includes(key));
  return facts.filter((fact) => Object.entries(filters).every((filter) => passes(fact, filter)));
}

/**
 * A figure that a fact doesn't carry counts as zero, so work and document facts can be summed
 * together.
 */
const figureOf = (facts: Fact[], type: ValueType) => sum(facts, ({ figures }) => figures[type] ?? 0);

/** A fact with several values counts for each of them. */
function byValue(call: Call, facts: Fact[], name = '') {
  const read = criterion(name);
  const pairs = facts.flatMap((fact) => read(fact, call).map(([key, label]) => ({ key, label, fact })));
  // The key gets the criterion's name in front, as in "lang/en". The critKeys of a question are
  // compared with this full form.
  return [...groupBy(pairs, ({ key }) => key)].map(([key, own]) => ({
    key: `${name}/${key}`,
    label: own[0]!.label,
    facts: own.map(({ fact }) => fact),
  }));
}

/** The yields of a part are its shares in those of the whole, so that they add up. */
function figuresOf(part: Fact[], whole = part): Record<ValueType, number> {
  // If the whole cost 20 and kept 4 documents, a part with 3 of them yields 3 / 20 = 0.15 and the
  // other 0.05, together 0.2. Infinity replaces a zero divisor, so the yield is 0 and not NaN.
  const countArticle = figureOf(part, 'countArticle');
  return {
    countArticle,
    dpu: figureOf(part, 'dpu'),
    dpuFull: figureOf(part, 'dpuFull'),
    nbDoc: figureOf(part, 'nbDoc'),
    nbDoc_coll: figureOf(part, 'nbDoc_coll'),
    dpu_perf: countArticle / (figureOf(whole, 'dpu') || Infinity),
    nbDoc_perf: countArticle / (figureOf(whole, 'nbDoc') || Infinity),
    nbArticlesTotal: countArticle,
  };
}

/**
 * Counts kept documents only: facts for a day's work have no countArticle and are filtered out
 * before grouping.
 */
function facets(call: Call, facts: Fact[], name?: string): FacetRow[] {
  return byValue(
    call,
    facts.filter(({ figures }) => figures.countArticle),
    name,
  )
    .map(({ key, label, facts: own }) => ({
      criteria: `qivmonitoring_${name}`,
      projection: key,
      label,
      value: own.length,
    }))
    .toSorted((one, other) => one.label.localeCompare(other.label));
}

/**
 * Groups the facts by the criterion, ranks and cuts the groups, then splits each one by the
 * projection, if asked, and by period. Each combination that has facts becomes a row.
 */
function rowsOf(call: Call, question: Question, isDivided: boolean): DataRow[] {
  const { criteria, projection, critKeys, top, sort = 'nbDoc', sortDirection, monthAgg, dayAgg } = question;
  // The length cuts the date to its period: 10 keeps the day, 7 the month, and 0 gives an empty
  // text, so that all facts fall into one group. dayAgg wins over monthAgg.
  const periodOf = ({ day }: Fact) => isoDay(day).slice(0, dayAgg ? 10 : monthAgg ? 7 : 0);
  // Ranking and cutting come before the division, so top limits the values of the criterion and
  // not the rows. A top of 0 or none keeps them all; the order is descending unless ASC is asked
  // for.
  const ranked = byValue(call, factsOf(call, question), criteria)
    .filter(({ key }) => !critKeys || critKeys.includes(key))
    .map((entry) => ({ ...entry, rank: figuresOf(entry.facts)[sort] }))
    .toSorted((one, other) => (other.rank - one.rank) * (sortDirection === 'ASC' ? -1 : 1))
    .slice(0, top || undefined);
  return ranked.flatMap(({ key, label, facts }) => {
    // The first fact can speak for the group: once a source kept anything in the range, its work
    // facts have a document too, and the other criteria admit only facts with one.
    const { source, document } = facts[0]!;
    // Without a document most projections would find no value and the row would vanish; a single
    // unnamed part keeps it.
    const parts = isDivided && document ? byValue(call, facts, projection) : [{ key: '', label: '', facts }];
    return parts.flatMap((part) =>
      [...groupBy(part.facts, periodOf)].map(([period, own]) => {
        // "2024-03" gives year 2024 and month 3 and leaves the day undefined; an empty period
        // leaves all three undefined.
        const [year, month, day] = period ? period.split('-').map(Number) : [];
        return {
          haveArticle: Boolean(document),
          criteria: key,
          criteriaL: label,
          projection: part.key,
          projectionL: part.label,
          year,
          month,
          day,
          ...(criteria === 'source' && !source.deleted && { criteriaExtra: { extraId: source.id } }),
          ...figuresOf(own, facts),
        };
      }),
    );
  });
}

const COLUMNS = {
  criteriaL: words('Name', 'Nom'),
  projectionL: words('Divided by', 'Réparti par'),
  year: words('Year', 'Année'),
  month: words('Month', 'Mois'),
  day: words('Day', 'Jour'),
  nbDoc: words('Indexed', 'Indexés'),
  nbDoc_coll: words('Collected', 'Collectés'),
  countArticle: words('Kept', 'Capitalisés'),
  dpu: words('Cost (DPU)', 'Coût (DPU)'),
  dpuFull: words('Cost with collection (DPU)', 'Coût avec la collecte (DPU)'),
};

const answerRows = (isDivided: boolean) => (call: Call) => {
  const question = questionOf(call);
  const rows = rowsOf(call, question, isDivided);
  if (!question.excelMode) return rows;
  // A column is kept if at least one row has something in it. Zero counts as a value, so a column
  // of zeros stays, while the unused period columns go.
  const names = (Object.keys(COLUMNS) as (keyof typeof COLUMNS)[]).filter((name) =>
    rows.some((row) => (row[name] ?? '') !== ''),
  );
  const lines = [
    names.map((name) => call.say(COLUMNS[name])),
    ...rows.map((row) => names.map((name) => row[name] ?? '')),
  ];
  return new Response(new Uint8Array(writeXlsx(lines)), { headers: { 'content-type': XLSX_TYPE } });
};

const askedFacts = (call: Call) => factsOf(call, questionOf(call));

export default routes({
  'POST /qiv-monitoring/traversal/criteria': answerRows(false),
  'POST /qiv-monitoring/traversal/projection': answerRows(true),
  'POST /qiv-monitoring/traversal/all-facet-type': () => Object.keys(CRITERIA),
  'POST /qiv-monitoring/traversal/get-facets': (call) =>
    facets(call, askedFacts(call), questionOf(call).collection),
  'POST /qiv-monitoring/traversal/get-all-facets'(call) {
    // The facts are gathered once and counted again under each criterion.
    const facts = askedFacts(call);
    return Object.keys(CRITERIA).flatMap((name) => facets(call, facts, name));
  },
  'GET /qiv-monitoring/:name': (call) => facets(call, askedFacts(call), call.params.name),
});
