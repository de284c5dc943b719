import BaseStateModule from '@/corvex/state-modules/base-state-module';
import MetasearchView from '@/fenwold/orbelle/components/metasearch/metasearch.view';

/** The search page, which tells itself when nothing was found. */
export default class MetasearchState extends BaseStateModule {
  getMainView() {
    return MetasearchView;
  }

  checkIfEmpty() {
    return false;
  }
}
