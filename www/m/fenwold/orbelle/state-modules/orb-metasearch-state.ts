import BaseStateModule from '@/corvex/state-modules/base-state-module';

/** The search page, which tells itself when nothing was found. */
export default class MetasearchState extends BaseStateModule {
  getMainView() {
    return 'orbelle/components/metasearch/metasearch.view';
  }

  checkIfEmpty() {
    return false;
  }
}
