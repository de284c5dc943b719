import App from '@/app';
import Dashboard, { type DashboardOptions } from '@/corvex/models/dashboard.model';
import { PageableCollection, type Comparator, type Id } from '@/lib/mvc';

export interface DashboardsOptions extends DashboardOptions {
  /** Whose dashboards; "all" for everybody's. */
  owners: Id | readonly Id[];
  /** "published", "unpublished" or, for the areas of entities, "entities". */
  published: string;
  /** `false` leaves out the areas of entities. */
  withEntities: boolean;
  filters: { query?: string | readonly string[]; published?: string; context?: string };
  includes: { groups?: boolean; sections?: boolean; entities?: boolean };
  comparator: Comparator<Dashboard>;
}

/** The user's own dashboards, unless `owners` names others or is "all". */
export default class Dashboards extends PageableCollection<Dashboard, DashboardsOptions> {
  static model = Dashboard;
  static path = '/dashboards';

  firstState() {
    return { pageSize: null };
  }

  query() {
    const { filters = {}, includes = {}, ...options } = this.options;
    const { query } = filters;
    return {
      [Array.isArray(query) ? 'q[]' : 'q']: query || undefined,
      published: filters.published || options.published || undefined,
      context: filters.context || options.context || undefined,
      with_groups: includes.groups || options.withGroups || undefined,
      with_sections: includes.sections || options.withSections || undefined,
      with_entities: (includes.entities ?? options.withEntities) === false ? false : undefined,
      short: options.short || undefined,
      with_owners: options.withOwners || undefined,
      with_widgets: options.withWidgets || undefined,
      widget_with_content: options.widgetWithContent || undefined,
      with_published: options.withPublished || undefined,
      with_entitiesarea: options.withEntitiesArea || undefined,
      owners: options.owners || undefined,
      compute_follow: options.computeFollow === false ? false : undefined,
      publication: options.publication || undefined,
      perPage: options.perPage || undefined,
    };
  }
}

App.setCollections({ Dashboards });
