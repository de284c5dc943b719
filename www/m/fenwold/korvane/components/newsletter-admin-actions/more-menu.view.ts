/*
 * Draws a menu from a record of offers and leaves out what isn't offered. It handles no clicks
 * itself: an entry only bears its key as an attribute, and the view that opens the menu acts on
 * the choice.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';

export interface Offers {
  canDelete?: boolean;
  canViewHistory?: boolean;
  canDuplicate?: boolean;
  /** Where anybody can subscribe. */
  subscribePermalink?: string;
}

/**
 * These are also names of methods of `NewsletterAdminActionsView`, which calls the one picked by
 * its key. A new key needs a method there.
 */
export type MenuKey = 'viewHistory' | 'duplicate' | 'shareUrl' | 'delete';

/** The rarer things to do with a newsletter. */
export default class MoreMenu extends View<{ offers: Offers }> {
  className() {
    return 'mdc-list mdc-list--dense';
  }

  template() {
    const { canViewHistory, canDuplicate, subscribePermalink, canDelete } = this.options.offers;
    // `isOffered` may be a flag or the link itself; an empty or missing link becomes false, like a
    // flag that isn't set.
    const entry = (isOffered: unknown, key: MenuKey, label: string) =>
      Boolean(isOffered) &&
      html`<div
        zelk-menu-focusable
        role="menuitem"
        tabindex="-1"
        class="mdc-list-item"
        data-menu-item-name="${key}"
      >
        ${label}
      </div>`;
    return html`${[
      entry(canViewHistory, 'viewHistory', t('korvane:newsletter-admin.history')),
      entry(canDuplicate, 'duplicate', t('korvane:newsletter-admin.duplicate')),
      entry(subscribePermalink, 'shareUrl', t('korvane:newsletter-admin.share')),
      entry(canDelete, 'delete', t('main:common.delete')),
    ]}`;
  }
}
