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

/** A source that was made from a pack. */
export interface PackSource {
  mode: string;
  login: string;
  /** What it follows, and the subject to which it keeps. */
  label: string;
  subject?: string;
}

const made = new WeakMap<Data, PackSource[]>();

export function packSourcesOf({ data, world }: Call): PackSource[] {
  if (!made.has(data))
    made.set(data, [{ mode: 'murmur', login: 'watch-team', label: world.companies[0]!.name }]);
  return made.get(data)!;
}
