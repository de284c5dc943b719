import App from '@/app';
import Dashboard, { includesQuery, type DashboardOptions } from '@/corvex/models/dashboard.model';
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
      with_entities: (includes.entities ?? options.withEntities) === false ? false : undefined,
      owners: options.owners || undefined,
      ...includesQuery({
        ...options,
        withGroups: includes.groups ?? options.withGroups,
        withSections: includes.sections ?? options.withSections,
      }),
      perPage: options.perPage || undefined,
    };
  }
}

App.setCollections({ Dashboards });
