/*
 * Gives the state of a single category its main view, whichever category it is.
 */
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import SourceCategoryView from '@/fenwold/cairnel/components/sourcecategory/views/sourcecategory.view';

export default class SourceCategoryState extends BaseStateModule {
  getMainView() {
    return SourceCategoryView;
  }
}
