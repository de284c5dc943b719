import App from '@/app';
import { Consts } from '@/consts';
import KDBList from '@/corvex/models/kdb-list.model';
import { PageableCollection } from '@/lib/mvc';

export interface KDBListsOptions {
  query: string;
  /** The module whose lists are asked for; that of the search when not given. */
  module: string;
  withAutoHashtags: boolean;
  /** Looks for the query in the terms too. */
  searchInTerms: boolean;
}

export default class KDBLists extends PageableCollection<KDBList, KDBListsOptions> {
  static model = KDBList;
  static path = '/kdb/lists';

  query() {
    const { options } = this;
    return {
      q: options.query,
      mod: options.module ?? Consts.MODULE_SRCH,
      with_autohashtags: options.withAutoHashtags,
      search_terms: options.searchInTerms,
    };
  }
}

App.setCollections({ KDBLists });
