/*
 * Serves the types that a relation between two entities can have, each with a title and the entity
 * types at its two ends. Relations hold the title of their type and not its id, so counting them
 * and renaming a type both work by title.
 */
import type { Call } from '../core/call';
import { choice, listOf, readId, text } from '../core/fields';
import { foldText } from '../core/fold-text';
import { resource } from '../core/resource';
import { words } from '../core/words';
import { createLinkTypes, type EntityLinkType } from '../data/knowledge';
import { ENTITY_TYPES } from '../data/types';
import { typesTree } from '../domain/knowledge';

declare module '../core/resource' {
  interface Resources {
    'entity-link-types': EntityLinkType;
  }
}

const linksOf = ({ title }: EntityLinkType, { table }: Call) =>
  table('entity-relations').filter(({ label }) => label === title);

export default resource('entity-link-types', {
  type: 'EntityLinkType',
  rows: createLinkTypes,
  // Counting goes through all relations for each type shown, so it is done only when asked for.
  show: (type, call) => (call.query.flag('linksCount') ? { linksCount: linksOf(type, call).length } : {}),
  order: () => 'title',
  sorts: { linksCount: (type, call) => linksOf(type, call).length },
  filters: {
    entityType: ({ fromType }, types) => types.includes(fromType),
  },
  write: 'admin',
  accepts: {
    title: text({ required: true }),
    fromType: choice(...ENTITY_TYPES),
    toType: choice(...ENTITY_TYPES),
  },
  blank: () => ({ title: '', fromType: 'Organization' as const, toType: 'Organization' as const }),
  // The same title may be used again between other ends: only title, `fromType` and `toType`
  // together must be unique, with titles compared in folded form.
  check: ({ id, title, fromType, toType }, { table }) => ({
    title:
      table('entity-link-types').find(
        (other) =>
          other.id !== id &&
          foldText(other.title) === foldText(title) &&
          other.fromType === fromType &&
          other.toType === toType,
      ) && words('This type of relation exists already.', 'Ce type de relation existe déjà.'),
  }),
  /** Relations know their type by its name. */
  saved(type, call, before) {
    // Finds the relations by the former title, which they still bear at this point, and gives them
    // the new one. On creation there is nothing to go through.
    for (const relation of before ? linksOf(before, call) : []) relation.label = type.title;
  },
  actions: {
    'GET /types-tree': ({ table }) => typesTree(table('entity-link-types').all(), ({ fromType }) => fromType),
    /** The short form for drop-downs: the types between two entities, told from either side. */
    'GET /List'({ query, table }) {
      // Missing parameters don't narrow the search, and a given `id` takes the place of both ends.
      const [from, to, id] = ['fromType', 'toType', 'id'].map((name) => query.text(name));
      return table('entity-link-types')
        .all()
        .flatMap((type) => {
          const { fromType, toType } = type;
          const isSymmetric = type.title.endsWith('with');
          // Tests the type as stored, then with its ends swapped. For a type from Organization to
          // Concept, asking from Concept to Organization fails the first test and passes the
          // second, so it is told as `hasFor`. If both pass, `isOf` wins, and a title ending in
          // 'with' reads `both` in either direction.
          const isOf = (!from || from === fromType) && (!to || to === toType);
          const hasFor = (!from || from === toType) && (!to || to === fromType);
          const relationType = isSymmetric ? 'both' : isOf ? 'isOf' : 'hasFor';
          return (id ? id === type.id : isOf || hasFor)
            ? [{ _key: type.id, label: type.title, fromType, toType, prefix: '', suffix: '', relationType }]
            : [];
        });
    },
    'POST /delete'(call) {
      for (const id of listOf(readId)(call.body.ids, call.data)) call.removeById('entity-link-types', id);
    },
  },
});
