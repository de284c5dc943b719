/*
 * Serves the bouquets with the number of their sources in place of the list of source ids.
 */
import { resource } from '../core/resource';
import { createBouquets } from '../data/sources';

declare module '../core/resource' {
  interface Resources {
    bouquets: { id: string; name: string; sources: string[] };
  }
}

export default resource('bouquets', {
  type: 'Bouquet',
  rows: createBouquets,
  show: ({ sources }) => ({ sources: undefined, sourcesCount: sources.length }),
});
