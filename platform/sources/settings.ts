/** What a source server checks and keeps of a source's form, be it the catalogue's or the classic one. */
import type { Call } from '../core/call';
import { isWebAddress, NO_ADDRESS } from '../core/web-address';
import { words, type Words } from '../core/words';
import { READ_ONLY_SERVER, serverOf, sourceTypes, type CollectedSource } from '../data/sources';

export const READ_ONLY = words(
  'A source that belongs to its server can’t be changed here.',
  'Une source qui appartient à son serveur ne peut pas être modifiée ici.',
);

/** They are read by their words, not by an address. */
const WITHOUT_ADDRESS = new Set(['qiv_news', 'script']);

type Checked = Pick<CollectedSource, 'id' | 'url' | 'mode' | 'serverId'>;

export function problemsOf({ id, url, mode, serverId }: Checked, call: Call): Record<string, Words | false> {
  const twin = url && call.table('sources').find((other) => other.id !== id && other.url === url);
  const wasSo = call.table('sources').get(id)?.url === url;
  return {
    mode: !Object.hasOwn(sourceTypes, mode) && words('There is no such type.', 'Ce type n’existe pas.'),
    server: (!serverOf(serverId) || serverId === READ_ONLY_SERVER) && READ_ONLY,
    url:
      (!WITHOUT_ADDRESS.has(mode) && !isWebAddress(url) && NO_ADDRESS) ||
      (twin && !wasSo
        ? words(`“${twin.name}” reads this address already.`, `« ${twin.name} » lit déjà cette adresse.`)
        : false),
  };
}

/** The settings of the types, under the names that they are kept by. Passwords and tokens are none: they never come back. */
const SETTINGS = [
  'Frequency',
  'FullText',
  'Depth',
  'MaxDocuments',
  'Exclude',
  'Account',
  'Query',
  'Script',
  'Agent',
];

/** Under the names of the form. */
export const settingsOf = ({ x_options: options }: CollectedSource) =>
  Object.fromEntries(SETTINGS.map((name) => [name.toLowerCase(), options[name]]));

export function keepSettings(source: CollectedSource, values: Record<string, unknown>): void {
  source.x_options.URL = source.url;
  for (const name of SETTINGS) {
    const value = values[name.toLowerCase()];
    if (value !== undefined) source.x_options[name] = value;
  }
}
