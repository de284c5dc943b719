import App from '@/app';
import { Consts } from '@/consts';
import { many, RelationalModel, type Collection, type Id } from '@/lib/mvc';
import type Hashtag from './hashtag.model';

export interface HashtagGroupAttributes {
  id: Id;
  name: string;
  /** As the server counted them; the list may hold fewer. */
  hashtagsCount?: number;
  hashtags: Collection<Hashtag>;
  /** Whether the administration shows this group now. */
  selected?: boolean;
}

export default class HashtagGroup extends RelationalModel<HashtagGroupAttributes> {
  static type = Consts.TYPE_HASHTAG_GROUP;
  static path = '/hashtag-groups';

  static relations() {
    return { hashtags: many('Hashtag', { json: 'id' }) };
  }
}

App.setModels({ HashtagGroup });
