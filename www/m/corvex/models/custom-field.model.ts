import App from '@/app';
import { RelationalModel, type Id } from '@/lib/mvc';
import type { EntityType } from './entity.model';

export interface CustomFieldAttributes {
  id: Id;
  label: string;
  customFieldType: 'customText' | 'number' | 'currency' | 'date' | '';
  /** Of a number "integer" or "percent", of an amount "euros" or "dollars". */
  unit: string;
  entityType: EntityType | '';
  /** How many entities have a value for it, when asked for. */
  entitiesCount?: number;
}

/** A field that administrators add to the entities of a type. */
export default class CustomField extends RelationalModel<CustomFieldAttributes> {
  static path = '/custom-fields';

  defaults() {
    return { label: '', unit: '', customFieldType: '' as const, entityType: '' as const };
  }
}

App.setModels({ CustomField });
