/*
 * Builds the addresses of lists and of the documents in them, joined with slashes, and leads to
 * the inbox. A document's address begins with that of its list.
 */
import { Consts } from '@/consts';
import type Document from '@/corvex/models/documents/document.model';
import { leavePage } from '@/lib/navigation/leaving';
import { mainChannel } from '@/message-channels';
import routes from './constants/routes';
import type { ListPlace } from './notifications';

/**
 * The dashboard and widget ids count only outside the basket mode; a missing one would leave an
 * empty segment.
 */
export function listAddress({ displayMode, contextIds, state }: ListPlace): string {
  const list =
    displayMode === Consts.TYPE_BASKET
      ? [routes.INBOX, routes.INBOX_LIST]
      : [
          routes.DOC_LIST_GROUP,
          contextIds[Consts.TYPE_DASHBOARD],
          routes.DOC_LIST,
          contextIds[Consts.TYPE_WIDGET],
        ];
  return [...list, state].join('/');
}

export const goToInbox = () =>
  leavePage(() => mainChannel.request('controller:goToLanternel', { newWindow: false, route: routes.INBOX }));

export function documentAddress(place: ListPlace, document: Document): string {
  const kind =
    document.getType() === Consts.TYPE_INDEXED_DOCUMENT ? routes.DOC_INDEXED : routes.DOC_CAPITALIZED;
  // Encoded, so that an id such as "a/b" becomes "a%2Fb" and adds no segment.
  return [listAddress(place), kind, encodeURIComponent(document.id!)].join('/');
}
