import type { Call } from '../core/call';
import { pictureAddress } from '../core/picture';
import { resource } from '../core/resource';
import { createNotifications, type Notification } from '../data/notifications';

declare module '../core/resource' {
  interface Resources {
    notifications: Notification;
  }
}

const RELATED = { poster: 'users', sender: 'users' } as const;

const own = (call: Call) => call.table('notifications').filter(({ userId }) => userId === call.user.id);

function documentOf(id: unknown, { world }: Call): object | undefined {
  const document = world.documents.find((candidate) => candidate.id === id);
  return (
    document && {
      '@id': `/rest/capitalized-documents/${document.id}`,
      '@type': 'CapitalizedDocument',
      title: document.title,
      thumbnail: pictureAddress(document.picture),
    }
  );
}

function entityOf(id: unknown, { world }: Call): object | undefined {
  const entity = world.entities.find((candidate) => candidate.id === id);
  return (
    entity && {
      '@id': `/rest/entities/${entity.id}`,
      '@type': 'Entity',
      name: entity.name,
      title: entity.name,
      entityType: entity.type,
      avatar: entity.avatar,
    }
  );
}

export default resource('notifications', {
  type: 'Notification',
  rows: createNotifications,
  show: ({ time, data }, call) => ({
    userId: undefined,
    time: new Date(time * 1000).toISOString(),
    data: {
      ...data,
      document: documentOf(data.document, call),
      entity: entityOf(data.entity, call),
      ...Object.fromEntries(
        Object.entries(RELATED)
          .filter(([name]) => name in data)
          .map(([name, resourceName]) => [name, call.nested(resourceName, data[name] as string)]),
      ),
    },
  }),
  read: ({ userId }, { user }) => userId === user.id,
  actions: {
    'GET /get-count': (call) => own(call).filter(({ isRead }) => !isRead).length,
    'GET /get-list'(call) {
      const list = call.list('notifications');
      if (call.query.flag('markallread')) for (const notification of own(call)) notification.isRead = true;
      return list;
    },
  },
});
