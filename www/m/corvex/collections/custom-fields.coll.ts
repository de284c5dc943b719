import App from '@/app';
import CustomField from '@/corvex/models/custom-field.model';
import type { EntityType } from '@/corvex/models/entity.model';
import { PageableCollection } from '@/lib/mvc';

export interface CustomFieldsOptions {
  filters: { query?: string; entityType?: EntityType | '' };
  includes: { entitiesCount?: boolean };
}

export default class CustomFields extends PageableCollection<CustomField, CustomFieldsOptions> {
  static model = CustomField;
  static path = '/custom-fields';

  query() {
    const { filters = {}, includes = {} } = this.options;
    return {
      q: filters.query || undefined,
      entityType: filters.entityType || undefined,
      entitiesCount: includes.entitiesCount ? true : undefined,
    };
  }
}

App.setCollections({ CustomFields });
