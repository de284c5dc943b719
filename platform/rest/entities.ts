/*
 * Serves entities over REST and keeps what depends on them in step: pages, company records,
 * relations and hashtags in searches. A save first passes `check`, which refuses a title in use,
 * and then `saved`, which adds pages or passes on a new title. Removal clears the rows that refer
 * to the entity. Completeness, comments and the graph are computed by the knowledge domain for
 * each answer and not stored here.
 */
import type { Call } from '../core/call';
import { choice, listOf, many, readId, text, type Field } from '../core/fields';
import { foldText } from '../core/fold-text';
import { asText, isRecord } from '../core/form';
import { picture, pictureAddress } from '../core/picture';
import { Refusal } from '../core/refusal';
import { resource } from '../core/resource';
import { textQuery } from '../core/text-query';
import { words, type Words } from '../core/words';
import { createEntities, type KnownEntity } from '../data/knowledge';
import { blankDashboard } from '../data/portal';
import { ENTITY_TYPES } from '../data/types';
import { documentsOf } from '../data/widget-contents';
import { record } from '../domain/documents';
import {
  commentsOf,
  completenessOf,
  entityStatistics,
  graphOf,
  pagesOf,
  relationsOf,
  typesTree,
} from '../domain/knowledge';
import { copyPage, widgetsOf } from '../domain/topic-pages';

declare module '../core/resource' {
  interface Resources {
    entities: KnownEntity;
  }
}

/** A text that its author wrote in one language, for readers of both. */
const bothLanguages =
  (max: number): Field<Words> =>
  (value, data) => {
    // A record is taken as a text already given per language and kept as it is, without the length
    // check; anything else is validated and used for both languages.
    if (isRecord(value)) return value as Words;
    const content = text({ max })(value, data);
    return words(content, content);
  };

/**
 * Takes the wanted state first and returns the handler, so the follow and unfollow routes share
 * one body.
 */
const followed = (isFollowed: boolean) => (call: Call) => {
  const entity = call.find('entities');
  call.setFollowed('entities', entity, isFollowed);
  return call.item('entities', entity);
};

const cropped = (avatar: string) => avatar && `${pictureAddress(avatar)}&manual=1&crop=1`;

/** The pages of a new entity: those of another one, the topic page that it was made from, or an empty one. */
function addPages(entity: KnownEntity, call: Call): void {
  const model = call.table('entities').get(readId(call.body.copyWidgetsFromEntityId));
  const topic = call.table('dashboards').get(call.params.dashboard);
  // The source entity wins over the topic page. `params.dashboard` comes from the route that
  // creates an entity from a page, so a plain creation without a source entity ends with no pages
  // to copy.
  const pages = model ? pagesOf(model, call) : topic ? [topic] : [];
  const values = { identifier: 'page_entity' as const, parentId: entity.id, owners: [call.user.id] };
  for (const page of pages) copyPage(page, values, call);
  // Also reached when the source entity has no pages, so that the entity still gets one.
  if (pages.length === 0) {
    const name = call.say(words('Overview', 'Vue d’ensemble'));
    call.table('dashboards').add({ ...blankDashboard(), ...values, name });
  }
}

/** Its pages and its company's record bear its name, unless somebody has given them another one. */
function rename({ id, title }: KnownEntity, former: string, { table }: Call): void {
  // Goes by the ids, which a change of title doesn't touch; `former` must be the title from before
  // the save. A page named 'Solar' follows its entity from 'Solar' to 'Wind', while one called
  // 'Figures' keeps its name.
  const named = [
    ...table('dashboards').filter(({ parentId }) => parentId === id),
    ...table('companies').filter(({ entityId }) => entityId === id),
  ];
  for (const row of named) if (row.name === former) row.name = title;
}

export default resource('entities', {
  type: 'Entity',
  rows: createEntities,
  relations: {
    hashtags: 'hashtags',
    // Pages come with their widgets already nested, which a reader of the entity would otherwise
    // have to ask for page by page.
    dashboards: (entity, call) =>
      pagesOf(entity, call).map((page) => ({
        ...call.nested('dashboards', page),
        widgets: widgetsOf(page, call).map((widget) => call.nested('widgets', widget)),
      })),
  },
  // Language pairs are reduced to the caller's language. `fields` and `fieldDisplay` are set to
  // undefined, which JSON leaves out, and the graph is added only on request.
  show: (entity, call) => ({
    postIt: call.say(entity.postIt),
    summary: call.say(entity.summary),
    avatar: pictureAddress(entity.avatar),
    avatarCropPath: cropped(entity.avatar),
    fields: undefined,
    fieldDisplay: undefined,
    isFollowed: call.follows('entities', entity),
    commentCount: commentsOf(entity, call).length,
    permissions: { edit: call.may('editor'), delete: call.may('editor'), comments: { view: true } },
    ...completenessOf(entity, call),
    ...(call.query.flag('with_graphEntities') && {
      entityGraph: graphOf(entity, call.query.number('neighboors_deep') ?? 5, call),
    }),
  }),
  fits({ title, alias, hashtags }, query, { table }) {
    // Title and aliases are folded into one string, so a query can match any of them. If it isn't
    // part of that string, `textQuery` tries it as a search expression that also sees the
    // hashtags.
    const names = foldText([title, ...alias.map(({ value }) => value)].join(' '));
    const values = hashtags.map((id) => foldText(table('hashtags').get(id)?.value ?? ''));
    return (
      names.includes(foldText(query)) ||
      textQuery(query)({ title: names, summary: '', body: '', hashtags: values })
    );
  },
  order: (query) => query.flag('with_detailled_list') && 'title',
  sorts: { completionRate: (entity, call) => completenessOf(entity, call).completionRate },
  filters: {
    title: ({ title }, titles) => titles.includes(title),
    filter_entityType: ({ entityType }, types) => types.includes(entityType),
    // Entities without a category are found under '0'.
    filter_entityCategory: ({ category }, categories) => categories.includes(category ?? '0'),
    filter_entityCompletenessLevel: (entity, levels, call) =>
      levels.includes(String(completenessOf(entity, call).completenessLevel)),
    // Any value but `false` narrows the list to what the person follows.
    filter_myEntities: (entity, [wanted], call) => wanted === 'false' || call.follows('entities', entity),
    'dashboard-ids': ({ id }, topics, { table, world }) =>
      topics.some((topic) =>
        documentsOf(table('dashboards').get(topic)!, world).some(({ entityIds }) => entityIds.includes(id)),
      ),
    // As with categories, '0' asks for entities without hashtags. Given ids 'a' and '0', an entity
    // tagged 'a' passes, an untagged one passes and one tagged only 'b' doesn't.
    filter_hashtag_ids: ({ hashtags }, ids) =>
      hashtags.length > 0 ? hashtags.some((id) => ids.includes(id)) : ids.includes('0'),
    // Values carry the leading #, unlike the stored ones: the hashtag 'wind' matches '#wind'.
    filter_hashtag: ({ hashtags }, values, { table }) =>
      hashtags.some((id) => values.includes(`#${table('hashtags').get(id)?.value}`)),
  },
  extra: (entities, call) =>
    call.query.flag('with_stats') ? { extra: { stats: entityStatistics(entities, call) } } : {},
  pageSize: 25,
  // Everybody may contribute one.
  write: (call, entity) => !entity || call.may('editor'),
  accepts: {
    title: text({ required: true }),
    entityType: choice(...ENTITY_TYPES),
    // An empty category is stored as null, because the filter above puts only null or undefined
    // under '0'.
    category: (value) => asText(value) || null,
    postIt: bothLanguages(100),
    summary: bothLanguages(100_000),
    alias: listOf((value, data) => ({
      value: text({ required: true })(isRecord(value) ? value.value : value, data),
    })),
    hashtags: many('hashtags'),
    avatar: picture(),
  },
  blank: ({ world }) => ({
    title: '',
    entityType: 'Concept' as const,
    category: null,
    postIt: words('', ''),
    summary: words('', ''),
    alias: [],
    hashtags: [],
    avatar: '',
    lastModif: world.now,
    fields: {},
    fieldDisplay: null,
  }),
  check({ id, title }, { table }) {
    // Leaves out the entity itself, so saving it with its own title passes. Case is ignored:
    // 'Solar' and 'SOLAR' clash.
    const isTaken = (other: KnownEntity) =>
      other.id !== id && other.title.toLowerCase() === title.toLowerCase();
    if (!table('entities').find(isTaken)) return {};
    throw new Refusal(409, words('This entity exists already.', 'Cette entité existe déjà.'), {
      title: 'existingEntity',
    });
  },
  saved(entity, call, before) {
    // Whole seconds since 1970, as `Date.now` counts in milliseconds.
    entity.lastModif = Math.floor(Date.now() / 1000);
    record(call, `entities/${entity.id}`, { action: before ? 'edit' : 'create' });
    // An edit that names a source entity adds pages too, beside those the entity has already. A
    // creation always ends with at least one page.
    if (!before || call.body.copyWidgetsFromEntityId) addPages(entity, call);
    // `before` holds the row as it was and is missing on creation, when no former name exists to
    // look for.
    if (before) rename(entity, before.title, call);
  },
  removed(entity, call) {
    // The company records of the entity go with it, and each one's id is also taken out of every
    // topic page that lists it.
    for (const company of call.table('companies').filter(({ entityId }) => entityId === entity.id)) {
      call.table('companies').remove(company.id);
      for (const topic of call.table('dashboards').all())
        topic.companies = topic.companies.filter((id) => id !== company.id);
    }
    // Relations are looked up through the entity and removed one by one, so no other entity keeps
    // a link to it.
    for (const { id } of relationsOf(entity, call)) call.table('entity-relations').remove(id);
    // Goes by the parent alone, so the area is removed along with the ordinary pages.
    const pages = call.table('dashboards').filter(({ parentId }) => parentId === entity.id);
    for (const page of pages) {
      // Whoever may delete the entity needs no further right for what hangs on its pages.
      for (const table of [call.table('widgets'), call.table('published-topics')]) {
        for (const { id, dashboard } of table.all()) if (dashboard === page.id) table.remove(id);
      }
      call.table('dashboards').remove(page.id);
    }
  },
  actions: {
    'GET /types-tree': ({ table }) =>
      typesTree(
        table('entities').all(),
        ({ entityType }) => entityType,
        ({ category }) => category,
      ),
    'GET /by-name/:title'(call) {
      // Title and aliases are compared whole and without regard to case; the first entity in the
      // table that matches is the answer.
      const title = call.params.title!.toLowerCase();
      const entity = call
        .table('entities')
        .find((row) =>
          [row.title, ...row.alias.map(({ value }) => value)].some((name) => name.toLowerCase() === title),
        );
      return call.item('entities', call.find('entities', entity?.id ?? ''));
    },
    'GET /graph/:id': (call) => graphOf(call.find('entities'), 5, call),
    /** The short form for drop-downs. */
    'GET /List': (call) =>
      call
        .matching('entities', call.table('entities').all())
        .map(({ id, title, entityType, alias, avatar }) => ({
          _key: id,
          title,
          entityType,
          alias: alias.map(({ value }) => value),
          avatar: pictureAddress(avatar),
        })),
    'POST /createFromDashboard/:dashboard': (call) => call.item('entities', call.create('entities')),
    'PATCH /:id/calculate_score': (call) => call.item('entities', call.find('entities')),
    'PUT /:id/follow': followed(true),
    'PUT /:id/unfollow': followed(false),
    'POST /delete'(call) {
      // Deletes through `removeById` instead of straight from the table, one id after the other.
      for (const id of listOf(readId)(call.body.ids, call.data)) call.removeById('entities', id);
    },
  },
});
