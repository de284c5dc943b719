/*
 * Answers the main channel's requests about relations between entities and about the types such
 * relations can have. A single store sends both kinds, so the requests for types pass through
 * `direct` with the path of their own model. The table of answers feeds both the loop that
 * registers them and the type that declares them, so an entry added there is registered and typed
 * at once. Nothing is exported: importing the module is what makes the answers available.
 */
import EntityLinkType from '@/corvex/models/entity-link-type.model';
import EntityRelation from '@/corvex/models/entity-relation.model';
import Entity from '@/corvex/models/entity.model';
import type { Id } from '@/lib/mvc';
import { mainChannel, type MainRequests } from '@/message-channels';
import GraphStore, { type IdsRequest } from './graph-store';
import type { ItemRequest, ModelRequest, StorePromise, StoreRequest } from './store';

/** A relation by its key. */
type LinkRequest = StoreRequest<true> & { id: Id };
type TypeRequest = ModelRequest<EntityLinkType>;

class EntityRelationStore extends GraphStore<EntityRelation> {
  /** Takes a relation away, on request with the one in the other direction. */
  unlink(request: LinkRequest, both: boolean): StorePromise<true> | undefined {
    // Without a key nothing is sent, and the caller gets `undefined` rather than a promise to
    // chain on.
    if (!request.id) return undefined;
    const attrs = { linkToDelete: request.id, both };
    const about = new Entity();
    return this.send(request, {
      about,
      method: 'DELETE',
      action: 'delete-relation',
      json: attrs,
      read: () => true,
    });
  }
}

const store = new EntityRelationStore();
/**
 * Encoding keeps an id in one segment of the path: "a/b" becomes "a%2Fb".
 */
const addressOf = ({ id }: { id?: Id | null }) => `${EntityLinkType.path}/${encodeURIComponent(id ?? '')}`;

const answers = {
  'store:entity-relation:getItem': (request: StoreRequest & { id: Id }) =>
    store.direct(request, 'GET', `/entity-link/${encodeURIComponent(request.id)}`),
  'store:entity-relation:create': (request: ItemRequest<EntityRelation>) => store.update(request),
  'store:entity-relation:update': (request: ModelRequest<EntityRelation>) =>
    store.direct(
      request,
      'POST',
      `${EntityRelation.path}/${encodeURIComponent(request.model.get('key') ?? '')}`,
      request.model,
    ),
  'store:entity-relation:delete': (request: LinkRequest) => store.unlink(request, false),
  'store:entity-relation:deleteBoth': (request: LinkRequest) => store.unlink(request, true),

  'store:entityLinkType:create': (request: TypeRequest) =>
    store.direct(request, 'POST', EntityLinkType.path, request.model),
  'store:entityLinkType:update': (request: TypeRequest & { data?: object }) =>
    store.direct(request, 'PATCH', addressOf(request.model), { ...request.model.toJSON(), ...request.data }),
  'store:entityLinkType:delete': (request: TypeRequest) =>
    store.direct(request, 'DELETE', addressOf(request.model)),
  'store:entityLinkTypes:delete': (request: IdsRequest) => store.deleteAll(request, EntityLinkType.path),
};

// `Object.entries` loses the tie between a name and its answer, hence the casts. The answers close
// over `store`, so `reply` needs no context.
for (const [name, answer] of Object.entries(answers)) {
  mainChannel.reply(name as keyof typeof answers, answer as MainRequests[keyof typeof answers]);
}

/**
 * An interface can't extend a bare `typeof`, so the type needs a name.
 */
type Answers = typeof answers;
declare module '@/message-channels' {
  interface MainRequests extends Answers {}
}
