/*
 * Loads the custom fields page by page, narrowed by text and entity type, and can ask for the
 * number of entities too.
 */
import App from '@/app';
import CustomField from '@/corvex/models/custom-field.model';
import type { EntityType } from '@/corvex/models/entity.model';
import { onlySet, PageableCollection } from '@/lib/mvc';

export interface CustomFieldsOptions {
  filters: { query?: string; entityType?: EntityType | '' };
  includes: { entitiesCount?: boolean };
}

export default class CustomFields extends PageableCollection<CustomField, CustomFieldsOptions> {
  static model = CustomField;
  static path = '/custom-fields';

  query() {
    // Either group may be missing; the empty defaults keep the reads below from throwing. They do
    // not cover null.
    const { filters = {}, includes = {} } = this.options;
    return onlySet({
      q: filters.query,
      entityType: filters.entityType,
      entitiesCount: includes.entitiesCount,
    });
  }
}

App.setCollections({ CustomFields });
