/*
 * Draws the item of a saved search with its name and the number of documents found, and opens them
 * as a list. Unlike the kinds about a model, it builds its target by hand, from the ids in the
 * data.
 */
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import type { NavigationRequest } from '@/lib/navigation/requests';
import type { NotificationKind } from '@/fenwold/harrowby/components/notifications/kinds';
import NotificationItemView from '@/fenwold/harrowby/components/notifications/notifications-list-item.view';

interface UserRequestData {
  userRequestName: string;
  docIds: readonly Id[];
}

/** A saved search has found new documents. */
class UserRequestItemView extends NotificationItemView<UserRequestData> {
  protected getLabel() {
    return t('main:notifications.user_request_title', { name: this.data.userRequestName });
  }

  protected getSecondaryLabel() {
    return t('main:notifications.user_request_label', { count: this.data.docIds?.length ?? 0 });
  }

  protected getPicture() {
    return this.createPicture('user-request');
  }

  protected getTarget(): NavigationRequest | undefined {
    // Asks for the raw attribute, because the data getter turns missing data into an empty object
    // and a click would then open a list without ids.
    if (!this.model.get('data')) return undefined;
    return { route: [Consts.TYPE_DOC_LIST], ids: {}, cfg: { docListIds: this.data.docIds } };
  }
}

export default { notificationType: 'user_request', view: UserRequestItemView } satisfies NotificationKind;
