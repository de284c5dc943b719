/* What documents can be counted by. */
import type { Call } from '../core/call';
import { foldText } from '../core/fold-text';
import { words, type Words } from '../core/words';
import type { Curation } from '../data/analyses';
import { tableOf } from '../data/bases';
import type { CapturedDocument } from '../data/captured';
import { nameOfSource, searchedText } from '../domain/documents';
import { periodName, periodOf, UNITS, type Unit } from './periods';

/** What a criterion may look at beside the document. */
export interface Ground {
  /**
   * Gives the tables, the language and the world in which ids find their names.
   */
  call: Call;
  /**
   * The analyst's own terms, aliases, blocked concepts and chosen categories.
   */
  curation: Curation;
}

/**
 * A way of sorting documents into values. A study asks `of` for the ids of each document, collects
 * the documents by id, and then asks `name` for the label.
 */
export interface Criterion {
  label: Words;
  group: Words;
  /** The ids of a document's values; none of them holds a comma. */
  of(document: CapturedDocument, ground: Ground, unit: Unit): string[];
  /**
   * A value without a name is left out of the study, so undefined is also the way to refuse an id.
   */
  name(id: string, ground: Ground): string | undefined;
}

const CONTENT = words('Content', 'Contenu');
const ORIGIN = words('Origin', 'Origine');
/**
 * `isDate` compares groups by identity, so every date criterion must use this very object and not
 * an equal one.
 */
const DATES = words('Dates', 'Dates');

export const CATEGORIES: Record<string, Words> = {
  Organization: words('Organisations', 'Organisations'),
  Person: words('People', 'Personnes'),
  Place: words('Places', 'Lieux'),
  Product: words('Products', 'Produits'),
  Event: words('Events', 'Événements'),
  Concept: words('Subjects', 'Sujets'),
};

/**
 * The analyst's terms have ids such as "term0", those of the knowledge base "term_0"; the
 * underscore keeps the two numberings apart.
 */
const TERM = 'term';

/** A plain term, which is no entity of the ontology. */
export const isTerm = (id: string) => id.startsWith(TERM);

/**
 * The analyst's choice goes first, then the type of the entity. A plain term, which has no entity,
 * falls to "Concept" unless a category was chosen for it.
 */
export const categoryOf = (id: string, { call, curation }: Ground): string =>
  curation.categories[id] ?? call.table('entities').get(id)?.entityType ?? 'Concept';

/**
 * Made once for each ground, since every document needs the list. An entry can go when its ground
 * does, and a term added later is seen by the next ground.
 */
const termsByGround = new WeakMap<Ground, Map<string, string>>();

/** What is looked for in the texts, by id: the analyst's terms and the knowledge base's. Documents come with their subjects. */
function termsOf(ground: Ground): Map<string, string> {
  if (!termsByGround.has(ground)) {
    const { call, curation } = ground;
    // Names in all languages, so that a term equal to a subject is left out whatever language it
    // is written in.
    const subjects = new Set(call.world.themes.flatMap(({ name }) => Object.values(name)));
    const own = curation.terms.map((term, index) => [`${TERM}${index}`, term] as const);
    const known = tableOf(call, 'term')
      .filter(({ value }) => !subjects.has(value))
      .map(({ id, value }) => [`${TERM}_${id}`, value] as const);
    termsByGround.set(ground, new Map([...own, ...known]));
  }
  return termsByGround.get(ground)!;
}

function conceptsOf(document: CapturedDocument, ground: Ground): string[] {
  const { call, curation } = ground;
  // A term counts wherever its folded text occurs in the title or body, even inside a longer word.
  const terms = [...termsOf(ground)].flatMap(([id, term]) => {
    const { title, body } = searchedText(document, call);
    return `${title} ${body}`.includes(foldText(term)) ? id : [];
  });
  // Aliases are replaced before blocking, so blocking a concept also hides what is aliased to it.
  // With "a" an alias of "b" and "b" blocked, neither remains. An id may come twice here; the
  // study counts it once for each document.
  return [...document.entities, ...terms]
    .map((id) => curation.aliases[id] ?? id)
    .filter((id) => !curation.blocked.includes(id));
}

/**
 * For criteria with a fixed set of ids. An id that isn't in the set is its own label, so its
 * documents are still counted.
 */
const named =
  (names: Record<string, Words>): Criterion['name'] =>
  (id, { call }) =>
    Object.hasOwn(names, id) ? call.say(names[id]!) : id;

const byDate = (label: Words, member: 'timestamp' | 'datetimeCapitalize'): Criterion => ({
  label,
  group: DATES,
  // Each document has exactly one period, and the unit decides which: the same time may give a
  // day, a week, a month or a year.
  of: (document, _ground, unit) => [periodOf(document[member], unit)],
  name: (id, { call }) => periodName(id, call.language),
});

/**
 * `satisfies` checks each entry yet keeps the exact keys, from which `CriterionName` is made. The
 * order of the keys is also that of the choices offered.
 */
export const CRITERIA = {
  concept: {
    label: words('Concepts', 'Concepts'),
    group: CONTENT,
    of: conceptsOf,
    name: (id, ground) =>
      isTerm(id) ? termsOf(ground).get(id) : ground.call.table('entities').get(id)?.title,
  },
  'tt:hashtag': {
    label: words('Hashtags', 'Hashtags'),
    group: CONTENT,
    of: ({ hashtags }) => hashtags,
    name: (id, { call }) => call.table('hashtags').get(id)?.value,
  },
  rubrique: {
    label: words('Sections', 'Rubriques'),
    group: CONTENT,
    of: ({ rubriques }) => rubriques,
    name: (id, { call }) => call.table('rubriques').get(id)?.name,
  },
  gis: {
    label: words('Places', 'Lieux'),
    group: CONTENT,
    // Gives all entities of the document; those that aren't places get no name below and so drop
    // out of the count.
    of: ({ entities }) => entities,
    name: (id, { call }) => call.world.places.find((place) => place.id === id)?.names[call.language],
  },
  mood: {
    label: words('Opinion', 'Opinion'),
    group: CONTENT,
    // A document without an opinion has no value at all, so the counts may add up to less than the
    // number of documents.
    of: ({ mood }) => (mood ? [String(mood)] : []),
    name: named({
      1: words('Positive', 'Positive'),
      2: words('Neutral', 'Neutre'),
      3: words('Negative', 'Négative'),
    }),
  },
  source: {
    label: words('Sources', 'Sources'),
    group: ORIGIN,
    of: ({ source }) => (source ? [source] : []),
    name: (id, { call }) => nameOfSource(id, call),
  },
  doc_type: {
    label: words('Kinds of document', 'Types de document'),
    group: ORIGIN,
    of: ({ docType }) => [docType],
    name: named({
      article: words('Articles', 'Articles'),
      tweet: words('Posts', 'Messages'),
      synthesis: words('Syntheses', 'Synthèses'),
    }),
  },
  'qiv:language': {
    label: words('Languages', 'Langues'),
    group: ORIGIN,
    of: ({ lang }) => [lang],
    name: named({
      en: words('English', 'Anglais'),
      fr: words('French', 'Français'),
      xx: words('Not known', 'Inconnue'),
    }),
  },
  date_article: byDate(words('Date of publication', 'Date de publication'), 'timestamp'),
  created: byDate(words('Date of capture', 'Date de collecte'), 'datetimeCapitalize'),
} satisfies Record<string, Criterion>;

export type CriterionName = keyof typeof CRITERIA;

/**
 * Looks at own keys only, so that a text such as "toString" is not taken for a criterion.
 */
const isName = (text: string): text is CriterionName => Object.hasOwn(CRITERIA, text);

/**
 * The filter drops nothing; it narrows the type from plain strings to criterion names.
 */
export const CRITERION_NAMES = Object.keys(CRITERIA).filter(isName);

/** The nodes of a concept graph come as "custom". */
export const asCriterion = (text = ''): CriterionName => (isName(text) ? text : 'concept');

export const isDate = (name: CriterionName) => CRITERIA[name].group === DATES;

/** The labels by group and id. A date criterion has an id for each unit: "D,date_article,week". */
export function criterionChoices(call: Call): Record<string, Record<string, string>> {
  const groups: Record<string, Record<string, string>> = {};
  for (const name of CRITERION_NAMES) {
    const label = call.say(CRITERIA[name].label);
    const group = (groups[call.say(CRITERIA[name].group)] ??= {});
    if (!isDate(name)) group[name] = label;
    else {
      // One choice for each unit, so "created" gives four, among them "D,created,week" with the
      // label "Date of capture (week)".
      for (const [unit, text] of Object.entries(UNITS))
        group[`D,${name},${unit}`] = `${label} (${call.say(text)})`;
    }
  }
  return groups;
}
