import type { Call } from '../../core/call';
import type { Data } from '../../core/data';
import { words, type Words } from '../../core/words';
import type { World } from '../../data/world';

/** What a pack's service knows. */
export interface PackResult {
  id: string;
  label: string;
  description: Words;
}

export interface Pack {
  name: string;
  about: Words;
  /** What its search finds. */
  finds: Words;
  results(world: World): PackResult[];
}

/** The extensions for outside services, by their modes. */
export const PACKS: Partial<Record<string, Pack>> = {
  murmur: {
    name: 'Murmur',
    about: words('Short posts of companies and people', 'Messages courts d’entreprises et de particuliers'),
    finds: words('Account', 'Compte'),
    results: ({ companies }) =>
      companies.map(({ id, name, summary }) => ({ id, label: name, description: summary })),
  },
  nearby: {
    name: 'Nearby',
    about: words('What is posted in and around a town', 'Ce qui se publie dans une ville et alentour'),
    finds: words('Town', 'Ville'),
    results: ({ places }) =>
      places.map(({ id, name, lat, lng }) => ({
        id,
        label: name,
        description: words(`Within 25 km of ${lat}, ${lng}`, `À moins de 25 km de ${lat}, ${lng}`),
      })),
  },
};

/** How a source was made from a pack. */
export interface PackSource {
  /** The source's id. */
  id: string;
  mode: string;
  login: string;
  /** What it keeps to. */
  subject?: string;
}

const made = new WeakMap<Data, PackSource[]>();

function madeIn({ data, table }: Call): PackSource[] {
  const known = made.get(data);
  if (known) return known;
  const sample = table('sources').find(({ mode }) => mode === 'social');
  const first = sample ? [{ id: sample.id, mode: 'murmur', login: 'watch-team' }] : [];
  made.set(data, first);
  return first;
}

export const notePackSource = (call: Call, source: PackSource) => void madeIn(call).push(source);

/** Those that are still collected, under the names that they have now. */
export const packSourcesOf = (call: Call) =>
  madeIn(call).flatMap((source) => {
    const name = call.table('sources').get(source.id)?.name;
    return name === undefined ? [] : { ...source, name };
  });
