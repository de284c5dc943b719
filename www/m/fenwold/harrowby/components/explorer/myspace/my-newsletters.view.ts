import { t } from '@/lib/i18n';
import CardListViewerView from '../../card-list/views/card-list-viewer.view';
import NewsletterCardView from '../cards/newsletter-card.view';

/** The newsletters that the user gets. */
export default class MyNewslettersView extends CardListViewerView<undefined> {
  static cardView = NewsletterCardView;

  getTitle() {
    return t('harrowby:navbar.my-followed-newsletters');
  }
}
