/*
 * Registers the plain list of search types, read from `/search-types`.
 */
import App from '@/app';
import SearchType from '@/corvex/models/search-type.model';
import { Collection } from '@/lib/mvc';

export default class SearchTypes extends Collection<SearchType> {
  static model = SearchType;
  static path = '/search-types';
}

App.setCollections({ SearchTypes });
