import type { Call } from '../core/call';
import { choice, flag, many, number, readId, text } from '../core/fields';
import { asText } from '../core/form';
import { picture, pictureAddress } from '../core/picture';
import { invalid } from '../core/refusal';
import { resource, type Endpoint } from '../core/resource';
import { words } from '../core/words';
import { blankDashboard, createDashboards, type Dashboard } from '../data/portal';
import { groupOf } from './published-topics';

declare module '../core/resource' {
  interface Resources {
    dashboards: Dashboard;
  }
}

const isMine = ({ owners }: Dashboard, { user }: Call) => owners.includes(user.id);
const mayChange = (call: Call, dashboard?: Dashboard) =>
  call.may('admin') || (call.may('editor') && (!dashboard || isMine(dashboard, call)));

/** The area of an entity is followed through its entity. */
export const isFollowed = ({ id, parentId }: Dashboard, { user }: Call) =>
  user.follows.includes(parentId ? `entities/${parentId}` : `dashboards/${id}`);

const publicationsOf = ({ id }: Dashboard, { table }: Call) =>
  table('published-topics').filter(({ dashboard }) => dashboard === id);

const ownersOf = ({ owners }: Dashboard, { table }: Call) =>
  owners
    .map((id) => table('users').get(id))
    .map(
      (user) =>
        user && { '@id': `/rest/users/${user.id}`, '@type': 'User', name: user.name, login: user.login },
    );

function entityOf({ parentId }: Dashboard, call: Call): object | null {
  const entity = call.world.entities.find(({ id }) => id === parentId);
  return entity
    ? {
        '@id': `/rest/entities/${entity.id}`,
        '@type': 'Entity',
        title: entity.name,
        entityType: entity.type,
        postIt: call.say(entity.summary),
        avatar: entity.avatar,
        isFollowed: call.user.follows.includes(`entities/${entity.id}`),
      }
    : null;
}

const dashboards = resource('dashboards', {
  type: 'Dashboard',
  rows: createDashboards,
  relations: {
    owners: ownersOf,
    publishedTopics: (dashboard, call) =>
      publicationsOf(dashboard, call).map((topic) => ({
        ...call.nested('published-topics', topic),
        group: groupOf(topic, call),
      })),
  },
  show: (dashboard, call) => ({
    picture: pictureAddress(dashboard.picture),
    entity: entityOf(dashboard, call),
    published: publicationsOf(dashboard, call).length > 0,
    isMine: isMine(dashboard, call),
    ...(call.query.flag('compute_follow', true) && { isFollowed: isFollowed(dashboard, call) }),
  }),
  search: ({ name, summary }) => `${name} ${summary}`,
  filters: {
    published: (dashboard, [wanted], call) =>
      wanted === 'entities'
        ? dashboard.parentId !== null
        : dashboard.parentId === null &&
          publicationsOf(dashboard, call).length > 0 === (wanted !== 'unpublished'),
    with_entities: ({ parentId }, [wanted]) => wanted !== 'false' || parentId === null,
  },
  write: mayChange,
  accepts: {
    name: text({ required: true }),
    summary: text({ max: 100 }),
    picture: picture(),
    color: text({ pattern: /^[\da-f]{6}$/i }),
    areasNumber: choice(1, 2, 3),
    areasDisposition: number({ min: 1, max: 7 }),
    graphTemplate: text(),
    contributeAllow: flag(),
    contributeUseDefaultRubrique: flag(),
    contributeUseDefaultStatus: flag(),
    contributeRubrique: (value) => readId(value) || null,
    rubriques: (value) => (Array.isArray(value) ? value.map(readId) : []),
  },
  blank: (call) => ({ ...blankDashboard(), owners: [call.user.id], updated: call.world.now }),
  removed(dashboard, call) {
    for (const topic of publicationsOf(dashboard, call)) call.remove('published-topics', topic);
  },
  actions: {
    'PATCH /:id/follow'(call) {
      const dashboard = call.find('dashboards');
      call.setFollowed('dashboards', dashboard, flag()(call.body.isFollowed, call.data));
      return call.item('dashboards', dashboard);
    },
    /** Gives people a page of their own that is like this one. */
    'POST /copy'(call) {
      const [original, users] = recipients(call);
      const copies = users.map((user) =>
        call.table('dashboards').add({ ...structuredClone(original), owners: [user] }),
      );
      return call.item('dashboards', copies[0]);
    },
    'POST /share'(call) {
      const [dashboard, users] = recipients(call);
      dashboard.owners = [...new Set([...dashboard.owners, ...users])];
      return call.item('dashboards', dashboard);
    },
  },
});

/** The page that a request copies or shares, and for whom. */
function recipients(call: Call): [Dashboard, string[]] {
  call.need('editor');
  const dashboard = call.find('dashboards', asText(call.body.fromDashboard));
  const users = many('users')(call.body.user_ids, call.data);
  if (users.length > 0) return [dashboard, users];
  throw invalid([{ propertyPath: 'user_ids', message: words('Choose somebody.', 'Choisissez quelqu’un.') }]);
}

/** Without `owners` people get their own pages, with "all" everybody's; the short form is for choosing one of all. */
function list(call: Call): object {
  const owners = call.query.list('owners');
  const isAsked = (dashboard: Dashboard) =>
    owners.length > 0
      ? owners.includes('all') || dashboard.owners.some((owner) => owners.includes(owner))
      : call.query.flag('short') || isMine(dashboard, call);
  return call.list('dashboards', call.table('dashboards').filter(isAsked));
}

const endpoint: Endpoint = { ...dashboards, routes: { ...dashboards.routes, 'GET /dashboards': list } };

export default endpoint;
