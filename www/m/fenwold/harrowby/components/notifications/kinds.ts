import type { ViewClass } from '@/lib/mvc';

/** A kind of notification and the view of its items, the default export of a file in `kinds`. */
export interface NotificationKind {
  notificationType: string;
  view: ViewClass;
}

const files = import.meta.glob<NotificationKind>('./kinds/*.ts', { eager: true, import: 'default' });

/** The views by what a notification is about. Others aren't shown. */
export const kinds = new Map(
  Object.values(files).map(({ notificationType, view }) => [notificationType, view]),
);
