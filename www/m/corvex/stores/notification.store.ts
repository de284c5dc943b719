import Notifications from '@/corvex/collections/notifications.coll';
import Notification from '@/corvex/models/notification.model';
import { restUrl } from '@/lib/mvc';
import Store, { type ListRequest, type StoreAnswers, type StorePromise } from './store';

export class NotificationStore extends Store<Notification, Notifications> {
  static model = Notification;
  static collection = Notifications;

  /** How many notifications the user hasn't seen. Nobody is told when the count can't be had. */
  getUnreadCount(): StorePromise<number> {
    return this.sendQuietly({}, { url: restUrl('/notifications/get-count'), read: Number });
  }

  /** The latest notifications; the server takes them as seen from now on. */
  getCollection(request: ListRequest<Notifications> = {}): StorePromise<Notifications> {
    return super.getCollection({ ...request, action: 'getList', useCache: false });
  }
}

const operations = ['getUnreadCount', 'getCollection'] as const;

export default new NotificationStore().answer('notification', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'notification', NotificationStore, typeof operations> {}
}
