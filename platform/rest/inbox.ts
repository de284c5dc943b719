/*
 * Answers for the inbox of whoever calls, which is a basket of their own, and puts documents into
 * the inboxes of others. The counts and the document list both start from `articlesOf`, so they
 * leave out the same articles. Whether an article is processed or read belongs to the inbox, not
 * to the document.
 */
import { Consts } from '@/consts';
import type { Call } from '../core/call';
import { asText } from '../core/form';
import { routes } from '../core/resource';
import { putIntoInbox } from '../domain/notices';
import { inboxOf } from '../domain/people';
import { findReceivers } from '../domain/recipients';
import { articlesOfBasket } from '../newsletters/articles';

/** A deleted document isn't among them until somebody brings it back. */
const articlesOf = (userId: string, call: Call) => articlesOfBasket(inboxOf(userId, call)!.id, call);

function count(call: Call): object {
  // Relies on each person having an inbox: there is no answer for somebody without one.
  const { id, name } = inboxOf(call.user.id, call)!;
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
    // Keyed by document id, so that the state can be found again below. A document that is there
    // twice is listed once, with the state of its later article. Without `filter_state`, all
    // states pass.
    const articles = new Map(
      articlesOf(call.user.id, call)
        .filter(({ userState }) => states.length === 0 || states.includes(userState))
        .map((article) => [article.article, article]),
    );
    const documents = [...articles.keys()].flatMap((id) => call.table('capitalized-documents').get(id) ?? []);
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
    // The body may name one recipient or a list of them; empty entries are dropped.
    const recipients = [call.body.recipients].flat().map(asText).filter(Boolean);
    const { reached, unreached } = findReceivers(recipients, 'inbox', call);
    // Only those reached get the document. The others go back to the sender as `unreached`, and
    // the request still succeeds.
    for (const { user } of reached) putIntoInbox(user!.id, document.id, call.user.id, call);
    return { ...call.item('capitalized-documents', document), unreached };
  },
});
