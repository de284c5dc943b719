/*
 * Serves newsletters from editing to sending. Preview and sending both choose articles with
 * `nextArticles` and draw them with `newsletterPage`, but only sending leaves a trace: a row in
 * the histories, from which the latest date, the opening rate and the warnings about repeated
 * articles are read. A basket may belong to a newsletter and follows its name and owners.
 * Recipients whose group was deleted are hidden from editors, yet kept until the next sending has
 * reported them.
 */
import { Consts } from '@/consts';
import type { Call } from '../core/call';
import { formContext } from '../core/context';
import { badRequest, forbidden } from '../core/refusal';
import { resource, type Endpoint } from '../core/resource';
import { words } from '../core/words';
import type { BasketArticle } from '../data/baskets';
import { newsletterForm } from '../data/newsletter-form';
import { BASKET_FREQUENCY, blankNewsletter, createNewsletters, type Newsletter } from '../data/newsletters';
import { recipientsToday } from '../domain/recipient-names';
import { articlesOfBasket, documentOf, nextArticles } from '../newsletters/articles';
import { deletedGroup, findReceivers, needAddress } from '../domain/recipients';
import { checkNewsletter, NEWSLETTER_FIELDS, withDraft } from '../newsletters/checks';
import { newsletterPage } from '../newsletters/page';

declare module '../core/resource' {
  interface Resources {
    newsletters: Newsletter;
  }
}

const name = 'newsletters';

/**
 * Without a newsletter the question is whether one may be created, which any editor may. An
 * existing one is left to its owners, who must still be editors, and to admins.
 */
export const mayChangeNewsletter = (call: Call, newsletter?: Newsletter) =>
  call.may('admin') || (call.may('editor') && (!newsletter || newsletter.owners.includes(call.user.id)));

/** The latest comes first. */
export const sendingsOf = ({ id }: Newsletter, { table }: Call) =>
  table('newsletter-histories')
    .filter(({ newsletter }) => newsletter === id)
    .toSorted((one, other) => other.date - one.date);

/**
 * Takes protocol and host from the request, so the link leads to the address under which the
 * platform was called.
 */
export const subscriptionLink = ({ request }: Call, id: string) =>
  `${request.protocol}://${request.host}/m/#newsletters/${id}`;

/** The mean over the sendings of the period that is asked for. Nobody opens the stand-in's mails: a figure is made up for each. */
function openingRateOf(newsletter: Newsletter, call: Call): number | null {
  // A bound that is missing leaves its side open. Both are in seconds, like the dates of the
  // sendings.
  const [from, to] = [call.query.number('from_date') || 0, call.query.number('to_date') || Infinity];
  // Worked out from the ids, so that a sending keeps its figure from one request to the next:
  // newsletter 3 and sending 5 give 15 + 51 + 5 = 71. With whole positive ids it lies between 15
  // and 93.
  const rates = sendingsOf(newsletter, call)
    .filter(({ date }) => date >= from && date <= to)
    .map(({ id }) => 15 + ((Number(newsletter.id) * 37) % 60) + ((Number(id) * 13) % 20));
  // `reduce` has no start value and would throw on an empty list. Null also keeps "nothing sent"
  // apart from a rate of 0.
  return rates.length > 0 ? rates.reduce((sum, rate) => sum + rate) / rates.length : null;
}

/**
 * Only sendings of the newsletter that the basket belongs to count as sent before; another
 * newsletter may have sent the same article. A document that can't be found counts as not
 * published.
 */
function warningsOf({ article, basket }: BasketArticle, call: Call): string[] {
  const newsletter = call.table('baskets').get(basket)?.newsletter;
  const wasSent = call
    .table('newsletter-histories')
    .find((sent) => sent.newsletter === newsletter && sent.articles.includes(article));
  const isPublished = call.table('capitalized-documents').get(article)?.status === 'publie';
  return [
    ...(wasSent ? [words('This article has been sent before', 'Cet article a déjà été envoyé')] : []),
    ...(isPublished ? [] : [words('This document isn’t published', 'Ce document n’est pas publié')]),
  ].map((warning) => call.say(warning));
}

/**
 * The link is stored on the basket, so a newsletter without one is found by finding nothing. The
 * articles, each with its document and warnings, are only gathered for `with_articles`.
 */
function basketOf({ id }: Newsletter, call: Call): object | null {
  const basket = call.table('baskets').find(({ newsletter }) => newsletter === id);
  if (!basket) return null;
  const articles = articlesOfBasket(basket.id, call);
  return {
    ...call.nested('baskets', basket),
    ...(call.query.flag('with_articles') && {
      articles: articles.map((article) => ({
        ...call.nested('basket-articles', article),
        article: documentOf(article.article, call),
        warnings: warningsOf(article, call),
      })),
    }),
  };
}

/** Shows what would be sent if these values were saved; as a test it also goes to whoever asks. */
function preview(call: Call): object {
  call.need('editor');
  // A newsletter that isn't saved yet is previewed from a blank one, with an empty id.
  const saved = call.params.id ? call.find(name) : { ...blankNewsletter(), id: '' };
  const newsletter = withDraft(saved, call);
  // Refreshing the page in test mode sends nothing, so no address is needed for it.
  if (call.query.flag('testMode') && !call.query.flag('justRefresh')) needAddress(call);
  // `perPage` shortens the page alone: `nbArticles` still counts all that would be sent.
  const articles = nextArticles(newsletter, call);
  return {
    '@type': 'Newsletter',
    previewHtml: newsletterPage(newsletter, call, { articles, limit: call.query.number('perPage') }),
    nbArticles: articles.length,
  };
}

/** No mail leaves: what would have is kept as the newsletter's latest sending. */
function send(call: Call): object | void {
  const newsletter = call.find(name);
  if (!mayChangeNewsletter(call, newsletter)) throw forbidden();
  // A test ends here, before anything is recorded, so neither the histories nor `lastSend` know of
  // it.
  if (call.query.flag('testMode')) return needAddress(call);
  const { subscribers, programmation } = newsletter;
  const readers = subscribers.map((id) => `User:${id}`);
  // Has to run on the stored recipients, before they are replaced below: a deleted group is gone
  // from them afterwards and couldn't be reported.
  const { unreached } = findReceivers([...readers, ...programmation.dest_ext], 'mail', call);
  // A basket that is sent by hand leaves the schedule of its newsletter as it was.
  const isBesideSchedule = 'frequency' in call.body;
  // The values of the body only decide which articles are taken. They aren't saved, and the page
  // is drawn from the newsletter as it is stored. Having none is refused before a sending is
  // recorded.
  const articles = nextArticles(isBesideSchedule ? withDraft(newsletter, call) : newsletter, call);
  if (articles.length === 0) {
    throw badRequest(
      words(
        'Nothing was sent: the newsletter has no article.',
        'Rien n’a été envoyé : la newsletter n’a aucun article.',
      ),
    );
  }
  // In seconds, while `Date.now` counts milliseconds.
  const date = Math.floor(Date.now() / 1000);
  const html = newsletterPage(newsletter, call, { articles });
  // Keeps the wording of each article by its id. The histories lay it over the document later, so
  // a sending reads as it did on this day.
  const texts = Object.fromEntries(
    articles.map(({ id, title, summary, authorComment }) => [id, { title, summary, authorComment }]),
  );
  call
    .table('newsletter-histories')
    .add({ newsletter: newsletter.id, date, articles: articles.map(({ id }) => id), texts, html });
  if (!isBesideSchedule) newsletter.lastSend = date;
  // That a group was deleted is told once.
  newsletter.programmation = { dest_ext: recipientsToday(programmation.dest_ext, call) };
  return { unreached };
}

/** An instant mail is kept for its history, the two others hold settings: nobody can subscribe to them. */
const hasReaders = (newsletter: Newsletter) =>
  newsletter.name !== Consts.NEWSLETTER_MODE_INSTANT &&
  newsletter.frequency !== Consts.NEWSLETTER_SCHEDULE_ADVANCED_RECOMMENDATION &&
  newsletter.frequency !== Consts.NEWSLETTER_SCHEDULE_PDF_TEMPLATE;

const newsletters = resource(name, {
  type: 'Newsletter',
  rows: createNewsletters,
  includes: {
    owners: 'users',
    rubriques: 'rubriques',
    dashboards: 'dashboards',
    basket: basketOf,
    // Every sending is nested, the latest first; `show` takes its latest date from the same order.
    history: (newsletter, call) =>
      sendingsOf(newsletter, call).map((sending) => call.nested('newsletter-histories', sending)),
  },
  // The ids of the subscribers aren't shown. The client gets their number and whether the caller
  // is among them, and names with addresses only for `with_subscribers_list`.
  show(newsletter, call) {
    const { id, subscribers } = newsletter;
    const readers = subscribers.map((user) => call.table('users').get(user)!);
    return {
      subscribers: undefined,
      programmation: { dest_ext: recipientsToday(newsletter.programmation.dest_ext, call) },
      isSubscribed: subscribers.includes(call.user.id),
      subscribersCount: subscribers.length,
      subscribersList: call.query.flag('with_subscribers_list')
        ? readers.map((reader) => ({ name: reader.name, email: reader.email }))
        : undefined,
      latestHistorySent: sendingsOf(newsletter, call)[0]?.date,
      subscribePermalink: subscriptionLink(call, id),
      openingRate: call.query.flag('with_stats') ? openingRateOf(newsletter, call) : undefined,
    };
  },
  filters: {
    'dashboard-ids': ({ dashboards }, wanted) => dashboards.some((id) => wanted.includes(id)),
    // Naming the filter turns it on, whatever its value, except for "false", which lets all pass.
    onlysubscribe: ({ subscribers }, [isAsked], { user }) =>
      isAsked === 'false' || subscribers.includes(user.id),
    exclude_baskets: ({ frequency }, [isAsked]) => isAsked === 'false' || frequency !== BASKET_FREQUENCY,
  },
  write: mayChangeNewsletter,
  accepts: NEWSLETTER_FIELDS,
  check: checkNewsletter,
  // The creator becomes the first owner, without which an editor couldn't change the newsletter
  // afterwards.
  blank: ({ user }) => ({ ...blankNewsletter(), owners: [user.id] }),
  // `before` is missing for a new newsletter. Recipients are compared as objects, not by content:
  // a save that left them alone still has the same one, and nothing is added twice. For the
  // presentation, new settings win over old ones: {a: 1, b: 2} saved with {b: 3} gives {a: 1, b:
  // 3}.
  saved(newsletter, call, before) {
    // Who sends it next is told which groups were deleted, though editors don't show them any more.
    if (before && newsletter.programmation !== before.programmation)
      newsletter.programmation.dest_ext.push(
        ...before.programmation.dest_ext.filter((recipient) => deletedGroup(recipient, call) !== undefined),
      );
    // Each editor sends the settings that it shows: the others stay.
    newsletter.presentation = { ...(before ?? blankNewsletter()).presentation, ...newsletter.presentation };
    // The basket repeats the name and owners. The owners are copied into a list of their own, so
    // that changing one later doesn't change the other.
    const basket = call.table('baskets').find((row) => row.newsletter === newsletter.id);
    if (basket) Object.assign(basket, { name: newsletter.name, owners: [...newsletter.owners] });
  },
  // The sendings go too, as they are only reached through their newsletter and the rule for
  // changing them looks it up.
  removed(newsletter, call) {
    for (const { id } of sendingsOf(newsletter, call)) call.table('newsletter-histories').remove(id);
  },
  actions: {
    'PATCH /preview': preview,
    'POST /preview': preview,
    'PATCH /:id/preview': preview,
    'PATCH /:id/subscribe'(call) {
      const newsletter = call.find(name);
      // The person is taken out first in either case, so subscribing twice leaves one entry. It
      // concerns nobody but the caller, so no role is asked for.
      const others = newsletter.subscribers.filter((id) => id !== call.user.id);
      newsletter.subscribers = call.body.isSubscribed ? [...others, call.user.id] : others;
      return call.item(name, newsletter);
    },
    'POST /:id/copy'(call) {
      // The copy leaves the id behind, and the deep clone keeps its lists and settings apart from
      // the original's.
      const { id: _, ...original } = structuredClone(call.find(name));
      const { name: title, activated } = call.body;
      // Subscribers and owners come along, but the sending date starts again at 0 and deleted
      // groups are left out. `??` lets an explicit false deactivate the copy, where `||` would
      // fall back to the original.
      const copy = {
        ...original,
        name: title,
        isActivated: activated ?? original.isActivated,
        lastSend: 0,
        programmation: { dest_ext: recipientsToday(original.programmation.dest_ext, call) },
      };
      const added = call.create(name, copy);
      return call.item(name, added);
    },
    'POST /:id/sendmail': send,
  },
});

/**
 * Routes written after the spread win over generated ones with the same key, so the list here
 * leaves out what `hasReaders` refuses.
 */
const endpoint: Endpoint = {
  ...newsletters,
  routes: {
    ...newsletters.routes,
    'GET /newsletters'(call) {
      const rows = call.table(name).filter(hasReaders);
      // Subscribed newsletters rank 0 and come first. The sort is stable, so within both halves
      // the order of the table stays.
      const rank = ({ subscribers }: Newsletter) => (subscribers.includes(call.user.id) ? 0 : 1);
      const isAsked = call.query.flag('sort_user_subscriptions');
      return call.list(name, isAsked ? rows.toSorted((one, other) => rank(one) - rank(other)) : rows);
    },
    'GET /contexts/Newsletter': (call) => formContext('Newsletter', newsletterForm(call.user.id))(call),
  },
};

export default endpoint;
