/*
 * Works out what is shown about an entity from the tables of the call, anew each time: nothing is
 * stored, and no row is changed. The completeness of an entity builds on its relations and
 * comments, and the statistics ask for that completeness entity by entity, so a changed score
 * moves both. The graph walks the relations by itself, and the tree of types needs no table, only
 * the rows it is handed.
 */
import type { Call } from '../core/call';
import { pictureAddress } from '../core/picture';
import type { EntityRelation, KnownEntity } from '../data/knowledge';
import { ENTITY_TYPES, type EntityType } from '../data/types';

/* What the resources of the knowledge base work out about its entities. */

export const relationsOf = ({ id }: KnownEntity, { table }: Call): EntityRelation[] =>
  table('entity-relations').filter(
    ({ sourceEntity, linkedEntity }) => sourceEntity === id || linkedEntity === id,
  );

export const pagesOf = ({ id }: KnownEntity, { table }: Call) =>
  table('dashboards')
    .filter(({ parentId, identifier }) => parentId === id && identifier === 'page_entity')
    .toSorted((one, other) => one.position - other.position);

export const commentsOf = ({ id }: KnownEntity, { table }: Call) =>
  table('comments').filter(({ subject }) => subject === `entity/${id}`);

/** A drawing of hundreds of entities would tell nothing: those that are nearest are enough. */
const LARGEST_GRAPH = 60;

/** The entities around one, up to a number of relations away. */
export function graphOf(entity: KnownEntity, depth: number, call: Call) {
  const relations = call.table('entity-relations').all();
  const levels = new Map([[entity.id, 0]]);
  for (let level = 1; level <= depth; level++) {
    // The entities of the last level are listed before the relations are gone through, so one that
    // is added in this pass spreads only in the next. With A-B and B-C, a depth of 1 from A gives
    // A and B, and 2 adds C.
    const reached = [...levels].filter(([, at]) => at === level - 1).map(([id]) => id);
    for (const { sourceEntity, linkedEntity } of relations) {
      // A relation is followed from either end, whatever its direction.
      const next = reached.includes(sourceEntity)
        ? linkedEntity
        : reached.includes(linkedEntity) && sourceEntity;
      // The first level found is the shortest way, so it isn't overwritten. The entity in the
      // middle counts towards the limit.
      if (next && !levels.has(next) && levels.size < LARGEST_GRAPH) levels.set(next, level);
    }
  }
  const node = (id: string) => `qiventities_entity/${id}`;
  return {
    nodes: Array.from(levels, ([id, level]) => {
      const { title, entityType, avatar } = call.find('entities', id);
      return { data: { id: node(id), label: title, level, entityType, avatar: pictureAddress(avatar) } };
    }),
    edges: relations
      .filter(({ sourceEntity, linkedEntity }) => levels.has(sourceEntity) && levels.has(linkedEntity))
      .map(({ sourceEntity, linkedEntity, label, direction }) => ({
        data: { source: node(sourceEntity), target: node(linkedEntity), label, arrows: direction },
      })),
  };
}

/** The points from which each level of completeness begins. */
const LEVELS = [12, 24, 38];

/** How complete an entity is: up to ten points for each kind of information. */
export function completenessOf(entity: KnownEntity, call: Call) {
  const { fields, hashtags, postIt, summary, entityType } = entity;
  // Only texts in the language of the call count, so one entity may score differently for two
  // readers.
  const texts = [postIt, summary].filter((text) => text[call.language]);
  const counts = {
    description: [texts.length, 5],
    hashtags: [hashtags.length, 4],
    relations: [relationsOf(entity, call).length, 2],
    customFields: [Object.keys(fields).length, 3],
    comments: [commentsOf(entity, call).length, 2],
  } as const;
  const details = Object.entries(counts).map(([key, [count, unitaryValue]]) => {
    const score = Math.min(10, count * unitaryValue);
    return { key, entityType, unitaryValue, score, isFull: score === 10 };
  });
  const completionRate = details.reduce((sum, { score }) => sum + score, 0);
  // Two texts, two hashtags, three relations and one custom field give 10 + 8 + 6 + 3 = 27 points.
  // That passes 12 and 24, so the level is 2, which is also the index of the next threshold: 11
  // points are missing to 38. This needs LEVELS in rising order.
  const completenessLevel = LEVELS.filter((points) => completionRate >= points).length;
  const next = LEVELS[completenessLevel];
  return {
    completionRate,
    completenessLevel,
    detailedCompletionRate: {
      nextLevel: {
        hasNextLevel: next !== undefined,
        level: Math.min(LEVELS.length, completenessLevel + 1),
        missingPoints: next === undefined ? 0 : next - completionRate,
      },
      detailedCompletionRates: details,
    },
  };
}

/** How many of the entities there are of each kind, for the filters of a search; 0 stands for none. */
export function entityStatistics(entities: KnownEntity[], call: Call) {
  // An entity with several hashtags counts once under each, so these counts may add up to more
  // than the entities.
  const count = (
    filters: string[],
    valuesOf: (entity: KnownEntity) => (string | number)[],
    label: (key: string | number) => string = String,
  ) => {
    // What a chosen value leaves out is counted too: it is an alternative.
    const others = call.query.with(Object.fromEntries(filters.map((filter) => [filter, undefined])));
    // The entities handed in serve while this filter is unset; otherwise the whole table is
    // searched again by the other filters alone.
    const counted = filters.some((filter) => call.query.list(filter).length > 0)
      ? call.matching('entities', call.table('entities').all(), others)
      : entities;
    const counts = new Map<string | number, number>();
    for (const value of counted.flatMap(valuesOf)) counts.set(value, (counts.get(value) ?? 0) + 1);
    return Array.from(counts, ([key, number]) => ({ key, label: label(key), count: number })).toSorted(
      (one, other) => other.count - one.count,
    );
  };
  return {
    entity_type: count(['filter_entityType'], ({ entityType }) => [entityType]),
    entity_category: count(['filter_entityCategory'], ({ category }) => [category ?? 0]),
    entity_completeness_level: count(['filter_entityCompletenessLevel'], (entity) => [
      completenessOf(entity, call).completenessLevel,
    ]),
    'tt:hashtag': count(
      ['filter_hashtag', 'filter_hashtag_ids'],
      ({ hashtags }) => (hashtags.length ? hashtags : [0]),
      (id) => call.table('hashtags').get(String(id))?.value ?? '',
    ),
  };
}

/** The types of entities with the number of rows of each, and below each those of its categories. */
export function typesTree<R>(
  rows: readonly R[],
  typeOf: (row: R) => EntityType,
  categoryOf?: (row: R) => string | null,
) {
  // A type without rows stays in the tree, with a count of 0.
  return ENTITY_TYPES.map((type) => {
    const members = rows.filter((row) => typeOf(row) === type);
    // Without categoryOf the set is empty and a type has no children, so the assertion below
    // holds. Rows whose category is null form a child of their own, with an empty name and no id.
    const categories = [...new Set(categoryOf && members.map(categoryOf))].toSorted((one, other) =>
      (one ?? '').localeCompare(other ?? ''),
    );
    return {
      id: type,
      nodeType: 'entityType',
      name: type,
      count: members.length,
      children: categories.map((category) => ({
        ...(category !== null && { id: category }),
        nodeType: 'entityCategory',
        parentEntityTypeId: type,
        name: category ?? '',
        count: members.filter((row) => categoryOf!(row) === category).length,
      })),
    };
  });
}
