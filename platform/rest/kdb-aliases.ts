/*
 * Offers the aliases of the term bases with the resource's defaults alone.
 */
import { resource } from '../core/resource';
import { createAliases, type BaseEntry } from '../data/term-bases';

declare module '../core/resource' {
  interface Resources {
    'kdb/alias': BaseEntry;
  }
}

export default resource('kdb/alias', { type: 'KDBAlias', rows: createAliases });
