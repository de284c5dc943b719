/*
 * Reuses the document item for contributions: name, quoted title and target are inherited, while
 * the second label and the sign of the picture are replaced.
 */
import { t } from '@/lib/i18n';
import type { NotificationKind } from '@/fenwold/harrowby/components/notifications/kinds';
import { DocumentItemView } from './document';

/** Somebody has contributed a document. */
class ContributionItemView extends DocumentItemView {
  protected getSecondaryLabel() {
    return t('main:notifications.contribution_label');
  }

  protected getPicture() {
    return this.createPicture('contribution', this.related('document'));
  }
}

export default { notificationType: 'contribution', view: ContributionItemView } satisfies NotificationKind;
