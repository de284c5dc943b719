/*
 * A plain list of hashtag groups from one fixed address, without criteria of its own.
 */
import App from '@/app';
import HashtagGroup from '@/corvex/models/hashtag-group.model';
import { Collection } from '@/lib/mvc';

export default class HashtagGroups extends Collection<HashtagGroup> {
  static model = HashtagGroup;
  static path = '/hashtag-groups';
}

App.setCollections({ HashtagGroups });
