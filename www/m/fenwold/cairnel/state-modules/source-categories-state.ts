/*
 * Gives the state of all categories its main view, handed over without being instantiated.
 */
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import SourceCategoriesView from '@/fenwold/cairnel/components/sourcecategory/views/sourcecategories.view';

export default class SourceCategoriesState extends BaseStateModule {
  getMainView() {
    return SourceCategoriesView;
  }
}
