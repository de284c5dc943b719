import App from '@/app';
import SourceCategory from '@/corvex/models/source-category.model';
import { Collection } from '@/lib/mvc';

/** The categories of the catalogue, which the store fills. */
export default class SourceCategories extends Collection<SourceCategory> {
  static model = SourceCategory;
}

App.setCollections({ SourceCategories });
