/*
 * Registers the plain list of tags, read from `/tags`.
 */
import App from '@/app';
import Tag from '@/corvex/models/tag.model';
import { Collection } from '@/lib/mvc';

export default class Tags extends Collection<Tag> {
  static model = Tag;
  static path = '/tags';
}

App.setCollections({ Tags });
