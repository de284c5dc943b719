import MetaSearch from '@/corvex/components/metasearch/MetaSearch.vue';
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import { viewOfComponent } from '@/lib/component-view';

/** The search page, which tells itself when nothing was found. */
export default class MetasearchState extends BaseStateModule {
  getMainView() {
    return viewOfComponent(MetaSearch);
  }

  checkIfEmpty() {
    return false;
  }
}
