/*
 * Loads the newsletter templates as a list in client mode.
 */
import App from '@/app';
import NewsletterTemplate from '@/corvex/models/newsletter-template.model';
import { PageableCollection } from '@/lib/mvc';

export default class NewsletterTemplates extends PageableCollection<NewsletterTemplate> {
  static model = NewsletterTemplate;
  static path = '/newsletter-templates';
  static mode = 'client' as const;

  /**
   * The null page size sets no number of templates per page at the start.
   */
  firstState() {
    return { pageSize: null };
  }
}

App.setCollections({ NewsletterTemplates });
