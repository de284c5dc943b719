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

const own = (call: Call) => call.table('notifications').filter(({ userId }) => userId === call.user.id);

export default resource('notifications', {
  type: 'Notification',
  rows: createNotifications,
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
  read: ({ userId }, { user }) => userId === user.id,
  actions: {
    'GET /get-count': (call) => own(call).filter(({ isRead }) => !isRead).length,
    'GET /get-list'(call) {
      const latestFirst = own(call).toSorted((one, other) => other.time - one.time);
      const list = call.list('notifications', latestFirst);
      if (call.query.flag('markallread')) for (const notification of own(call)) notification.isRead = true;
      return list;
    },
  },
});
