/*
 * Answers requests for the inbox: its counts and its list of articles. The counts are loaded into
 * a single `Inbox` that the store creates for itself, and `getCount` builds on `getModel` to give
 * them as a plain object. The requests for counts and articles turn the cache off, as both change
 * while the application runs.
 */
import InboxArticles, { type InboxArticlesOptions } from '@/corvex/collections/inbox-articles.coll';
import Inbox, { type InboxAttributes } from '@/corvex/models/inbox.model';
import type { PageableOptions } from '@/lib/mvc';
import Store, { type StoreAnswers, type StorePromise, type StoreRequest } from './store';

type InboxCounts = Omit<InboxAttributes, 'id'>;
type DocListRequest = StoreRequest<InboxArticles> & Partial<InboxArticlesOptions & PageableOptions>;

export class InboxStore extends Store<Inbox, InboxArticles> {
  static model = Inbox;
  static collection = InboxArticles;

  /** There is one inbox, whose counts everybody follows. */
  declare private inbox: Inbox;

  /**
   * `inbox` is only declared above, so the class emits no field that could overwrite the model set
   * here.
   */
  preinitialize(): void {
    super.preinitialize();
    this.inbox = new Inbox();
  }

  getModel(request: StoreRequest<Inbox> = {}): StorePromise<Inbox> {
    // The fixed fields follow the spread, so a caller can't swap the shared model for another.
    return this.getItem({
      ...request,
      id: 'inbox',
      model: this.inbox,
      action: 'getCount',
      useCache: false,
    });
  }

  getCount(request: StoreRequest<InboxCounts> = {}): StorePromise<InboxCounts> {
    const counts = (inbox: Inbox): InboxCounts => ({
      articlesCount: inbox.get('articlesCount'),
      unprocessedArticlesCount: inbox.get('unprocessedArticlesCount'),
      unreadCount: inbox.get('unreadCount'),
      name: inbox.get('name'),
      basketId: inbox.get('basketId'),
    });
    // The callback is wrapped and the promise mapped below, so both ways of answering give plain
    // counts instead of the model.
    const answer = this.getModel({
      ...request,
      success: (inbox, status) => request.success?.(counts(inbox), status),
    });
    return answer.then(counts) as StorePromise<InboxCounts>;
  }

  getDocList(request: DocListRequest = {}): StorePromise<InboxArticles> {
    return this.getCollection({ ...request, action: 'getDocList', useCache: false });
  }
}

const operations = ['getModel', 'getCount', 'getDocList'] as const;

export default new InboxStore().answer('inbox', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'inbox', InboxStore, typeof operations> {}
}
