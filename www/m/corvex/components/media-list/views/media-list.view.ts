/*
 * Draws one MediaListItem for each attachment of its collection and adds nothing but a class name
 * for the row.
 */
import type Attachment from '@/corvex/models/attachment.model';
import { CollectionView, type Collection } from '@/lib/mvc';
import MediaListItem from './media-list-item.view';

/** Pictures and videos in a row. */
export default class MediaCardsView extends CollectionView<
  object,
  unknown,
  Collection<Attachment>,
  MediaListItem
> {
  static childView = MediaListItem;

  className() {
    return 'videoList_row';
  }
}
