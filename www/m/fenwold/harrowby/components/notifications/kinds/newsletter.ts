import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import type { NotificationKind } from '@/fenwold/harrowby/components/notifications/kinds';
import NotificationItemView from '@/fenwold/harrowby/components/notifications/notifications-list-item.view';

interface NewsletterData {
  newsletter: object;
  /** The topic that the newsletter was added to. */
  dashboard: object;
  articlesCount: number;
  newsletterHistoryId: number | string;
}

/** A newsletter was sent, or belongs to a topic from now on. */
class NewsletterItemView extends NotificationItemView<NewsletterData> {
  protected getLabel() {
    return this.textOf('newsletter', 'name');
  }

  protected getSecondaryLabel() {
    if (this.related('dashboard')) {
      const name = this.textOf('dashboard', 'name');
      return t('main:notifs_newsletter_addedToDashboard_label').replace('%s', () => name);
    }
    const count = String(this.data.articlesCount ?? 0);
    return this.related('newsletter') ? t('main:notifs_newsletter_label').replace('%d', count) : '';
  }

  protected getPicture() {
    return this.createPicture('newsletter', this.related('newsletter'));
  }

  protected getTarget() {
    const newsletterHistoryId = Number.parseInt(String(this.data.newsletterHistoryId), 10);
    return this.targetOf(Consts.TYPE_NEWSLETTER, this.related('newsletter'), {
      withHistory: true,
      useCache: false,
      ...(newsletterHistoryId > 0 && { newsletterHistoryId }),
    });
  }
}

export default { notificationType: 'newsletter', view: NewsletterItemView } satisfies NotificationKind;

declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    /** The sending that a newsletter shows first. */
    newsletterHistoryId?: number;
    /** The one that it shows, also when nobody has chosen it: the address of a document below names it. */
    shownHistoryId?: number;
  }
}
