/*
 * Serves the notifications of the person who asks. One test decides on reading, on the unread
 * count and on the list alike: the notification must belong to the caller, and the things it is
 * about must still exist outside the trash. What passes is shown with the ids in its data replaced
 * by the items they name.
 */
import type { Call } from '../core/call';
import { isoDate } from '../core/dates';
import { resource } from '../core/resource';
import { createNotifications, type Notification } from '../data/notifications';
import { personItem } from '../domain/people';

declare module '../core/resource' {
  interface Resources {
    notifications: Notification;
  }
}

/** What the members of a notification's data name. */
const RELATED = {
  document: 'capitalized-documents',
  entity: 'entities',
  newsletter: 'newsletters',
  dashboard: 'dashboards',
  poster: 'users',
  sender: 'users',
} as const;

/** Nobody can open what was deleted. Its writer may have gone: that is told without him. */
const isAboutSomething = ({ data }: Notification, { table }: Call) =>
  Object.entries(RELATED).every(([name, resourceName]) => {
    if (!(name in data) || resourceName === 'users') return true;
    const item = table(resourceName).get(data[name] as string);
    return item !== undefined && !('status' in item && item.status === 'trash');
  });

const isOwn = (notification: Notification, call: Call) =>
  notification.userId === call.user.id && isAboutSomething(notification, call);

const own = (call: Call) => call.table('notifications').filter((notification) => isOwn(notification, call));

export default resource('notifications', {
  type: 'Notification',
  rows: createNotifications,
  // The stored data is spread first so that the items built from RELATED take the place of their
  // ids; other members stay as they are. Only names present in the data are looked up, so a
  // notification gains no empty members.
  show: ({ time, data }, call) => ({
    userId: undefined,
    time: isoDate(time),
    data: {
      ...data,
      ...Object.fromEntries(
        Object.entries(RELATED)
          .filter(([name]) => name in data)
          .map(([name, resourceName]) => [
            name,
            resourceName === 'users'
              ? personItem(data[name] as string, call)
              : call.nested(resourceName, data[name] as string),
          ]),
      ),
    },
  }),
  read: isOwn,
  actions: {
    'GET /get-count': (call) => own(call).filter(({ isRead }) => !isRead).length,
    'GET /get-list'(call) {
      const latestFirst = own(call).toSorted((one, other) => other.time - one.time);
      const list = call.list('notifications', latestFirst);
      // own(call) is worked out again here, so the flag reaches all the notifications that the
      // caller may read, whatever part call.list picked for the answer.
      if (call.query.flag('markallread')) for (const notification of own(call)) notification.isRead = true;
      return list;
    },
  },
});
