/*
 * Makes concept filters on demand and keeps each by its key, so asking again gives the same
 * object. Their options come from the labels in the statistics, and their chosen values go into a
 * request as query words.
 */
import { capitalize } from '@/lib/helpers/formats';
import { t, textExists } from '@/lib/i18n';
import type { FilterBank, FilterFactory } from '@/corvex/state-modules/meta-search/filter-bank';
import { holdsText } from '@/corvex/state-modules/meta-search/searched-filter';

const known = new Map<string, FilterBank>();

function iconOf(key: string): string {
  if (key === 'ontology') return 'mdi-medal';
  return key.startsWith('o_entity') ? 'mdi-account-box' : 'mdi-binoculars';
}

function createConcept(key: string): FilterBank {
  // Only the last part of the key names the text: 'o_entity.person' looks up 'kdbm:e_person', and
  // without such a text 'person' is capitalized.
  const kind = key.split('.').at(-1)!;
  const text = `kdbm:e_${kind}`;
  return {
    name: `concept.${key}`,
    title: textExists(text) ? t(text) : capitalize(kind),
    icon: iconOf(key),
    searcherKey: `concept.${key}`,
    hideEmptyOptions: false,
    valuesInPercentage: true,
    useInput: true,
    // The label doubles as the value, since the request needs the name and not the entry's key.
    optionsFromStats: (entries, text = '') =>
      entries
        .filter(({ label = '' }) => holdsText(label, text))
        .map((entry) => ({ value: entry.label ?? '', label: entry.label ?? '', count: entry.count })),
    // A concept is searched for by its name.
    convertFiltersToAPI: (values) => ({ query: [...values] }),
  };
}

/** Makes one filter for each kind of concept that the results name. */
export default {
  name: 'concept',
  create(key) {
    const concept = known.get(key) ?? createConcept(key);
    known.set(key, concept);
    return concept;
  },
} satisfies FilterFactory;
