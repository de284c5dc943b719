import BaseStateModule from '@/corvex/state-modules/base-state-module';

/** The search page, which tells itself when nothing was found. */
export default class MetasearchState extends BaseStateModule {
  getMainView() {
    return 'v!corvex/components/metasearch/MetaSearch';
  }

  checkIfEmpty() {
    return false;
  }
}
