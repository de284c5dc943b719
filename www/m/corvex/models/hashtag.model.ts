import App from '@/app';
import { Consts } from '@/consts';
import { one, RelationalModel, type Id } from '@/lib/mvc';
import type HashtagGroup from './hashtag-group.model';

export interface HashtagAttributes {
  id: Id;
  /** The text without the leading "#". */
  value: string;
  group: HashtagGroup | null;
  /** The counts are there when the list was asked for with them. */
  countDocuments?: number;
  countSources?: number;
  countEntities?: number;
  countLists?: number;
  /** How many of the documents at hand carry it. */
  docCount?: number;
}

export default class Hashtag extends RelationalModel<HashtagAttributes> {
  static type = Consts.TYPE_HASHTAG;
  static path = '/hashtags';

  static relations() {
    return { group: one('HashtagGroup', { json: 'id' }) };
  }
}

App.setModels({ Hashtag });
