import App from '@/app';
import { RelationalModel, type Id } from '@/lib/mvc';
import type { EntityType } from './entity.model';

export interface EntityLinkTypeAttributes {
  id: Id;
  /** Read from the first type to the second: "works for". */
  title: string;
  fromType: EntityType | '';
  toType: EntityType | '';
  /** How many relations there are of it, when asked for. */
  linksCount?: number;
}

/** A kind of relation that the knowledge base allows between two types of entities. */
export default class EntityLinkType extends RelationalModel<EntityLinkTypeAttributes> {
  static path = '/entity-link-types';

  defaults() {
    return { title: '', fromType: '' as const, toType: '' as const };
  }
}

App.setModels({ EntityLinkType });
