import App from '@/app';
import { Consts } from '@/consts';
import { one, RelationalModel, type Id } from '@/lib/mvc';
import type Basket from './basket.model';
import CapitalizedDocument from './documents/capitalized-document.model';

export interface BasketArticleAttributes {
  id: Id;
  /** What the basket says in place of the document's own texts. */
  title?: string;
  summary?: string;
  authorComment?: string;
  /** What the editor should know before he sends it. */
  warnings?: readonly string[];
  displayTitle?: string;
  displaySummary?: string;
  article: CapitalizedDocument | null;
  basket: Basket | null;
}

export interface BasketArticleOptions {
  /** The request is about a document of a basket, whatever the id of its article there. */
  bulk: boolean;
}

/** The article's own text, else that of its document. */
const textOf = (field: 'title' | 'summary' | 'authorComment') => ({
  get: (article: BasketArticle) => article.attributes[field] || article.get('article')?.get(field),
  transient: true,
});

/** A document in a basket. */
export default class BasketArticle extends RelationalModel<BasketArticleAttributes, BasketArticleOptions> {
  static type = Consts.TYPE_BASKET_ARTICLE;
  static path = '/basket-articles';

  static relations() {
    return {
      article: one(CapitalizedDocument, { json: 'id' }),
      basket: one('Basket', { reverse: 'articles', json: 'id' }),
    };
  }

  static computed() {
    return {
      displayTitle: textOf('title'),
      displaySummary: textOf('summary'),
      authorComment: textOf('authorComment'),
    };
  }

  path() {
    return this.options.bulk ? `${super.path()}/bulk` : super.path();
  }
}

App.setModels({ BasketArticle });
