import App from '@/app';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { Consts } from '@/consts';
import {
  PageableCollection,
  type AnyCollection,
  type PageState,
  type RequestOptions,
  type SyncMethod,
} from '@/lib/mvc';

export interface InboxArticlesOptions {
  /** "getDocList" for the documents. */
  action: string;
}

interface InboxState extends PageState {
  /** Only the documents whose `userState` this is; the unprocessed ones at first. */
  filter_state?: string;
}

/** The documents of the user's inbox, one state at a time. */
export default class InboxArticles extends PageableCollection<CapitalizedDocument, InboxArticlesOptions> {
  static model = CapitalizedDocument;

  declare state: InboxState;

  path() {
    return this.options.action === 'getDocList' ? '/inbox/get-doclist' : '/inbox';
  }

  query() {
    return { filter_state: this.state.filter_state ?? Consts.BASKET_ARTICLE_UNPROCESSED };
  }

  /** A fetch may name another state, which the further pages then keep to. */
  sync(method: SyncMethod, target: AnyCollection, options: RequestOptions & { state?: Partial<InboxState> }) {
    Object.assign(this.state, options.state);
    return super.sync(method, target, options);
  }
}

App.setCollections({ InboxArticles });
