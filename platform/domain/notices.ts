/*
 * Stores a recommended document in a person's inbox and then announces it; a document that is
 * there already brings neither a second entry nor a second notification.
 */
import type { Call } from '../core/call';
import { blankBasketArticle } from '../data/baskets';
import type { Notification } from '../data/notifications';
import { inboxOf } from './people';

/** Tells somebody what another person did. */
export function notify(
  userId: string,
  by: string,
  notificationType: Notification['notificationType'],
  data: Notification['data'],
  { table }: Call,
): void {
  // Nobody hears of his own deeds, and an account that is gone gets no row.
  if (userId === by || !table('users').get(userId)) return;
  const time = Math.floor(Date.now() / 1000);
  table('notifications').add({ userId, notificationType, time, isRead: false, data });
}

/** Recommends a document to somebody. Answers whether it is new in his inbox. */
export function putIntoInbox(userId: string, article: string, sender: string, call: Call): boolean {
  // The person must have an inbox by now, which keepReachable sees to.
  const basket = inboxOf(userId, call)!.id;
  const articles = call.table('basket-articles');
  if (articles.find((entry) => entry.basket === basket && entry.article === article)) return false;
  articles.add({ ...blankBasketArticle(), basket, article });
  notify(userId, sender, 'document', { document: article, sender }, call);
  return true;
}
