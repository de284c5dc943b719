/*
 * Lists users by text, ids, article or action.
 */
import App from '@/app';
import User from '@/corvex/models/user.model';
import { BARE, Collection, type Id, type Query } from '@/lib/mvc';

export interface UsersOptions {
  query: string;
  /** Administrators only. */
  filter_admin: boolean;
  action: string;
  ids: readonly Id[];
  article_id: Id;
}

export default class Users extends Collection<User, UsersOptions> {
  static model = User;
  static path = '/users';

  /**
   * `filter_admin` becomes the marker `BARE` or undefined, not true or false. An empty `action`
   * becomes undefined as well, whereas an empty `query` is passed on as it is.
   */
  query(): Query {
    const { query, filter_admin, action, ids, article_id } = this.options;
    return {
      q: query,
      filter_admin: filter_admin ? BARE : undefined,
      action: action || undefined,
      id: ids,
      article_id,
    };
  }
}

App.setCollections({ Users });
