import App from '@/app';
import SourceType from '@/corvex/models/source-type.model';
import { Collection } from '@/lib/mvc';

/** The types of the catalogue, which the store fills. */
export default class SourceTypes extends Collection<SourceType> {
  static model = SourceType;
}

App.setCollections({ SourceType: SourceTypes });
