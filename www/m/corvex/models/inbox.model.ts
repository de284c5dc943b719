/*
 * Describes the signed-in user's inbox, whose address is fixed and carries no id, and whose count
 * has an address of its own.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel, type Id } from '@/lib/mvc';

export interface InboxAttributes {
  id: Id;
  name: string;
  articlesCount: number;
  unprocessedArticlesCount: number;
  unreadCount: number;
  basketId: Id;
}

/** The basket into which others recommend documents to the signed-in user. */
export default class Inbox extends RelationalModel<InboxAttributes> {
  static type = Consts.TYPE_INBOX;

  static computed() {
    // The inbox's own id serves as its basket id, so the two can't differ.
    return { basketId: { get: ({ id }: Inbox) => id } };
  }

  path() {
    return '/inbox';
  }

  actions() {
    return { getCount: '/inbox/get-count' };
  }
}

App.setModels({ Inbox });
