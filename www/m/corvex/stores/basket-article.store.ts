import BasketArticles from '@/corvex/collections/basket-articles.coll';
import BasketArticle from '@/corvex/models/basket-article.model';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { restUrl, type Id } from '@/lib/mvc';
import Store, { type StoreAnswers, type StorePromise, type StoreRequest } from './store';

interface DocumentInBasket extends StoreRequest<CapitalizedDocument> {
  /** The document; who asks knows nothing of its article in the basket. */
  model: CapitalizedDocument;
  data: { basketId: Id; docId: Id };
}

interface StateRequest extends DocumentInBasket {
  /** `translationLang`: the language in which the document was read, when it isn't its own. */
  data: DocumentInBasket['data'] & { state: string; translationLang?: string };
}

export class BasketArticleStore extends Store<BasketArticle, BasketArticles> {
  static model = BasketArticle;
  static collection = BasketArticles;

  /** Moves a document of a basket to another state: a `BASKET_ARTICLE_` value. */
  updateUserState(request: StateRequest): StorePromise<CapitalizedDocument> {
    return this.change(request, 'PATCH');
  }

  /** Answers how many of the documents were new to the basket. */
  addDocuments(
    request: StoreRequest<{ added: number }> & { data: { basketId: Id; docIds: readonly Id[] } },
  ): StorePromise<{ added: number }> {
    const url = restUrl(`${BasketArticle.path}/bulk`);
    return this.send(request, { url, method: 'POST', json: request.data });
  }

  deleteByDocId(request: DocumentInBasket): StorePromise<CapitalizedDocument> {
    return this.change(request, 'DELETE');
  }

  private change(request: DocumentInBasket, method: 'PATCH' | 'DELETE'): StorePromise<CapitalizedDocument> {
    const { model, data } = request;
    const article = new BasketArticle({ bulk: true });
    const options = method === 'DELETE' ? { url: restUrl(article.path(), { ...data }) } : { json: data };
    return this.send(request, { about: article, method, ...options, read: () => model });
  }
}

const operations = ['update', 'delete', 'updateUserState', 'addDocuments', 'deleteByDocId'] as const;

export default new BasketArticleStore().answer('basket-article', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'basket-article', BasketArticleStore, typeof operations> {}
}
