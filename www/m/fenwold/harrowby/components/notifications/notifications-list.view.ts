/*
 * Sorts the notifications it is given by date and draws each with the view registered for its
 * kind.
 */
import type Notification from '@/corvex/models/notification.model';
import { dateComparator } from '@/lib/helpers/helpers-models';
import { CollectionView, type AnyModel, type Collection } from '@/lib/mvc';
import { kinds } from './kinds';

/** The notifications of one period, the newest first. */
export default class NotificationsListView extends CollectionView<
  object,
  AnyModel,
  Collection<Notification>
> {
  className() {
    return 'notifications-list';
  }

  initialize() {
    this.collection.comparator = dateComparator;
    this.collection.sort();
  }

  childView(notification: Notification) {
    // The lookup must succeed: NotificationsView removes the kinds without a view before it builds
    // the lists, and another user of this class has to do the same.
    return kinds.get(notification.get('notificationType'))!;
  }
}
