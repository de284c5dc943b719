import Entities from '@/corvex/collections/entities.coll';
import type CustomField from '@/corvex/models/custom-field.model';
import Entity, { type EntityGraph, type EntityIncludes, type EntityType } from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { lazy } from '@/lib/lazy';
import { Collection, restUrl, type AnyModel, type Id, type Model } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import './entity-links.store';
import GraphStore, { type IdsRequest } from './graph-store';
import {
  step,
  type ItemRequest,
  type ListRequest,
  type ModelRequest,
  type StoreAnswers,
  type StorePromise,
  type StoreRequest,
} from './store';

const loadFollowing = lazy(() => import('@/corvex/helpers/actions/following'));

type EntityRequest = ItemRequest<Entity>;

type EntitiesRequest = ListRequest<Entities> & {
  pageSize?: number | string;
  /** An attribute; a "-" before it turns the order round. */
  sortKey?: string;
};

/** A type of entities, with its categories, or one of these. */
export interface TypesTreeNode {
  /** The name of a type, or a category's id; the entities without a category have a node without one. */
  id?: Id;
  nodeType: 'entityType' | 'entityCategory';
  parentEntityTypeId?: EntityType;
  name: string;
  /** How many there are of what the tree is about. */
  count: number;
  children?: TypesTreeNode[];
}
type TypesTree = Collection<Model<TypesTreeNode>>;

/** The custom fields of a type of entities, by kind and number. */
export interface CustomFieldsAnswer {
  'hydra:member': { customType: Record<string, Record<string, { label: string; unit?: string }>> }[];
}

export class EntityStore extends GraphStore<Entity, Entities> {
  static model = Entity;
  static collection = Entities;

  create(request: EntityRequest): StorePromise<Entity> {
    const model = request.model as Entity | undefined;
    const sourceDashboardId = request.sourceDashboardId ?? model?.get('sourceDashboardId');
    const data = request.data ?? model?.toJSON({ body: true });
    const creation = sourceDashboardId ? { ...request, data: { ...data, sourceDashboardId } } : request;
    return super.create(creation);
  }

  getCollection(request: EntitiesRequest = {}): StorePromise<Entities> {
    const { pageSize, sortKey } = request;
    const collection = this.listOf(request);
    if (pageSize) collection.state.pageSize = Number.parseInt(String(pageSize), 10);
    if (sortKey) collection.state.sortKey = sortKey;
    return this.getList(collection, request);
  }

  /** Reads an entity that only its title is known of. */
  getItemByName(
    request: StoreRequest<Entity> & { title: string; includes?: EntityIncludes },
  ): StorePromise<Entity> {
    const { title, includes } = request;
    const entity = new Entity();
    entity.options.includes = includes;
    const error: StoreRequest['error'] = (object, response, event) => {
      request.error?.(object, response, event);
      if (event.defaultPrevented || response.status !== 404) return;
      // The page that names it is there.
      event.preventDefault();
      ventChannel.trigger(Events.ERROR_HTTP_CUSTOM, {
        level: 'warning',
        subtitle: 'main:alertGeneric.unknown-entity-subtitle',
        message: 'main:alertGeneric.missing-message',
      });
    };
    return this.send(
      { ...request, error },
      {
        about: entity,
        url: restUrl(`${Entity.path}/by-name/${encodeURIComponent(title)}`, entity.query()),
        read: (answer) => Entity.fromAnswer(answer),
      },
    );
  }

  /** The neighbourhood of an entity alone. */
  getGraph(request: StoreRequest<EntityGraph> & { id: Id }): StorePromise<EntityGraph> {
    return this.direct(request, 'GET', `${Entity.path}/graph/${encodeURIComponent(request.id)}`);
  }

  follow(request: EntityRequest): StorePromise<Entity> {
    return this.setFollowed(request, true);
  }

  unfollow(request: EntityRequest): StorePromise<Entity> {
    return this.setFollowed(request, false);
  }

  'calculate-score'(request: EntityRequest): StorePromise<Entity> {
    return this.act({ ...request, data: {} }, 'calculate-score');
  }

  'delete-multiple'(request: IdsRequest) {
    return this.deleteAll(request, Entity.path);
  }

  /** The types of entities with the numbers of what `objectType` names; of the entities themselves by default. */
  getTypesTree(request: StoreRequest<TypesTree> & { objectType?: string }): StorePromise<TypesTree> {
    const { objectType = '' } = request;
    const kind = ['entity-link-types', 'custom-fields'].includes(objectType) ? objectType : 'entities';
    return this.direct(request, 'GET', `/${kind}/types-tree`, undefined, (answer) => {
      const nodes: TypesTree = new Collection();
      nodes.reset(nodes.parse(answer));
      return nodes;
    });
  }

  // Custom fields: the values of an entity, then the fields themselves.

  updateCustomFields(request: ModelRequest<AnyModel> & { data: object }) {
    const path = `/entity/updateCustomFields/${encodeURIComponent(request.model.id!)}`;
    return this.direct(request, 'PATCH', path, request.data);
  }

  updateCustomFieldsShow(request: StoreRequest & { data: object }) {
    return this.direct(request, 'PATCH', '/entity/updateCustomFieldsShow', request.data);
  }

  /** Adds a field to a type of entities, or replaces all that it has. */
  updateCustomFieldsMeta(
    request: StoreRequest<CustomFieldsAnswer> & { id: EntityType; replace?: boolean; data: object },
  ): StorePromise<CustomFieldsAnswer> {
    const path = `/custom-fields-meta/${request.replace ? 'replace' : 'create'}/${request.id}`;
    return this.direct(request, 'PATCH', path, request.data);
  }

  createCustomFieldsMeta(request: ModelRequest<CustomField>) {
    return this.direct(request, 'POST', '/custom-fields/create', request.model);
  }

  /** `data` is what changes; the field itself stays as it is until it is read again. */
  updateSimpleCustomFieldsMeta(request: ModelRequest<CustomField> & { data?: object }) {
    const field = { ...request.model.toJSON(), ...request.data };
    return this.direct(request, 'POST', '/custom-fields/updateSimpleCustomFieldsMeta', field);
  }

  deleteMultipleCustomFieldsMeta(request: IdsRequest) {
    return this.deleteAll(request, '/custom-fields');
  }

  protected itemOf(request: EntityRequest): Entity {
    const entity = super.itemOf(request);
    if (request.includes) entity.options.includes = request.includes;
    return entity;
  }

  /** The news about an entity reach its followers through its area: both are followed, or neither. */
  private setFollowed(request: EntityRequest, followed: boolean): StorePromise<Entity> {
    return this.sendFollowed(request, followed).done((entity) => {
      followingArea = followingArea.then(async () => {
        // The user may have changed his mind meanwhile.
        if ((await followArea(entity, followed)) || entity.get('isFollowed') !== followed) return;
        // What can't be taken back is what the button says.
        await step((asked) => this.sendFollowed({ ...asked, model: entity }, !followed)).catch(() => {});
      });
    });
  }

  private sendFollowed(request: EntityRequest, followed: boolean): StorePromise<Entity> {
    const changing = this.act({ ...request, data: {} }, followed ? 'follow' : 'unfollow');
    return changing.done(() => ventChannel.trigger(Events.TOGGLE_FOLLOWED));
  }
}

/** One change after the other: what was chosen last holds. */
let followingArea = Promise.resolve();

/** Comes when it is certain whether what was chosen last holds. */
export const whenAreaFollows = () => followingArea;

/** Answers false when the user has given it up, or was told that it failed. */
async function followArea({ id }: Entity, followed: boolean): Promise<boolean> {
  let isBarred = false;
  try {
    const area = await mainChannel.request('store:dashboard:findOrCreateEntityArea', {
      entityId: id!,
      createDashboardIfNotFound: true,
      error(_area, { status }, event) {
        isBarred = status === 403 || status === 404;
        if (isBarred) event.preventDefault();
      },
    });
    // Who may not see or create one follows the entity alone.
    if (area.isNew()) return true;
    const { toggleFollowDashboard } = await loadFollowing();
    return Boolean(await toggleFollowDashboard(area, followed));
  } catch {
    return isBarred;
  }
}

const operations = [
  'getItem',
  'getItemByName',
  'getCollection',
  'create',
  'update',
  'delete',
  'delete-multiple',
  'follow',
  'unfollow',
  'getGraph',
  'calculate-score',
  'getTypesTree',
  'updateCustomFields',
  'updateCustomFieldsShow',
  'updateCustomFieldsMeta',
  'createCustomFieldsMeta',
  'updateSimpleCustomFieldsMeta',
  'deleteMultipleCustomFieldsMeta',
] as const;

export default new EntityStore().answer('entity', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'entity', EntityStore, typeof operations> {}
}
declare module '@/events' {
  interface EventPayloads {
    /** The user follows an entity, or doesn't any more. */
    [Events.TOGGLE_FOLLOWED](): void;
  }
}
