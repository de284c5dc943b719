/*
 * Loads the newsletter skins as a list in client mode.
 */
import App from '@/app';
import NewsletterSkin from '@/corvex/models/newsletter-skin.model';
import { PageableCollection } from '@/lib/mvc';

export default class NewsletterSkins extends PageableCollection<NewsletterSkin> {
  static model = NewsletterSkin;
  static path = '/newsletter-skins';
  static mode = 'client' as const;

  /**
   * The null page size sets no number of skins per page at the start.
   */
  firstState() {
    return { pageSize: null };
  }
}

App.setCollections({ NewsletterSkins });
