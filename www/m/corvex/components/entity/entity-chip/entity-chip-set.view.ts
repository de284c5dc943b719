/*
 * Draws an EntityChip for each entity of its collection and leaves all other behaviour to
 * MDCChipSet.
 */
import type Entity from '@/corvex/models/entity.model';
import type { Collection } from '@/lib/mvc';
import MDCChipSet from '@/ui/mdc-chips/mdc-chip-set.view';
import EntityChip from './entity-chip.view';

/** The chips of some entities. */
export default class EntityChipSet extends MDCChipSet<object, Entity, Collection<Entity>, EntityChip> {
  static childView = EntityChip;

  className() {
    return 'entity-chip-set';
  }
}
