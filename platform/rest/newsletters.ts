import type { Call } from '../core/call';
import { formContext } from '../core/context';
import { flag, json, many, number, text } from '../core/fields';
import { forbidden } from '../core/refusal';
import { resource, type Endpoint } from '../core/resource';
import { newsletterForm } from '../data/newsletter-form';
import { BASKET_FREQUENCY, blankNewsletter, createNewsletters, type Newsletter } from '../data/newsletters';
import { newsletterPage, nextArticles } from '../newsletter-page';

declare module '../core/resource' {
  interface Resources {
    newsletters: Newsletter;
  }
}

const name = 'newsletters';

const mayChange = (call: Call, newsletter?: Newsletter) =>
  call.may('admin') || (call.may('editor') && (!newsletter || newsletter.owners.includes(call.user.id)));

const sendingsOf = ({ id }: Newsletter, { table }: Call) =>
  table('newsletter-histories').filter(({ newsletter }) => newsletter === id);

function basketOf({ id }: Newsletter, call: Call): object | null {
  const basket = call.table('baskets').find(({ newsletter }) => newsletter === id);
  if (!basket) return null;
  const articles = call.table('basket-articles').filter((article) => article.basket === basket.id);
  return {
    ...call.nested('baskets', basket),
    ...(call.query.flag('with_articles') && {
      articles: articles.map((article) => ({
        ...call.nested('basket-articles', article),
        article: call.nested('capitalized-documents', article.article),
      })),
    }),
  };
}

/** Shows what would be sent if these values were saved. */
function preview(call: Call): object {
  call.need('editor');
  const saved = call.params.id ? call.find(name) : { ...blankNewsletter(), id: '' };
  const { presentation, ...values } = call.body;
  const newsletter = {
    ...saved,
    ...values,
    presentation: { ...saved.presentation, ...(presentation as object | undefined) },
  } as Newsletter;
  return {
    '@type': 'Newsletter',
    previewHtml: newsletterPage(newsletter, call, call.query.number('perPage')),
    nbArticles: nextArticles(newsletter, call).length,
  };
}

const newsletters = resource(name, {
  type: 'Newsletter',
  rows: createNewsletters,
  includes: {
    owners: 'users',
    rubriques: 'rubriques',
    dashboards: 'dashboards',
    basket: basketOf,
    history: (newsletter, call) =>
      sendingsOf(newsletter, call).map((sending) => call.nested('newsletter-histories', sending)),
  },
  show(newsletter, call) {
    const { id, subscribers } = newsletter;
    const readers = subscribers.map((user) => call.table('users').get(user)!);
    return {
      subscribers: undefined,
      isSubscribed: subscribers.includes(call.user.id),
      subscribersCount: subscribers.length,
      subscribersList: call.query.flag('with_subscribers_list')
        ? readers.map((reader) => ({ name: reader.name, email: reader.email }))
        : undefined,
      latestHistorySent: sendingsOf(newsletter, call)[0]?.date,
      subscribePermalink: `${call.request.protocol}://${call.request.host}/m/#newsletters/${id}`,
      openingRate: call.query.flag('with_stats') ? 20 + ((Number(id) * 37) % 71) : undefined,
    };
  },
  filters: {
    'dashboard-ids': ({ dashboards }, wanted) => dashboards.some((id) => wanted.includes(id)),
    onlysubscribe: ({ subscribers }, [isAsked], { user }) =>
      isAsked === 'false' || subscribers.includes(user.id),
    exclude_baskets: ({ frequency }, [isAsked]) => isAsked === 'false' || frequency !== BASKET_FREQUENCY,
  },
  write: mayChange,
  accepts: {
    name: text({ required: true }),
    owners: many('users'),
    isActivated: flag(),
    frequency: number({ min: 1 }),
    frequencyHour: number({ min: 0, max: 23 }),
    frequencyDay: number({ min: 0, max: 6 }),
    lastSend: number(),
    query: text({ max: 5000 }),
    hashtagsQuery: text({ max: 5000 }),
    docType: text(),
    status: text(),
    rubriques: many('rubriques'),
    dashboards: many('dashboards'),
    presentation: json(),
    template_configuration: json(),
    skin_configuration: json(),
    programmation: json(),
  },
  blank: ({ user }) => ({ ...blankNewsletter(), owners: [user.id] }),
  removed(newsletter, call) {
    for (const { id } of sendingsOf(newsletter, call)) call.table('newsletter-histories').remove(id);
  },
  actions: {
    'PATCH /preview': preview,
    'POST /preview': preview,
    'PATCH /:id/preview': preview,
    'PATCH /:id/subscribe'(call) {
      const newsletter = call.find(name);
      const others = newsletter.subscribers.filter((id) => id !== call.user.id);
      newsletter.subscribers = call.body.isSubscribed ? [...others, call.user.id] : others;
      return call.item(name, newsletter);
    },
    'POST /:id/copy'(call) {
      const { id: _, ...original } = structuredClone(call.find(name));
      const { name: title, activated } = call.body;
      const copy = { ...original, name: title, isActivated: activated ?? original.isActivated, lastSend: 0 };
      const added = call.create(name, copy);
      return call.item(name, added);
    },
    'POST /:id/sendmail'(call) {
      const newsletter = call.find(name);
      if (!mayChange(call, newsletter)) throw forbidden();
      if (call.query.flag('testMode')) return undefined;
      const articles = nextArticles(newsletter, call).map(({ id }) => id);
      const date = Math.floor(Date.now() / 1000);
      call.table('newsletter-histories').add({ newsletter: newsletter.id, date, articles });
      return undefined;
    },
  },
});

const endpoint: Endpoint = {
  ...newsletters,
  routes: {
    ...newsletters.routes,
    'GET /newsletters'(call) {
      const rows = call.table(name).all();
      const rank = ({ subscribers }: Newsletter) => (subscribers.includes(call.user.id) ? 0 : 1);
      const isAsked = call.query.flag('sort_user_subscriptions');
      return call.list(name, isAsked ? rows.toSorted((one, other) => rank(one) - rank(other)) : rows);
    },
    'GET /contexts/Newsletter': formContext('Newsletter', newsletterForm()),
  },
};

export default endpoint;
