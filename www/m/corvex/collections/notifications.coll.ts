/*
 * Registers the list of notifications, whose extra action `getList` reads a path of its own with
 * `markallread=1` in the query.
 */
import App from '@/app';
import Notification from '@/corvex/models/notification.model';
import { Collection, type Actions } from '@/lib/mvc';

export default class Notifications extends Collection<Notification> {
  static model = Notification;
  static path = '/notifications/';

  actions(): Actions {
    return { getList: { path: '/notifications/get-list', query: { markallread: 1 } } };
  }
}

App.setCollections({ Notifications });
