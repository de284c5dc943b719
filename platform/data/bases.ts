/*
 * Finds the base that a request means and gives access to the entries in it. `baseOf` turns the
 * request into a key of `BASES`, and `tableOf` turns that key into a table, which `findTwin`
 * searches and `addEntry` extends. Lists and aliases sit in tables of the call, the other three in
 * tables kept here for each `Data`.
 */
import type { Call } from '../core/call';
import type { Data } from '../core/data';
import { foldText } from '../core/fold-text';
import { Table } from '../core/table';
import { words, type Words } from '../core/words';
import { createPlaces, createSynonyms, createTerms, type BaseEntry } from './term-bases';

/** The kinds of entries; the pages call them contexts. */
export const BASES = {
  term: {
    name: words('Terms', 'Termes'),
    add: words('Add a term', 'Ajouter un terme'),
    about: words('What analyses recognise in texts', 'Ce que les analyses reconnaissent dans les textes'),
  },
  syno: {
    name: words('Synonyms', 'Synonymes'),
    add: words('Add a synonym', 'Ajouter un synonyme'),
    about: words('Pairs of terms that mean the same', 'Des paires de termes de même sens'),
  },
  alias: {
    name: words('Aliases', 'Alias'),
    add: words('Add an alias', 'Ajouter un alias'),
    about: words(
      'One name for several terms: “name?” in a query',
      'Un nom pour plusieurs termes : « nom? » dans une requête',
    ),
  },
  list: {
    name: words('Lists', 'Listes'),
    add: words('Add a list', 'Ajouter une liste'),
    about: words(
      'Terms that belong together: “!name” in a query',
      'Des termes qui vont ensemble : « !nom » dans une requête',
    ),
  },
  gis: {
    name: words('Places', 'Lieux'),
    add: words('Add a place', 'Ajouter un lieu'),
    about: words('Names with their positions on the map', 'Des noms et leur position sur la carte'),
  },
} satisfies Record<string, { name: Words; add: Words; about: Words }>;

export type Base = keyof typeof BASES;

/**
 * The section wins over the context, and a context that is no key of `BASES` falls back to terms.
 * `Object.hasOwn` keeps inherited names such as `toString` from passing as a base.
 */
export function baseOf({ asked }: Call): Base {
  const context = asked.text('context');
  if (asked.text('section') === 'gis') return 'gis';
  return Object.hasOwn(BASES, context) ? (context as Base) : 'term';
}

export const placeOf = (base: Base) => ({
  mod: 'kdbm',
  section: base === 'gis' ? 'gis' : 'kdbs',
  context: base,
});

/**
 * Keyed weakly, so the tables can go when their `Data` does. The first call that needs one of the
 * three fills them all from its `world`; later calls with the same `Data` get the same tables,
 * additions included.
 */
const own = new WeakMap<Data, Record<'term' | 'syno' | 'gis', Table<BaseEntry>>>();

/** Lists and aliases are those that queries and hashtags know too. */
export function tableOf({ data, world, table }: Call, base: Base): Table<BaseEntry> {
  if (base === 'list') return table('kdb/lists');
  if (base === 'alias') return table('kdb/alias');
  if (!own.has(data))
    own.set(data, {
      term: new Table(createTerms(world)),
      syno: new Table(createSynonyms()),
      gis: new Table(createPlaces(world)),
    });
  return own.get(data)![base];
}

export type EntryValues = Omit<BaseEntry, 'id'>;

/** What a file tells of an entry. */
export type ReadEntry = Partial<EntryValues> & Pick<EntryValues, 'value'>;

/**
 * The entry that has those values' name already. Terms may repeat in another language, if one is given, and synonyms with
 * another partner.
 */
export function findTwin(call: Call, base: Base, values: ReadEntry): BaseEntry | undefined {
  // `values.lang`, not the entry's own, decides for both sides whether language counts. Before
  // folding, a term “Gas” in `en` gives `Gas|en|false`; if `values` has no language, both sides
  // give `Gas|false|false` and any language matches.
  const keyOf = ({ value, lang, termsList }: ReadEntry) =>
    foldText(
      [value, base === 'term' && values.lang !== undefined && lang, base === 'syno' && termsList?.[0]].join(
        '|',
      ),
    );
  return tableOf(call, base).find((entry) => keyOf(entry) === keyOf(values));
}

/**
 * Looks for no twin itself. Lists need three more fields than other entries.
 */
export function addEntry(call: Call, base: Base, values: EntryValues): void {
  if (base === 'list')
    call.table('kdb/lists').add({ ...values, hashtags: [], detectionLevel: 0, activeAutoHashtags: false });
  else tableOf(call, base).add(values);
}

/**
 * A missing coordinate becomes `NaN`, which fails the comparison, while 0 and the limits
 * themselves pass.
 */
export const isPosition = ({ lat, lng }: ReadEntry) =>
  Math.abs(lat ?? Number.NaN) <= 90 && Math.abs(lng ?? Number.NaN) <= 180;
