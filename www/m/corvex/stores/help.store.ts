/*
 * Answers requests for help texts. The table of contents and the search add the application, the
 * language and their own flags to the request and hand it to the base store's `getCollection`;
 * plain reads get none of these additions.
 */
import Helps from '@/corvex/collections/helps.coll';
import Help from '@/corvex/models/help.model';
import Store, { type ListRequest, type StoreAnswers, type StorePromise } from './store';
import userStore from './user.store';

type HelpsRequest = ListRequest<Helps>;

/** The help of the running application, in the user's language. */
export class HelpStore extends Store<Help, Helps> {
  static model = Help;
  static collection = Helps;

  /** The table of contents: the chapters, with their sections below them. */
  getToC(request: HelpsRequest = {}): StorePromise<Helps> {
    const included = { includelabels: true, includename: true, includehasaccess: true };
    // The additions come last, so a caller can't override them.
    return this.getCollection({ ...request, ...this.edition(), ...included });
  }

  getSearchResults(request: HelpsRequest): StorePromise<Helps> {
    return this.getCollection({ ...request, ...this.edition(), filterstatus: 'active' });
  }

  /**
   * Evaluated for each request, since the user may load or change later. Without a user `lang` is
   * undefined.
   */
  private edition() {
    return { app: APP_NAME, lang: userStore.currentUser?.get('lang')?.toUpperCase() };
  }
}

const operations = ['getToC', 'getSearchResults', 'getItem', 'getCollection'] as const;

export default new HelpStore().answer('help', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'help', HelpStore, typeof operations> {}
}
