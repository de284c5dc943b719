/*
 * Serves the past sendings of newsletters, with their articles worded as they were when sent. Both
 * routes name the newsletter and the sending, and `found` makes sure that the two belong together
 * before anything is shown or removed.
 */
import type { Call } from '../core/call';
import { notFound } from '../core/refusal';
import { resource, type Endpoint } from '../core/resource';
import { createSendings, type Sending } from '../data/newsletters';

declare module '../core/resource' {
  interface Resources {
    'newsletter-histories': Sending;
  }
}

const name = 'newsletter-histories';

const histories = resource(name, {
  type: 'NewsletterHistory',
  rows: createSendings,
  relations: {
    // The texts kept with the sending are laid over today's document, so later edits don't alter
    // what was sent. Documents that no longer exist are left out here, while `articlesCount` still
    // counts them.
    articles: ({ articles, texts }, call) =>
      articles.flatMap((id) => {
        const document = call.table('capitalized-documents').get(id);
        return document ? call.nested('capitalized-documents', { ...document, ...texts?.[id] }) : [];
      }),
    newsletter: 'newsletters',
  },
  // The whole mail only comes with a single sending, whose path has `history`; where sendings are
  // nested in a newsletter it is left out.
  show: ({ articles, html }, { params }) => ({
    texts: undefined,
    articlesCount: articles.length,
    html: params.history && html,
  }),
  write: (call, sending) =>
    call.may('admin') || call.table('newsletters').get(sending?.newsletter)!.owners.includes(call.user.id),
});

/**
 * A sending that belongs to another newsletter is answered as not found: 7 under newsletter 3
 * fails if it was sent by 2.
 */
function found(call: Call): Sending {
  const sending = call.find(name, call.params.history);
  if (sending.newsletter !== call.params.id) throw notFound();
  return sending;
}

const endpoint: Endpoint = {
  ...histories,
  // A sending is only reached through its newsletter.
  routes: {
    'GET /newsletters/:id/histories/:history': (call) => call.item(name, found(call)),
    'DELETE /newsletters/:id/histories/:history': (call) => call.remove(name, found(call)),
  },
};

export default endpoint;
