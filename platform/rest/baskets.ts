/*
 * Serves baskets of articles: who may see or change them, what is shown with them and what goes
 * when one is removed. Nearly all that concerns their articles goes through articlesOfBasket, so
 * the count, the included list and the new order start from the same articles. Reading has two
 * ways in, by the basket itself or by a rule that fills it, and the query decides which one is
 * tried.
 */
import type { Call } from '../core/call';
import { choice, many, one, text } from '../core/fields';
import { resource } from '../core/resource';
import { Consts } from '@/consts';
import { createBaskets, type Basket } from '../data/baskets';
import { dropFromRules } from '../domain/rule-uses';
import { articlesOfBasket, documentOf, mayReadBasket } from '../newsletters/articles';

declare module '../core/resource' {
  interface Resources {
    baskets: Basket;
  }
}

const mayOpen = ({ owners }: Basket, call: Call) => owners.includes(call.user.id);

/** Whoever may edit a rule learns the names of the baskets that it fills. */
const isFilledByAskedRule = ({ id }: Basket, call: Call) =>
  call.may('editor') &&
  Boolean(
    call
      .table('rules')
      .get(call.query.text('actions_rule'))
      ?.actions.some(({ action, parameter }) => action === 'basket_add' && parameter === id),
  );

export default resource('baskets', {
  type: 'Basket',
  rows: createBaskets,
  relations: {
    // Gives null when the basket's id finds no newsletter. The two query flags each add a member;
    // a flag that isn't set spreads false, which adds nothing.
    newsletter({ newsletter: id }, call) {
      const newsletter = call.table('newsletters').get(id);
      if (!newsletter) return null;
      const { query } = call;
      return {
        ...call.nested('newsletters', newsletter),
        ...(query.flag('with_newsletter_rubriques') && {
          rubriques: newsletter.rubriques.map((rubrique) => call.nested('rubriques', rubrique)),
        }),
        ...(query.flag('with_newsletter_subscribers_count') && {
          subscribersCount: newsletter.subscribers.length,
        }),
      };
    },
  },
  show({ id }, call) {
    const wanted = call.query.text('statut');
    // Without "statut", or with "all", an article counts even if its document isn't found. With
    // "publie", three articles of which one document is "validated" give 2.
    const counts = (document: string) =>
      !wanted || wanted === 'all' || call.table('capitalized-documents').get(document)?.status === wanted;
    return { articlesCount: articlesOfBasket(id, call).filter(({ article }) => counts(article)).length };
  },
  includes: {
    owners: 'users',
    articles: ({ id }, call) =>
      articlesOfBasket(id, call).map((article) => ({
        ...call.nested('basket-articles', article),
        article: documentOf(article.article, call),
      })),
  },
  // The presence of "actions_rule" alone picks the test, so a request that names a rule isn't
  // tried by mayReadBasket as well.
  read: (basket, call) =>
    call.query.has('actions_rule') ? isFilledByAskedRule(basket, call) : mayReadBasket(basket, call),
  // Everybody has one inbox, which documents are sent to as long as the account lives.
  write: (call, basket) =>
    call.may('editor') &&
    (!basket ||
      (basket.basketType !== Consts.BASKET_TYPE_INBOX && (mayOpen(basket, call) || call.may('admin')))),
  accepts: {
    name: text({ required: true }),
    basketType: choice(Consts.BASKET_TYPE_NEWSLETTER),
    owners: many('users'),
    newsletter: one('newsletters'),
  },
  blank: ({ user }) => ({
    name: '',
    basketType: Consts.BASKET_TYPE_NEWSLETTER,
    owners: [user.id],
    newsletter: null,
  }),
  actions: {
    /** Takes the ids of its articles in their new order, which its newsletter keeps from now on. */
    'PATCH /:id/order'(call) {
      const basket = call.change('baskets', call.find('baskets'), {});
      const ids = call.asked.list('articles');
      // A place in the list becomes the position: for the ids b, a, the article b gets 0 and a
      // gets 1. Articles that the list leaves out lose the position they had.
      for (const article of articlesOfBasket(basket.id, call))
        article.position = ids.includes(article.id) ? ids.indexOf(article.id) : undefined;
      // The other settings of the presentation are carried over; only the order changes.
      const newsletter = call.table('newsletters').get(basket.newsletter);
      if (newsletter) newsletter.presentation = { ...newsletter.presentation, orderby: 'custom' };
    },
  },
  // Articles and rule actions point to a basket by its id, so both are cleared here, or they would
  // go on naming a basket that is gone.
  removed({ id }, call) {
    const articles = call.table('basket-articles');
    for (const article of articles.all()) if (article.basket === id) articles.remove(article.id);
    dropFromRules(call, (key, value) => key === 'basket_add' && value === id);
  },
});
