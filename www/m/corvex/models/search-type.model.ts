import App from '@/app';
import { RelationalModel } from '@/lib/mvc';

/** A kind of things that can be searched, known by its name. */
export default class SearchType extends RelationalModel<{ name: string }> {
  static type = 'search-type';
  static idAttribute = 'name';
}

App.setModels({ SearchType });
