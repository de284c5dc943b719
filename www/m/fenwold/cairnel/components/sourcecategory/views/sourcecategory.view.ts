import type SourceCategory from '@/corvex/models/source-category.model';
import SourceCategoriesView from './sourcecategories.view';
import SourcesCollectionView from './sources-collection.view';

/** One category: a card for each of its types. */
export default class SourceCategoryView extends SourceCategoriesView<SourceCategory> {
  protected createCards(): SourcesCollectionView {
    return new SourcesCollectionView({ collection: this.model.get('sourceType'), subscribable: true });
  }
}
