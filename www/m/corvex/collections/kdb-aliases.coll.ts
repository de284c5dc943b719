/*
 * Looks up aliases by a text, with the module fixed to that of the search.
 */
import App from '@/app';
import { Consts } from '@/consts';
import KDBAlias from '@/corvex/models/kdb-alias.model';
import { Collection } from '@/lib/mvc';

export default class KDBAliases extends Collection<KDBAlias, { query: string }> {
  static model = KDBAlias;
  static path = '/kdb/alias';

  query() {
    return { q: this.options.query, mod: Consts.MODULE_SRCH };
  }
}

App.setCollections({ KDBAliases });
