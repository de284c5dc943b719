import App from '@/app';
import Dashboard, { includesQuery, type DashboardOptions } from '@/corvex/models/dashboard.model';
import { onlySet, PageableCollection, type Comparator, type Id } from '@/lib/mvc';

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
  static sizeOfAll = 5000;

  firstState() {
    return { pageSize: null };
  }

  query() {
    const { filters = {}, includes = {}, ...options } = this.options;
    const { query } = filters;
    return {
      ...onlySet({
        [Array.isArray(query) ? 'q[]' : 'q']: query,
        published: filters.published || options.published,
        context: filters.context || options.context,
        owners: options.owners,
        perPage: options.perPage,
      }),
      with_entities: (includes.entities ?? options.withEntities) === false ? false : undefined,
      ...includesQuery({
        ...options,
        withGroups: includes.groups ?? options.withGroups,
        withSections: includes.sections ?? options.withSections,
      }),
    };
  }
}

App.setCollections({ Dashboards });
