import App from '@/app';
import { Consts } from '@/consts';
import {
  many,
  one,
  onlySet,
  RelationalModel,
  type AnyModel,
  type Collection,
  type Id,
  type Query,
} from '@/lib/mvc';
import BasketArticle from './basket-article.model';
import User from './user.model';

export interface BasketAttributes {
  id: Id;
  name: string;
  /** A `BASKET_TYPE_` value. */
  basketType: number;
  /** The screen shows it. */
  selected?: boolean;
  /** Of the documents that its request counts. */
  articlesCount?: number;
  articles: Collection<BasketArticle>;
  owners: Collection<User>;
  /** The newsletter that it feeds. */
  newsletter: AnyModel | null;
}

/** What an answer holds beside the basket itself, and which of its documents count. */
export interface BasketFlags {
  withArticles: boolean;
  withOwners: boolean;
  withNewsletterRubriques: boolean;
  statut: string;
  docType: string;
}

export interface BasketOptions extends BasketFlags {
  action: string;
  withNewsletterSubscribersCount: boolean;
}

export const basketQuery = (options: Partial<BasketFlags>): Query =>
  onlySet({
    with_articles: options.withArticles,
    with_owners: options.withOwners,
    with_newsletter_rubriques: options.withNewsletterRubriques,
    statut: options.statut,
    docType: options.docType,
  });

/** A selection of documents, made by hand or by rules, for a newsletter or for somebody. */
export default class Basket extends RelationalModel<BasketAttributes, BasketOptions> {
  static type = Consts.TYPE_BASKET;
  static path = '/baskets';

  static relations() {
    return {
      articles: many(BasketArticle, { reverse: 'basket' }),
      owners: many(User, { json: 'id' }),
      newsletter: one('Newsletter', { reverse: 'basket' }),
    };
  }

  path() {
    const { action } = this.options;
    return action ? `${super.path()}/${action}` : super.path();
  }

  query() {
    const { withNewsletterSubscribersCount } = this.options;
    return {
      ...basketQuery(this.options),
      ...onlySet({ with_newsletter_subscribers_count: withNewsletterSubscribersCount }),
    };
  }
}

App.setModels({ Basket });
