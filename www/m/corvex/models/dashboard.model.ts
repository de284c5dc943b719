import App from '@/app';
import Widgets from '@/corvex/collections/widgets.coll';
import Consts from '@/consts';
import {
  ALL_ITEMS,
  many,
  one,
  RelationalModel,
  restUrl,
  type Actions,
  type AnyModel,
  type Collection,
  type Id,
  type RequestOptions,
} from '@/lib/mvc';
import { cardPictures, type CardPictures } from './card-pictures';
import type PublishedTopic from './published-topic.model';

/** Somebody who may change a dashboard. */
export interface Owner {
  id: Id;
  name: string;
  login: string;
}

export interface DashboardAttributes extends CardPictures {
  id: Id;
  name: string;
  summary: string;
  /** Its place among the user's dashboards. */
  position: number;
  /** Empty or "area": a topic; "area_entity": the area of an entity; "page_entity": one of its pages. */
  identifier: '' | 'area' | 'area_entity' | 'page_entity';
  /** The entity that an area belongs to. */
  entity: AnyModel | null;
  parentId?: Id | null;
  owners: Owner[];
  widgets: Widgets;
  publishedTopics: Collection<PublishedTopic>;
  published: boolean;
  newsletters: Collection;
  /** Whether the user follows it; an entity's area is followed through its entity. */
  isFollowed: boolean;
  /** The number of columns, and how they share the width. */
  areasNumber: number;
  areasDisposition: number;
  /** The theme of its charts. */
  graphTemplate?: string;
  /** Six digits without "#". */
  color?: string;
  /** Whether readers may add documents, and where these go. */
  contributeAllow?: boolean;
  contributeUseDefaultRubrique?: boolean;
  contributeUseDefaultStatus?: boolean;
  contributeRubrique?: Id | null;
}

/** What an answer holds beside the dashboard itself. */
export interface DashboardOptions {
  short: boolean;
  withIsMine: boolean;
  withOwners: boolean;
  withGroups: boolean;
  withSections: boolean;
  withWidgets: boolean;
  widgetWithContent: boolean;
  withPublished: boolean;
  withEntitiesArea: boolean;
  /** `false` spares the server the follow state. */
  computeFollow: boolean;
  owners: Id | readonly Id[];
  published: string;
  publication: string;
  context: string;
  perPage: number;
  /** Sends the requests to the follow form. */
  followAction: boolean;
}

interface UrlOptions {
  action?: string;
  export?: boolean;
  exportPdf?: boolean;
}

/** A page of widgets: a topic, or the area of an entity. */
export default class Dashboard extends RelationalModel<DashboardAttributes, DashboardOptions> {
  static type = Consts.TYPE_DASHBOARD;
  static path = '/dashboards';

  static relations() {
    return {
      entity: one('Entity', { json: 'id' }),
      widgets: many('Widget', { reverse: 'dashboard', list: Widgets }),
      publishedTopics: many('PublishedTopic', { reverse: 'dashboard', json: false }),
      newsletters: many('Newsletter', { json: ['id'] }),
    };
  }

  static computed() {
    return {
      ...cardPictures,
      isFollowed: {
        get(dashboard: Dashboard, stored?: boolean) {
          const entity = dashboard.isEntityArea() ? dashboard.get('entity') : null;
          return (entity?.get('isFollowed') as boolean | null | undefined) ?? stored;
        },
      },
    };
  }

  query() {
    const { options } = this;
    return {
      short: options.short || undefined,
      with_isMine: options.withIsMine || undefined,
      with_owners: options.withOwners || undefined,
      with_groups: options.withGroups || undefined,
      with_sections: options.withSections || undefined,
      with_widgets: options.withWidgets || undefined,
      widget_with_content: options.widgetWithContent || undefined,
      with_published: options.withPublished || undefined,
      with_entitiesarea: options.withEntitiesArea || undefined,
      owners: options.owners || undefined,
      published: options.published || undefined,
      compute_follow: options.computeFollow === false ? false : undefined,
      publication: options.publication || undefined,
      context: options.context || undefined,
      perPage: options.perPage || ALL_ITEMS,
    };
  }

  url(options: UrlOptions = {}) {
    const forms = {
      '/export': options.export,
      '/export-pdf': options.exportPdf,
      '/follow': options.action === 'follow' || this.options.followAction,
    };
    const form = Object.entries(forms).find(([, isAsked]) => isAsked)?.[0] ?? '';
    return restUrl(this.path() + form, this.query());
  }

  actions(_options?: RequestOptions): Actions {
    return {
      copy: `${Dashboard.path}/copy`,
      share: `${Dashboard.path}/share`,
      'link-newsletters': `${this.path()}/link-newsletters`,
      changeWidgetsPosition: `${this.path()}/change-widgets-position`,
    };
  }

  isEntityArea(): boolean {
    return this.get('identifier') === 'area_entity';
  }

  /** Whether a group shows this dashboard. */
  isInGroup(group: AnyModel): boolean {
    return this.get('publishedTopics').some((topic) => topic.get('group')?.id === group.id);
  }

  isAnOwner(userId: Id): boolean {
    return (this.get('owners') ?? []).some(({ id }) => String(id) === String(userId));
  }
}

App.setModels({ Dashboard });
