/*
 * Pages through widgets and makes each one with the class registered for its type. The options
 * fall in two parts, filters and includes, and `query` renames both for the server.
 */
import App from '@/app';
import Widget from '@/corvex/models/widget/widget.model';
import { onlySet, PageableCollection, type Id, type ModelClass } from '@/lib/mvc';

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
    // The lookup happens per item, so a class registered later is still found.
    return App.Models[item.type ?? ''] ?? Widget;
  }

  query() {
    // Either part may be left out: without the empty defaults, reading `filters.query` or
    // `includes.dashboard` would throw.
    const { filters = {}, includes = {} } = this.options;
    // The rights and the dashboard ids are set here even when undefined; the others go through
    // `onlySet` first.
    return {
      can_view_published: filters.canViewPublished,
      can_view_mine: filters.canViewMine,
      can_view_entities: filters.canViewEntities,
      'dashboard-ids': filters.dashboard,
      ...onlySet({
        q: filters.query,
        published: filters.published,
        with_dashboard: includes.dashboard,
        with_entities: includes.entities,
        with_sections: includes.sections,
        with_groups: includes.groups,
      }),
    };
  }
}

App.setCollections({ Widgets });
