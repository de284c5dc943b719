/*
 * Pages through basket articles ten at a time, turning the collection's options into query
 * parameters, and registers itself with App on import.
 */
import App from '@/app';
import BasketArticle from '@/corvex/models/basket-article.model';
import { PageableCollection, type Id } from '@/lib/mvc';

export interface BasketArticlesOptions {
  filters: { basketId?: Id };
  /** `articles`: with the documents themselves. */
  includes: { articles?: boolean };
}

export default class BasketArticles extends PageableCollection<BasketArticle, BasketArticlesOptions> {
  static model = BasketArticle;
  static path = '/basket-articles';

  firstState() {
    return { pageSize: 10 };
  }

  query() {
    const { filters, includes } = this.options;
    // `|| undefined` turns false into undefined, so with_article is either true or left undefined.
    return { basket_id: filters?.basketId, with_article: includes?.articles || undefined };
  }
}

App.setCollections({ BasketArticles });
