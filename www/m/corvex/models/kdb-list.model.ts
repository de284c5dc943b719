import App from '@/app';
import { Consts } from '@/consts';
import { many, RelationalModel, type Collection, type Id } from '@/lib/mvc';
import Hashtag from './hashtag.model';

export interface KDBListAttributes {
  id: Id;
  /** Its name. */
  value: string;
  termsCount: number;
  termsList: string[];
  /** 0: terms are looked for in titles and summaries; 1: in the text too. */
  detectionLevel: 0 | 1;
  /** Documents that hold a term get the list's hashtags. */
  activeAutoHashtags: boolean;
  hashtags: Collection<Hashtag>;
  status: boolean;
}

/** A list of terms of the knowledge base. */
export default class KDBList extends RelationalModel<KDBListAttributes> {
  static type = Consts.TYPE_KDB_LIST;

  static relations() {
    return { hashtags: many(Hashtag) };
  }

  static computed() {
    return { status: { get: (list: KDBList) => list.get('activeAutoHashtags'), transient: true } };
  }
}

App.setModels({ KDBList });
