import UserRequests from '@/corvex/collections/user-requests.coll';
import UserRequest from '@/corvex/models/user-request.model';
import { sync, type Id } from '@/lib/mvc';
import Store, { type ItemRequest, type ListRequest, type StoreAnswers, type StorePromise } from './store';

type StateRequest = ItemRequest<UserRequest> & { state: boolean };

export class UserRequestsStore extends Store<UserRequest, UserRequests> {
  static model = UserRequest;
  static collection = UserRequests;

  getCollection(request: ListRequest<UserRequests> = {}): StorePromise<UserRequests> {
    return super.getCollection({ ...request, action: 'requests', useCache: false });
  }

  updatePin({ state, ...request }: StateRequest): StorePromise<UserRequest> {
    return this.act(request, state ? 'pin' : 'unpin');
  }

  updateAlert({ state, ...request }: StateRequest): StorePromise<UserRequest> {
    return this.act(request, state ? 'alert' : 'unalert');
  }

  /** Sends what the search finds, all in one mail or each document in its own. Who asks reports a failure. */
  sendByEmail({ data }: { data: { id: Id; mode: 'single' | 'newsletter' } }): JQuery.jqXHR {
    const { id, mode } = data;
    return sync('create', UserRequest.findOrCreate({ id }), { action: 'sendByEmail', mode });
  }

  /** For demonstrations: sends the mail of an alert now. */
  demoSendMail(request: { id: Id }): StorePromise<UserRequest> {
    return this.act(request, 'demoSendMail', 'POST');
  }

  /** For demonstrations: forgets some results, so that the next run finds new ones. */
  demoRemoveOldResults(request: { id: Id }): StorePromise<UserRequest> {
    return this.act(request, 'demoRemoveOldResults', 'POST');
  }
}

const operations = [
  'getCollection',
  'getItem',
  'update',
  'updatePin',
  'updateAlert',
  'delete',
  'sendByEmail',
  'demoSendMail',
  'demoRemoveOldResults',
] as const;

export default new UserRequestsStore().answer('user-request', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'user-request', UserRequestsStore, typeof operations> {}
}
