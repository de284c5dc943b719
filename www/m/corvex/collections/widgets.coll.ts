import App from '@/app';
import Widget from '@/corvex/models/widget/widget.model';
import { PageableCollection, type Id, type ModelClass } from '@/lib/mvc';

export interface WidgetsOptions {
  filters: {
    query?: string;
    canViewPublished?: boolean;
    canViewMine?: boolean;
    canViewEntities?: boolean;
    dashboard?: Id | readonly Id[];
    published?: string;
  };
  includes: { dashboard?: boolean; entities?: boolean; sections?: boolean; groups?: boolean };
}

export default class Widgets extends PageableCollection<Widget, WidgetsOptions> {
  static model = Widget;
  static path = '/widgets';

  /** Kinds without a class of their own are plain widgets. */
  modelFor(item: { type?: string }): ModelClass {
    return App.Models[item.type ?? ''] ?? Widget;
  }

  query() {
    const { filters = {}, includes = {} } = this.options;
    return {
      q: filters.query || undefined,
      can_view_published: filters.canViewPublished,
      can_view_mine: filters.canViewMine,
      can_view_entities: filters.canViewEntities,
      'dashboard-ids': filters.dashboard,
      published: filters.published || undefined,
      with_dashboard: includes.dashboard || undefined,
      with_entities: includes.entities || undefined,
      with_sections: includes.sections || undefined,
      with_groups: includes.groups || undefined,
    };
  }
}

App.setCollections({ Widgets });
