/*
 * Offers bouquets on the main channel for reading only, as a list or one by one, with the base
 * store doing the work for both.
 */
import Bouquets from '@/corvex/collections/bouquets.coll';
import Bouquet from '@/corvex/models/bouquet.model';
import Store, { type StoreAnswers } from './store';

export class BouquetStore extends Store<Bouquet, Bouquets> {
  static model = Bouquet;
  static collection = Bouquets;
}

const operations = ['getCollection', 'getItem'] as const;

export default new BouquetStore().answer('bouquet', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'bouquet', BouquetStore, typeof operations> {}
}
