/*
 * Draws and opens the notification about a comment, which may sit on a document or on an entity.
 * The document comes first for the title, the picture and the target; the entity is the fallback.
 * The default export ties the view to the string 'comment', under which the list looks it up.
 */
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import type { NotificationKind } from '@/fenwold/harrowby/components/notifications/kinds';
import NotificationItemView from '@/fenwold/harrowby/components/notifications/notifications-list-item.view';

interface CommentData {
  document: object;
  entity: object;
  poster: object;
  comment: object;
  /** "ping": the comment names the user. */
  commentType: string;
}

class CommentItemView extends NotificationItemView<CommentData> {
  protected getLabel() {
    return this.textOf('poster', 'presentationName');
  }

  protected getSecondaryLabel() {
    const title = this.textOf('document', 'title') || this.textOf('entity', 'title');
    const isPing = this.data.commentType === 'ping';
    return t(`main:notifications.${isPing ? 'pinged_comment_label' : 'comment_label'}`, { title });
  }

  protected getPicture() {
    const document = this.related('document');
    // For an entity this returns undefined: the avatar puts itself into the region once it has
    // loaded.
    return document ? this.createPicture('comment', document) : this.showEntityAvatar(this.related('entity'));
  }

  protected getTarget() {
    const document = this.related('document');
    // When neither record gives a model, targetOf returns undefined and a click only closes the
    // side.
    if (!document) {
      return this.targetOf(Consts.TYPE_ENTITY, this.related('entity'), { openCommentsAtStart: true });
    }
    return this.targetOf(Consts.TYPE_CAPITALIZED_DOCUMENT, document, {
      hideCloseButton: true,
      scrollToCommentsAtStart: true,
      forceFetchComments: true,
    });
  }
}

export default { notificationType: 'comment', view: CommentItemView } satisfies NotificationKind;

declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    /** Shows the comments of an entity at once. */
    openCommentsAtStart?: boolean;
    /** Goes to the comments of a document, and asks the server for them again. */
    scrollToCommentsAtStart?: boolean;
    forceFetchComments?: boolean;
  }
}
