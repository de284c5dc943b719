/*
 * Loads the types of links between entities page by page, narrowed by text and entity type, and
 * can ask for the number of links too.
 */
import App from '@/app';
import EntityLinkType from '@/corvex/models/entity-link-type.model';
import type { EntityType } from '@/corvex/models/entity.model';
import { onlySet, PageableCollection } from '@/lib/mvc';

export interface EntityLinkTypesOptions {
  filters: { query?: string; entityType?: EntityType | '' };
  includes: { linksCount?: boolean };
}

export default class EntityLinkTypes extends PageableCollection<EntityLinkType, EntityLinkTypesOptions> {
  static model = EntityLinkType;
  static path = '/entity-link-types';

  query() {
    // Missing filters or includes become empty objects, so a list without options still builds its
    // query.
    const { filters = {}, includes = {} } = this.options;
    return onlySet({
      q: filters.query,
      entityType: filters.entityType,
      linksCount: includes.linksCount,
    });
  }
}

App.setCollections({ EntityLinkTypes });
