/*
 * Answers requests about baskets, mostly through the base store, and adds one operation that saves
 * the order of a basket's articles.
 */
import Baskets from '@/corvex/collections/baskets.coll';
import Basket from '@/corvex/models/basket.model';
import { restUrl, type Id } from '@/lib/mvc';
import Store, { type StoreAnswers, type StorePromise, type StoreRequest } from './store';

export class BasketStore extends Store<Basket, Baskets> {
  static model = Basket;
  static collection = Baskets;

  /** Keeps the order in which a newsletter shows the basket's articles. */
  orderArticles(request: StoreRequest & { id: Id; articleIds: readonly Id[] }): StorePromise<unknown> {
    const url = restUrl(`${Basket.path}/${encodeURIComponent(request.id)}/order`);
    // The place in the array is the order: ids 7, 3, 5 go out as {"articles":[7,3,5]}.
    return this.send(request, { url, method: 'PATCH', json: { articles: request.articleIds } });
  }
}

/**
 * `delete` is not in this list, so the channel's types don't offer it for baskets.
 */
const operations = ['getCollection', 'getItem', 'create', 'update', 'orderArticles'] as const;

export default new BasketStore().answer('basket', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'basket', BasketStore, typeof operations> {}
}
