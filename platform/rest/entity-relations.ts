/*
 * Serves the labelled links between two entities. Reading and writing are left to the generic
 * resource, with `check` guarding what is saved; the actions add an update by POST and a removal
 * that works on both directions at once. The endpoint at the end adds a second path for reading
 * one relation.
 */
import type { Call } from '../core/call';
import { choice, one, text } from '../core/fields';
import { resource, type Endpoint } from '../core/resource';
import { words } from '../core/words';
import { createRelations, type EntityRelation } from '../data/knowledge';

declare module '../core/resource' {
  interface Resources {
    'entity-relations': EntityRelation;
  }
}

const relations = resource('entity-relations', {
  type: 'EntityRelation',
  rows: createRelations,
  show: ({ id }) => ({ key: id }),
  write: 'editor',
  accepts: {
    // An entity that isn't given is kept as '' as in `blank`, so both ends stay strings and
    // `check` can take '' as nothing chosen.
    sourceEntity: (value, data) => one('entities')(value, data) ?? '',
    linkedEntity: (value, data) => one('entities')(value, data) ?? '',
    label: text({ required: true }),
    direction: choice('to', 'from', 'both'),
  },
  blank: () => ({ sourceEntity: '', linkedEntity: '', label: '', direction: 'both' as const }),
  // Source, target and label together make a duplicate; `direction` isn't compared. With a to b
  // "owns" stored, a second a to b "owns" is refused even with another direction, while b to a
  // "owns" passes. Skipping the row's own id lets an unchanged relation be saved again.
  check: ({ id, sourceEntity, linkedEntity, label }, { table }) => ({
    linkedEntity:
      !linkedEntity || linkedEntity === sourceEntity
        ? words('Choose another entity.', 'Choisissez une autre entité.')
        : table('entity-relations').find(
            (other) =>
              other.id !== id &&
              other.sourceEntity === sourceEntity &&
              other.linkedEntity === linkedEntity &&
              other.label === label,
          ) && words('This relation exists already.', 'Cette relation existe déjà.'),
  }),
  actions: {
    'POST /:id': (call) =>
      call.item('entity-relations', call.change('entity-relations', call.find('entity-relations'))),
    /** Takes the relation away, and those that say the same from the other side. */
    'DELETE /both/:id'(call) {
      const { sourceEntity, linkedEntity, label } = call.find('entity-relations');
      const ends = [sourceEntity, linkedEntity];
      // `check` keeps the two ends apart, so a row with both ends in `ends` joins the same pair,
      // whichever way round. From a to b "owns", this also finds b to a "owns", but not a to b
      // "funds". The match includes the relation asked for.
      const same = call
        .table('entity-relations')
        .filter(
          (other) =>
            other.label === label && ends.includes(other.sourceEntity) && ends.includes(other.linkedEntity),
        );
      for (const relation of same) call.remove('entity-relations', relation);
    },
  },
});

const endpoint: Endpoint = {
  ...relations,
  routes: {
    ...relations.routes,
    'GET /entity-link/:id': (call: Call) => call.item('entity-relations', call.find('entity-relations')),
  },
};

export default endpoint;
