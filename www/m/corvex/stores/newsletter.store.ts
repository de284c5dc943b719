/*
 * Answers `newsletter` requests, adding previews, copies and subscriptions to what the shared
 * store does. `update` passes its extra flags through the model's own options, while `copy` and
 * `toggleSubscription` send an action on one newsletter.
 */
import Newsletters from '@/corvex/collections/newsletters.coll';
import Newsletter from '@/corvex/models/newsletter.model';
import { Consts } from '@/consts';
import { type Id } from '@/lib/mvc';
import Store, { type ItemRequest, type StoreAnswers, type StorePromise, type StoreRequest } from './store';

type NewsletterRequest = ItemRequest<Newsletter>;

export class NewsletterStore extends Store<Newsletter, Newsletters> {
  static model = Newsletter;
  static collection = Newsletters;
  static contextName = Consts.TYPE_NEWSLETTER;

  /** Saves a newsletter or, with `withPreview`, asks how it would look. */
  update(request: NewsletterRequest): StorePromise<Newsletter> {
    const { withPreview, limit, sendmailOptions } = request;
    const { options } = this.itemOf(request);
    // The options are cleared as soon as `super.update` returns, not when the answer comes, so
    // they must be read while the request is being built. With `limit: 50` a preview asks for
    // `perPage=50`.
    Object.assign(options, { withPreview, limit, sendmailOptions });
    try {
      return super.update(request);
    } finally {
      // The same newsletter may be saved next: these must not stay.
      Object.assign(options, { withPreview: false, limit: undefined, sendmailOptions: undefined });
    }
  }

  copy(request: StoreRequest<Newsletter> & { id: Id; name: string; activated?: boolean }) {
    const { name, activated, ...rest } = request;
    // Lists on display don't know the copy yet, so they are refreshed once it is made.
    return this.act({ ...rest, data: { name, activated } }, 'copy', 'POST').done(() =>
      this.refreshShownLists(),
    );
  }

  /** Subscribes the signed-in user, or ends that. */
  toggleSubscription(request: StoreRequest<Newsletter> & { state: boolean }): StorePromise<Newsletter> {
    const { state, ...rest } = request;
    // The wanted state is sent, not a flip, so asking twice for `true` means the same as asking
    // once.
    return this.act({ ...rest, data: { isSubscribed: state } }, 'subscribe');
  }
}

const operations = [
  'getItem',
  'getCollection',
  'getContext',
  'update',
  'copy',
  'toggleSubscription',
] as const;

export default new NewsletterStore().answer('newsletter', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'newsletter', NewsletterStore, typeof operations> {}
}
