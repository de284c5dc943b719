import BaseStateModule from '@/corvex/state-modules/base-state-module';
import SourceCategoryView from '../components/sourcecategory/views/sourcecategory.view';

export default class SourceCategoryState extends BaseStateModule {
  getMainView() {
    return SourceCategoryView;
  }
}
