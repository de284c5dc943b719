/*
 * Serves the articles that people keep in baskets, and adds routes that address them by basket and
 * document instead of by their own id. Access follows the basket: an article can be read by those
 * who may read the basket that it lies in.
 */
import type { Call } from '../core/call';
import { text } from '../core/fields';
import { asText } from '../core/form';
import { badRequest, notFound } from '../core/refusal';
import { resource, type Endpoint } from '../core/resource';
import { blankBasketArticle, createBasketArticles, type BasketArticle } from '../data/baskets';
import { IN_TRASH } from '../domain/documents';

declare module '../core/resource' {
  interface Resources {
    'basket-articles': BasketArticle;
  }
}

const name = 'basket-articles';

/** The article of a document in a basket that the person may open. */
function findByDocument(call: Call): BasketArticle {
  const basket = call.find('baskets', call.asked.text('basketId'));
  const found = call
    .table(name)
    .find((row) => row.basket === basket.id && row.article === call.asked.text('docId'));
  if (!found) throw notFound();
  return found;
}

/** Answers how many of the documents were new to it. */
export function putIntoBasket(call: Call, basketId: string, docIds: string[]): number {
  const basket = call.find('baskets', basketId).id;
  const table = call.table(name);
  // All documents are looked up before the first row is added, so a failing one leaves the basket
  // as it was. Repeated ids count once: “5, 5, 7” adds two articles, or one if 7 is there already.
  const fresh = [...new Set(docIds)]
    .map((id) => call.find('capitalized-documents', id).id)
    .filter((id) => !table.find((row) => row.basket === basket && row.article === id));
  for (const article of fresh) table.add({ ...blankBasketArticle(), basket, article });
  return fresh.length;
}

const articles = resource(name, {
  type: 'BasketArticle',
  rows: createBasketArticles,
  includes: { article: 'capitalized-documents' },
  show: ({ basket }, call) => ({ basket: call.nested('baskets', basket) }),
  filters: { basket_id: ({ basket }, wanted) => wanted.includes(basket) },
  sorts: { added: ({ added }) => added },
  pageSize: 10,
  // Asks the rule of the baskets themselves, so the two can’t drift apart. An article whose basket
  // is gone is readable by nobody.
  read: ({ basket }, call) => {
    const row = call.table('baskets').get(basket);
    return row !== undefined && call.data.definition('baskets').read!(row, call);
  },
  write: 'reader',
  accepts: {
    title: text({ max: 1000 }),
    summary: text({ max: 50_000 }),
    authorComment: text({ max: 5000 }),
  },
});

const endpoint: Endpoint = {
  ...articles,
  routes: {
    ...articles.routes,
    'POST /basket-articles/bulk': (call) => ({
      added: putIntoBasket(call, call.asked.text('basketId'), call.asked.list('docIds')),
    }),
    'PATCH /basket-articles/bulk'(call) {
      const article = findByDocument(call);
      // No list of the basket would show it.
      if (call.table('capitalized-documents').get(article.article)?.status === 'trash')
        throw badRequest(IN_TRASH);
      // An empty or absent state keeps the former one, so the same call can serve to mark the
      // article as read and nothing else.
      article.userState = asText(call.body.state) || article.userState;
      article.isRead = true;
      return call.item(name, article);
    },
    'DELETE /basket-articles/bulk': (call) => call.remove(name, findByDocument(call)),
  },
};

export default endpoint;
