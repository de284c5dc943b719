/*
 * Answers `newsletter-history` requests on the main channel by binding the model to the shared
 * store: a sending can be read or deleted, but not listed, created or updated this way.
 */
import NewsletterHistory from '@/corvex/models/newsletter-history.model';
import Store, { type StoreAnswers } from './store';

export class NewsletterHistoryStore extends Store<NewsletterHistory> {
  static model = NewsletterHistory;
}

const operations = ['getItem', 'delete'] as const;

export default new NewsletterHistoryStore().answer('newsletter-history', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<
    'newsletter-history',
    NewsletterHistoryStore,
    typeof operations
  > {}
}
