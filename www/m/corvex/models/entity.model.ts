import App from '@/app';
import { Consts } from '@/consts';
import EntityPages from '@/corvex/collections/entity-pages.coll';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import {
  many,
  onlySet,
  RelationalModel,
  restUrl,
  type Actions,
  type Collection,
  type Id,
  type RequestOptions,
} from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { commandsOf } from './commands';
import Dashboard from './dashboard.model';
import Hashtag from './hashtag.model';

export type EntityType = (typeof Consts.ENTITY_TYPES)[number];

/** An entity or a relation as the relation graph draws it; a node's id ends with that of its entity. */
export interface GraphNode {
  data: {
    id: string;
    label: string;
    /** How many relations away it is from the entity that the graph is about. */
    level: number;
    entityType: EntityType;
    avatar: string | null;
  };
}
export interface GraphEdge {
  data: { source: string; target: string; label: string; arrows: 'to' | 'from' | 'both' };
}
export interface EntityGraph {
  nodes: GraphNode[];
  edges: GraphEdge[];
}

/** How the completeness score comes about. */
export interface CompletionDetails {
  nextLevel: { hasNextLevel: boolean; level: number; missingPoints: number };
  detailedCompletionRates: {
    /** The kind of information. */
    key: string;
    entityType: EntityType;
    isFull: boolean;
    /** What one more of its kind would bring. */
    unitaryValue: number;
    score: number;
  }[];
}

export interface EntityAttributes {
  id: Id;
  title: string;
  /** What a text calls it, where that isn't its title, and the title without its particularities. */
  name?: string;
  normalizedTitle?: string;
  /** The name under which it is looked up, where it is another one. */
  link?: string;
  entityType: EntityType | '';
  /** Its category within the type. */
  category: string | null;
  /** A long description, in markup, and a short one. */
  summary: string;
  postIt: string;
  /** Its other names. */
  alias: { value: string }[];
  hashtags: Collection<Hashtag>;
  avatar: string;
  avatarCropPath: string;
  banner?: string;
  /** The completeness score, from 0 to 50, and the level reached, from 1 to 3. */
  completionRate: number;
  completenessLevel: number;
  detailedCompletionRate?: CompletionDetails;
  /** Its neighbourhood, when asked for with it. */
  entityGraph?: EntityGraph;
  /** The pages about it. */
  dashboards: Collection<Dashboard>;
  newsletters: Collection;
  isFollowed: boolean;
  /** In seconds. */
  lastModif: number;
  permissions?: { edit?: boolean; delete?: boolean; comments?: { view?: boolean } };
  commentCount?: number;
  termsToHighLight?: string[];
  /** The dashboard that a new entity is made from, which becomes its page. */
  sourceDashboardId?: Id;
  /** The entity whose pages those of this one are to resemble. */
  copyWidgetsFromEntityId?: Id;
  typeIcon: string;
  /** Its type and category, to be shown. */
  typeAndCat: string;
}

/** What an answer holds beside the entity itself. */
export interface EntityIncludes {
  with_graphEntities?: boolean;
  /** How many relations away the graph goes. */
  neighboors_deep?: number;
  with_detailled_list?: boolean;
  graph?: string;
}

export interface EntityOptions {
  includes: EntityIncludes;
  /** Asks for the graph alone. */
  graph: boolean;
  sourceDashboardId: Id;
}

const ICONS: Partial<Record<string, string>> = {
  Concept: 'lightbulb',
  Event: 'calendar',
  Place: 'location',
  Organization: 'building',
  Person: 'account',
  Product: 'basket',
};

const run = commandsOf(lazy(() => import('@/corvex/commands/entity-commands')));

/** Something that the knowledge base knows. */
export default class Entity extends RelationalModel<EntityAttributes, EntityOptions> {
  static type = Consts.TYPE_ENTITY;
  static path = '/entities';

  static relations() {
    return {
      hashtags: many(Hashtag, { json: ['id', 'value'] }),
      dashboards: many(Dashboard, { list: EntityPages, json: ['id'] }),
      newsletters: many('Newsletter', { json: ['id'] }),
    };
  }

  static computed() {
    return {
      typeIcon: {
        get: (entity: Entity) => ICONS[entity.get('entityType')] ?? 'help',
        transient: true,
      },
      typeAndCat: {
        get(entity: Entity) {
          const type = entity.get('entityType');
          return [type && t(`main:entity.entity-types.${type}`), entity.get('category')]
            .filter(Boolean)
            .join(' – ');
        },
        transient: true,
      },
      sourceDashboardId: {
        get: (entity: Entity) => entity.options.sourceDashboardId,
        set(value: Id | undefined, entity: Entity) {
          entity.options.sourceDashboardId = value;
          return {};
        },
        transient: true,
      },
    };
  }

  /** A request to follow it, or to stop that, is under way. */
  declare isTogglingFollow?: boolean;

  path() {
    const { graph, sourceDashboardId } = this.options;
    if (this.isNew() && sourceDashboardId) {
      return `${Entity.path}/createFromDashboard/${encodeURIComponent(sourceDashboardId)}`;
    }
    return graph ? super.path().replace(Entity.path, `${Entity.path}/graph`) : super.path();
  }

  query() {
    const { with_graphEntities, neighboors_deep = 5, graph } = this.options.includes ?? {};
    return {
      ...onlySet({ with_graphEntities, graph }),
      neighboors_deep: with_graphEntities ? neighboors_deep : undefined,
    };
  }

  url(options: { exportPdf?: boolean } = {}) {
    return restUrl(this.path() + (options.exportPdf ? '/export-pdf' : ''), this.query());
  }

  actions({ attrs }: RequestOptions): Actions {
    const { linkToDelete, both } = (attrs ?? {}) as { linkToDelete?: Id; both?: boolean };
    return {
      'calculate-score': `${this.path()}/calculate_score`,
      follow: { path: `${this.path()}/follow`, method: 'update' },
      unfollow: { path: `${this.path()}/unfollow`, method: 'update' },
      'delete-relation': {
        path: `/entity-relations/${both ? 'both/' : ''}${encodeURIComponent(linkToDelete ?? '')}`,
        method: 'delete',
      },
    };
  }

  getType(): string {
    return Consts.TYPE_ENTITY;
  }

  getName(): string {
    return this.get('name') ?? this.get('title');
  }

  /** Follows the entity or stops it; clicks are dropped until the server has answered. */
  toggleFollow(): void {
    if (this.isTogglingFollow) return;
    this.isTogglingFollow = true;
    const changing = mainChannel
      .request(this.get('isFollowed') ? 'store:entity:unfollow' : 'store:entity:follow', { model: this })
      .always(() => (this.isTogglingFollow = false));
    run(({ tellFollowing }) => tellFollowing(this, changing));
  }

  onClickEdit(): void {
    run(({ edit }) => edit(this), { opens: true });
  }

  onClickEditPages(): void {
    run(({ editPages }) => editPages(this), { opens: true });
  }

  onClickDelete(): void {
    run(({ remove }) => remove(this), { opens: true });
  }

  getIconActionButtonStyleByAttribute(attribute: string): 'primary' | '' {
    return attribute === 'isFollowed' && this.get('isFollowed') ? 'primary' : '';
  }
}

App.setModels({ Entity });
