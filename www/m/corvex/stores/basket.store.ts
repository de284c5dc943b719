import Baskets from '@/corvex/collections/baskets.coll';
import Basket from '@/corvex/models/basket.model';
import Store, { type StoreAnswers } from './store';

export class BasketStore extends Store<Basket, Baskets> {
  static model = Basket;
  static collection = Baskets;
}

const operations = ['getCollection', 'getItem', 'create'] as const;

export default new BasketStore().answer('basket', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'basket', BasketStore, typeof operations> {}
}
