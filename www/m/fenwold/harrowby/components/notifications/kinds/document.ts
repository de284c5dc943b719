/*
 * Draws the item for a recommended document, with the sender's name, a fixed phrase and the quoted
 * title, and opens the document on a click. The class is exported because the contribution kind
 * extends it, so a change to its label, message or target shows there as well.
 */
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import type { NotificationKind } from '@/fenwold/harrowby/components/notifications/kinds';
import NotificationItemView from '@/fenwold/harrowby/components/notifications/notifications-list-item.view';

interface DocumentData {
  document: object;
  sender: object;
}

/** Somebody recommends a document. */
export class DocumentItemView extends NotificationItemView<DocumentData> {
  protected getLabel() {
    return this.textOf('sender', 'presentationName');
  }

  protected getSecondaryLabel() {
    return t('main:notifs_advancedreco_label');
  }

  protected getMessage() {
    // The quotes stand even without a title, so this message is never empty and its paragraph is
    // drawn.
    return `"${this.textOf('document', 'title')}"`;
  }

  protected getPicture() {
    return this.createPicture('document', this.related('document'));
  }

  protected getTarget() {
    const document = this.related('document');
    return this.targetOf(Consts.TYPE_CAPITALIZED_DOCUMENT, document, { hideCloseButton: true });
  }
}

export default { notificationType: 'document', view: DocumentItemView } satisfies NotificationKind;

declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    /** Leaves out the button that closes a document beside its list. */
    hideCloseButton?: boolean;
  }
}
