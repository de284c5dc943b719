/*
 * Shows the newsletters as a list of cards, and fills the place of the list's add button with a
 * link to the newsletter wizard.
 */
import { wizardAddress } from '@/corvex/components/newsletter-wizard/wizard-address';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { showMarkup } from '@/ui/core/markup';
import CardListViewerView from '@/fenwold/harrowby/components/card-list/views/card-list-viewer.view';
import NewsletterCardView from '@/fenwold/harrowby/components/explorer/cards/newsletter-card.view';

/** The newsletters that the user gets. */
export default class MyNewslettersView extends CardListViewerView<undefined> {
  static cardView = NewsletterCardView;

  onRender() {
    super.onRender();
    const address = wizardAddress();
    // Without an address for the wizard there is nothing to link to, and the place stays as the
    // parent rendered it.
    if (!address) return;
    showMarkup(
      this.el.querySelector<HTMLElement>('.js-add-button')!,
      html`<a class="btn btn-flat btn-primary" href="${address}"
        >${t('korvane:newsletter-wizard.open-new')}</a
      >`,
    );
  }

  getTitle() {
    return t('harrowby:navbar.my-followed-newsletters');
  }
}
