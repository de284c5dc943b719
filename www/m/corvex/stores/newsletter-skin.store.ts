/*
 * Binds the skin model and its collection to the shared store and answers `newsletter-skin`
 * requests. One tuple of operations serves both the running store and the channel's types, so the
 * two can't drift apart.
 */
import NewsletterSkins from '@/corvex/collections/newsletter-skins.coll';
import NewsletterSkin from '@/corvex/models/newsletter-skin.model';
import Store, { type StoreAnswers } from './store';

export class NewsletterSkinStore extends Store<NewsletterSkin, NewsletterSkins> {
  static model = NewsletterSkin;
  static collection = NewsletterSkins;
}

const operations = ['getCollection', 'getItem', 'create', 'update', 'delete'] as const;

export default new NewsletterSkinStore().answer('newsletter-skin', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'newsletter-skin', NewsletterSkinStore, typeof operations> {}
}
