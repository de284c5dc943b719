/*
 * Serves topic pages over REST: one resource definition covers showing, filtering, writing,
 * creating and removing them, and its actions cover following, Word export, widget positions,
 * copying and sharing. Two further routes are added at the end, one listing pages by owner and one
 * finding or making an entity's area. Rows live in the tables reached through the call, and
 * handlers change them in place before answering with `call.item`. Links to newsletters are stored
 * on the newsletter, so following or linking a page also writes to that other table.
 */
import type { Call } from '../core/call';
import { choice, flag, many, number, readId, text } from '../core/fields';
import { asText, isRecord } from '../core/form';
import { picture, pictureAddress } from '../core/picture';
import { forbidden, invalid } from '../core/refusal';
import { resource, type Endpoint } from '../core/resource';
import { escapeHtml } from '../core/web';
import { words } from '../core/words';
import { blankDashboard, createDashboards, type Dashboard } from '../data/portal';
import { linesOf } from '../data/widget-contents';
import { feedListsOf, isFeed } from '../domain/feed';
import {
  copyPage,
  groupOf,
  isFollowed,
  isMine,
  isPublished,
  mayChange,
  publicationsOf,
  widgetsOf,
} from '../domain/topic-pages';
import { worldToday } from '../domain/world-today';

/**
 * Merges the row type into the shared interface, under the same key that is passed to `resource`
 * below.
 */
declare module '../core/resource' {
  interface Resources {
    dashboards: Dashboard;
  }
}

/** Instead of a bare heading, in a page for Word. */
const PAGE_ONLY = words(
  'This part can only be seen on the page itself.',
  'Cette partie ne se voit que sur la page elle-même.',
);

/**
 * The result has one entry for each owner id: a lookup that finds no user stays in the list as it
 * is instead of shortening it.
 */
const ownersOf = ({ owners }: Dashboard, { table }: Call) =>
  owners
    .map((id) => table('users').get(id))
    .map(
      (user) =>
        user && { '@id': `/rest/users/${user.id}`, '@type': 'User', name: user.name, login: user.login },
    );

/** The newsletters about a page, which users follow with it. */
const newslettersOf = ({ id }: Dashboard, call: Call) =>
  call
    .table('newsletters')
    .filter(({ dashboards: pages }) => pages.includes(id))
    .map((newsletter) => ({
      ...call.nested('newsletters', newsletter),
      isFollowed: newsletter.subscribers.includes(call.user.id),
    }));

/**
 * Treats the given list as complete: a newsletter that is not in it loses this page. With
 * `dashboards` of ['a', 'b'] and page 'a', a linked newsletter ends with ['b', 'a'] and an
 * unlinked one with ['b'].
 */
function linkNewsletters({ id }: Dashboard, { body, data, table }: Call): void {
  const linked = many('newsletters')(body.newsletters, data);
  for (const newsletter of table('newsletters').all()) {
    // Taking the page out first means that adding it again can't make a duplicate.
    const others = newsletter.dashboards.filter((page) => page !== id);
    newsletter.dashboards = linked.includes(newsletter.id) ? [...others, id] : others;
  }
}

const dashboards = resource('dashboards', {
  type: 'Dashboard',
  rows: createDashboards,
  relations: {
    owners: ownersOf,
    newsletters: newslettersOf,
    companies: 'companies',
    publishedTopics: (dashboard, call) =>
      publicationsOf(dashboard, call).map((topic) => ({
        ...call.nested('published-topics', topic),
        group: groupOf(topic, call),
      })),
  },
  includes: {
    // A feed request gets lists of feed items in place of widgets, and `show` then adds their
    // total as `nb-items`.
    widgets: (dashboard, call) =>
      isFeed(call)
        ? feedListsOf(dashboard, call)
        : widgetsOf(dashboard, call).map((widget) => call.nested('widgets', widget)),
  },
  show: (dashboard, call) => ({
    picture: pictureAddress(dashboard.picture),
    entity: call.nested('entities', dashboard.parentId),
    published: isPublished(dashboard, call),
    isMine: isMine(dashboard, call),
    ...(isFeed(call) && {
      'nb-items': feedListsOf(dashboard, call).reduce((sum, list) => sum + list['nb-items'], 0),
    }),
    ...(call.query.flag('compute_follow', true) && { isFollowed: isFollowed(dashboard, call) }),
  }),
  search: ({ name, summary }) => `${name} ${summary}`,
  filters: {
    // `entities` picks the pages that hang on an entity; other values look only at pages without
    // one. The comparison with 0 is made before `===`, so a page with no publications gives false,
    // which equals the right side just when `unpublished` is wanted.
    published: (dashboard, [wanted], call) =>
      wanted === 'entities'
        ? dashboard.parentId !== null
        : dashboard.parentId === null &&
          publicationsOf(dashboard, call).length > 0 === (wanted !== 'unpublished'),
    // Only the value `false` filters here: it leaves out pages that have a parent entity.
    with_entities: ({ parentId }, [wanted]) => wanted !== 'false' || parentId === null,
  },
  write: mayChange,
  accepts: {
    name: text({ required: true }),
    summary: text({ max: 100 }),
    picture: picture(),
    position: number({ min: 0 }),
    color: text({ pattern: /^[\da-f]{6}$/i }),
    areasNumber: choice(1, 2, 3),
    areasDisposition: number({ min: 1, max: 7 }),
    graphTemplate: text(),
    contributeAllow: flag(),
    contributeUseDefaultRubrique: choice(0, 1),
    contributeUseDefaultStatus: choice(0, 1),
    // An id that reads as empty is stored as null.
    contributeRubrique: (value) => readId(value) || null,
    // Anything but an array becomes an empty list, so a malformed value clears the field.
    rubriques: (value) => (Array.isArray(value) ? value.map(readId) : []),
    companies: many('companies'),
  },
  // Links change only when the body has the key. A save without it must leave them alone, since
  // `linkNewsletters` would otherwise take a missing list for one that names no newsletter.
  saved(dashboard, call) {
    if ('newsletters' in call.body) linkNewsletters(dashboard, call);
  },
  // The person who creates a page is its first owner. For an entity's page the parent id comes
  // from the entity that was looked up, not straight from the body.
  blank: (call) => ({
    ...blankDashboard(),
    owners: [call.user.id],
    updated: call.world.now,
    ...(call.body.identifier === 'page_entity' && {
      identifier: 'page_entity' as const,
      parentId: call.find('entities', readId(call.body.parentId)).id,
    }),
  }),
  // Widgets and publications refer to their page by id, so they go with it and leave no rows
  // pointing to a page that is gone.
  removed(dashboard, call) {
    for (const widget of widgetsOf(dashboard, call)) call.table('widgets').remove(widget.id);
    for (const topic of publicationsOf(dashboard, call)) call.remove('published-topics', topic);
  },
  actions: {
    /** Follows the page or stops it, and with it those of its newsletters that the person chose. */
    'PATCH /:id/follow'(call) {
      const dashboard = call.find('dashboards');
      const isWanted = flag()(call.body.isFollowed, call.data);
      call.setFollowed('dashboards', dashboard, isWanted);
      // Only the newsletters named in the body are touched. The person is filtered out before
      // being added, so following twice leaves one entry: for u1, ['u1', 'u2'] becomes ['u2',
      // 'u1'] when following and ['u2'] when stopping.
      for (const id of many('newsletters')(call.body.newsletters, call.data)) {
        const newsletter = call.find('newsletters', id);
        const others = newsletter.subscribers.filter((user) => user !== call.user.id);
        newsletter.subscribers = isWanted ? [...others, call.user.id] : others;
      }
      return call.item('dashboards', dashboard);
    },
    'PATCH /:id/link-newsletters'(call) {
      const dashboard = call.find('dashboards');
      // The right is checked before the first newsletter is written, as `linkNewsletters` itself
      // checks none.
      if (!mayChange(call, dashboard)) throw forbidden();
      linkNewsletters(dashboard, call);
      return call.item('dashboards', dashboard);
    },
    /** The page for Word. The client sends the pictures of its charts, each under the id of its widget. */
    'POST /:id/export'(call) {
      const dashboard = call.find('dashboards');
      const world = worldToday(call);
      // Each widget takes the first content that isn't empty: the PNG that the client sent, the
      // text in its settings, its computed lines, and last the sentence saying that it shows only
      // on the page.
      const parts = widgetsOf(dashboard, call).map((widget) => {
        const { id, name, settings } = widget;
        const chart = asText(call.body[id]);
        // Only a PNG data URL counts as a chart. Any other value under the widget's id is ignored
        // and the next source is tried.
        const content = chart.startsWith('data:image/png;')
          ? `<img src="${escapeHtml(chart)}" width="600">`
          : asText(settings.item_content) ||
            String(linesOf(widget, dashboard, world, call.language)) ||
            `<p>${call.say(PAGE_ONLY)}</p>`;
        return `<h2>${escapeHtml(name)}</h2>${content}`;
      });
      const title = `<h1>${escapeHtml(dashboard.name)}</h1><p>${escapeHtml(dashboard.summary)}</p>`;
      const file = `<html><meta charset="utf-8">${title}${parts.join('')}</html>`;
      // The body is HTML, but the Word media type makes the client treat it as a Word document.
      return new Response(file, { headers: { 'content-type': 'application/msword' } });
    },
    'PATCH /:id/change-widgets-position'(call) {
      const dashboard = call.find('dashboards');
      if (!call.may('editor')) throw forbidden();
      // Here the body itself is the array. Entries that are not records are dropped, and a body of
      // another shape gives an empty list, which changes nothing.
      const positions = Array.isArray(call.request.body)
        ? (call.request.body as unknown[]).filter(isRecord)
        : [];
      // Going through the page's own widgets, not the request's entries, means that an id from
      // another page has no effect. If an id comes twice, the first entry counts.
      for (const widget of widgetsOf(dashboard, call)) {
        const position = positions.find(({ widgetId }) => readId(widgetId) === widget.id);
        if (position) call.change('widgets', widget, position);
      }
      return call.item('dashboards', dashboard);
    },
    /** Gives people a page of their own that is like this one. */
    'POST /copy'(call) {
      const [original, users] = recipients(call);
      // Whoever has both tells them apart.
      const nameFor = (user: string) =>
        original.name + (original.owners.includes(user) ? call.say(words(' (copy)', ' (copie)')) : '');
      // Makes one separate copy for each person, each with a single owner. The answer shows just
      // the first, which exists because `recipients` refuses an empty choice.
      const copies = users.map((user) => copyPage(original, { owners: [user], name: nameFor(user) }, call));
      return call.item('dashboards', copies[0]);
    },
    'POST /share'(call) {
      const [dashboard, users] = recipients(call);
      // The set keeps the order and drops repeats: ['a', 'b'] shared with ['b', 'c'] gives ['a',
      // 'b', 'c'].
      dashboard.owners = [...new Set([...dashboard.owners, ...users])];
      return call.item('dashboards', dashboard);
    },
  },
});

/** The page that a request copies or shares, and for whom. */
function recipients(call: Call): [Dashboard, string[]] {
  // The role is checked before anything is looked up, so both callers rely on this function for
  // their permission check.
  call.need('editor');
  const dashboard = call.find('dashboards', asText(call.body.fromDashboard));
  const users = many('users')(call.body.user_ids, call.data);
  if (users.length > 0) return [dashboard, users];
  throw invalid([{ propertyPath: 'user_ids', message: words('Choose somebody.', 'Choisissez quelqu’un.') }]);
}

/** Without `owners` people get their own pages, with "all" everybody's; the short form is for choosing one of all. */
function list(call: Call): object {
  const owners = call.query.list('owners');
  // Named owners take precedence over `short`: a page passes if it has one of them, or if `all` is
  // among them. Without names, `short` lets every page through and otherwise only the person's own
  // pass.
  const isAsked = (dashboard: Dashboard) =>
    owners.length > 0
      ? owners.includes('all') || dashboard.owners.some((owner) => owners.includes(owner))
      : call.query.flag('short') || isMine(dashboard, call);
  // The pages of an entity come with it.
  return call.list(
    'dashboards',
    call.table('dashboards').filter((row) => row.identifier !== 'page_entity' && isAsked(row)),
  );
}

/** The area of an entity, which is made when there is none, unless the client says no. */
function entityArea(call: Call): object | null {
  const { id, title } = call.find('entities');
  const table = call.table('dashboards');
  const area = table.find(({ parentId, identifier }) => parentId === id && identifier === 'area_entity');
  if (area) return call.item('dashboards', area);
  const values = {
    ...blankDashboard(),
    name: title,
    identifier: 'area_entity' as const,
    parentId: id,
    owners: [call.user.id],
    updated: call.world.now,
  };
  // Storing needs both the client's consent and the editor role; a reader's request must not
  // create a row.
  if (call.query.flag('create', true) && call.may('editor'))
    return call.item('dashboards', table.add(values));
  // Answers with the same values without adding them to the table, so the next request starts from
  // nothing again.
  return { '@type': 'Dashboard', ...values };
}

/**
 * Spread first, so that the two routes given here win over any of the same name in the resource.
 */
const endpoint: Endpoint = {
  ...dashboards,
  routes: { ...dashboards.routes, 'GET /dashboards': list, 'GET /entities/:id/area': entityArea },
};

export default endpoint;
