import type { Call } from '../core/call';
import type { FormValues } from '../core/form';
import { blankDashboard, type Dashboard, type Publication } from '../data/portal';
import type { Widget } from '../data/widgets';

/* What the resources of the portal want to know of a topic page. */

export const isMine = ({ owners }: Dashboard, { user }: Call) => owners.includes(user.id);

/** Who may create pages, or change this one; those of entities belong to all editors. */
export const mayChange = (call: Call, dashboard?: Dashboard) =>
  call.may('admin') ||
  (call.may('editor') && (!dashboard || dashboard.parentId !== null || isMine(dashboard, call)));

/** The area of an entity is followed through its entity. */
export const isFollowed = ({ id, parentId }: Dashboard, { user }: Call) =>
  user.follows.includes(parentId ? `entities/${parentId}` : `dashboards/${id}`);

export const publicationsOf = ({ id }: Dashboard, { table }: Call) =>
  table('published-topics').filter(({ dashboard }) => dashboard === id);

export const isPublished = (dashboard: Dashboard, call: Call) => publicationsOf(dashboard, call).length > 0;

export const widgetsOf = ({ id }: Dashboard, { table }: Call) =>
  table('widgets').filter(({ dashboard }) => dashboard === id);

export const pageOf = ({ dashboard }: Widget, { table }: Call): Dashboard =>
  table('dashboards').get(dashboard) ?? { ...blankDashboard(), id: '' };

/** The topics that the person owns or follows. */
export const topicsOf = (call: Call) =>
  call.table('dashboards').filter((page) => !page.parentId && (isMine(page, call) || isFollowed(page, call)));

export const ownersOf = ({ owners }: Dashboard, { table }: Call) =>
  owners.flatMap((id) => table('users').get(id)?.name ?? []).join(', ');

const pick = (item: object | null, names: string[]) =>
  item && Object.fromEntries(Object.entries(item).filter(([name]) => names.includes(name)));

const CARD = '@id @type name summary identifier parentId picture color isFollowed'.split(' ');
const ENTITY_CARD = '@id @type title entityType postIt avatar avatarCropPath isFollowed'.split(' ');

/** A page as the cards of a group show it: the portal begins with all of them. */
export const cardOf = (dashboard: Dashboard, call: Call): object => ({
  ...pick(call.nested('dashboards', dashboard), CARD),
  entity: pick(call.nested('entities', dashboard.parentId), ENTITY_CARD),
});

/** Adds a page that is like another one, with widgets of its own. */
export function copyPage(original: Dashboard, changes: Partial<Dashboard>, call: Call): Dashboard {
  const { table, user } = call;
  const page = table('dashboards').add({ ...structuredClone(original), ...changes });
  for (const widget of widgetsOf(original, call))
    table('widgets').add({ ...structuredClone(widget), dashboard: page.id, creatorId: user.id });
  return page;
}

/** The group of a publication with its section, as far as their names go. */
export function groupOf({ group: id }: Publication, { table }: Call): object | null {
  const group = table('groups').get(id);
  const section = table('sections').get(group?.section);
  return group
    ? {
        '@id': `/rest/groups/${group.id}`,
        '@type': 'Group',
        name: group.name,
        summary: group.summary,
        section: section && { '@id': `/rest/sections/${section.id}`, '@type': 'Section', name: section.name },
      }
    : null;
}

/** Keeps the settings that a form sends; the client alone knows them all. */
export function configureWidget(call: Call, widget: Widget, values: FormValues): Widget {
  const {
    item_name: title,
    name = title,
    id: _id,
    type: _type,
    dashboard: _dashboard,
    data: _data,
    ...settings
  } = values;
  call.change('widgets', widget, name === undefined ? {} : { name });
  Object.assign(widget.settings, settings);
  return widget;
}
