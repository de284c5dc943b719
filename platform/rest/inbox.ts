import { Consts } from '@/consts';
import type { Call } from '../core/call';
import { asText } from '../core/form';
import { routes } from '../core/resource';
import { blankBasketArticle } from '../data/baskets';
import { articlesOfBasket } from '../newsletters/articles';

const inboxOf = (userId: string, { table }: Call) =>
  table('baskets').find(
    ({ basketType, owners }) => basketType === Consts.BASKET_TYPE_INBOX && owners.includes(userId),
  )!;

/** A deleted document isn't among them until somebody brings it back. */
const articlesOf = (userId: string, call: Call) => articlesOfBasket(inboxOf(userId, call).id, call);

/** A recipient is written as "User:7:Clara Whitlock" or by an address; others than users have no inbox here. */
function userOf(recipient: string, { table }: Call): string | undefined {
  const [type, id] = recipient.split(':');
  const byAddress = () => table('users').find(({ email }) => email !== '' && recipient.includes(email));
  return (type === 'User' ? table('users').get(id) : byAddress())?.id;
}

function count(call: Call): object {
  const { id, name } = inboxOf(call.user.id, call);
  const articles = articlesOf(call.user.id, call);
  return {
    '@id': `/rest/baskets/${id}`,
    '@type': 'Inbox',
    name,
    articlesCount: articles.length,
    unprocessedArticlesCount: articles.filter(
      ({ userState }) => userState === Consts.BASKET_ARTICLE_UNPROCESSED,
    ).length,
    unreadCount: articles.filter(({ isRead }) => !isRead).length,
  };
}

export default routes({
  'GET /inbox': count,
  'GET /inbox/get-count': count,
  'GET /inbox/get-doclist'(call) {
    const states = call.query.list('filter_state');
    const articles = new Map(
      articlesOf(call.user.id, call)
        .filter(({ userState }) => states.length === 0 || states.includes(userState))
        .map((article) => [article.article, article]),
    );
    const documents = call.table('capitalized-documents').filter(({ id }) => articles.has(id));
    const answer = call.list('capitalized-documents', documents) as { 'hydra:member': { '@id': string }[] };
    const members = answer['hydra:member'].map((document) => ({
      ...document,
      userState: articles.get(document['@id'].split('/').pop()!)!.userState,
    }));
    return { ...answer, 'hydra:member': members };
  },
  /** Recommends a document to others. */
  'PATCH /capitalized-documents/:id/inbox'(call) {
    const document = call.find('capitalized-documents');
    for (const recipient of [call.body.recipients].flat().map(asText)) {
      const user = userOf(recipient, call);
      if (!user || articlesOf(user, call).some(({ article }) => article === document.id)) continue;
      call
        .table('basket-articles')
        .add({ ...blankBasketArticle(), basket: inboxOf(user, call).id, article: document.id });
    }
    return call.item('capitalized-documents', document);
  },
});
