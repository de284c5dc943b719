import Sources, { type SourceFilters } from '@/corvex/collections/sources.coll';
import SourceType from '@/corvex/models/source-type.model';
import Source, { type SourceMode } from '@/corvex/models/source.model';
import { Events } from '@/events';
import { noteChange, restUrl, type Id } from '@/lib/mvc';
import { getProxyRestUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import { convertDeepModelData } from './fields';
import { callServer } from '@/lib/server';
import Store, {
  answerAtOnce,
  step,
  type FailedResponse,
  type ListRequest,
  type ModelRequest,
  type StoreAnswers,
  type StorePromise,
  type StoreRequest,
} from './store';

/** The sources of the platform, counted by server, category and type. */
export interface SourceTree {
  count: number;
  servers: Record<string, SourceServer> | SourceServer[];
}
export interface SourceServer {
  id: Id;
  type?: string;
  name?: string;
  count?: number;
  categories: Record<
    string,
    { label?: string; count?: number; types: Record<string, SourceMode & { count?: number }> }
  >;
}

/** Some sources: a list, or the record that a selection keeps. */
type SourceSet = readonly Source[] | Record<string, Source>;

type FormRequest = StoreRequest<Source> & { sourceTypeKey?: string };
type SaveRequest = ModelRequest<Source, { id: Id }> & { data: { serverId: Id } };

const idsOf = (sources: SourceSet | undefined) => Object.values(sources ?? {}).map(({ id }) => id);

/** A page in the place of an answer is that of a proxy or of a login: the server has done nothing. */
function refusePage<T>(answer: unknown): T {
  if (typeof answer === 'string' && /^\s*</.test(answer)) throw new Error('The answer is a page');
  return answer as T;
}

export class SourceStore extends Store<Source, Sources> {
  static model = Source;
  static collection = Sources;

  /** The types that each server knows, as the tree names them. */
  declare private details: Map<string, Map<string, SourceMode>>;

  preinitialize() {
    super.preinitialize();
    this.details = new Map();
  }

  getCollection(request: ListRequest<Sources> & { data?: SourceFilters } = {}): StorePromise<Sources> {
    const collection = this.listOf(request);
    if (request.data) collection.options.data = request.data;
    const isLookup = Boolean(request.data?.source_ids ?? request.data?.source_keys);
    return this.getList(collection, { ...request, all: request.all || isLookup });
  }

  /** Reads a source for its form, where the settings of its type are fields like all others. */
  getForm(request: FormRequest): StorePromise<Source> {
    const { id, sourceTypeKey, success } = request;
    const prepare = (source: Source) => {
      const type = { id: sourceTypeKey || source.get('mode').key };
      const settings = Object.entries(source.get('x_options') ?? {});
      source.set({
        ...Object.fromEntries(settings.map(([name, value]) => [name.toLowerCase(), value])),
        sourceType: SourceType.findOrCreate(type),
      });
      return source;
    };
    // In an address, the key of a type stands in the place of the id for a new source.
    if (!id || !/^\d+$/.test(String(id))) return answerAtOnce(request, prepare(this.getItem({})));
    return this.getItem({
      ...request,
      id,
      useCache: false,
      success(source, status) {
        prepare(source);
        success?.call(request, source, status);
      },
    });
  }

  /** Saves a source on the server that it lives on, and has the platform take it over from there. */
  createOrUpdate(request: SaveRequest): StorePromise<{ id: Id }> {
    const { model, data } = request;
    const remoteId = model.get('remoteId');
    const id = remoteId > 0 ? remoteId : model.isNew() ? undefined : model.id!;
    return this.send(request, async () => {
      const saved = (await callServer({
        method: id ? 'PATCH' : 'POST',
        url: getProxyRestUrl(`/sources/${encodeURIComponent(id ?? '')}`),
        json: convertDeepModelData({ ...data }),
      })) as { id: Id } | null;
      if (!saved?.id) throw new Error('The answer names no source');
      // Should the next step fail, saving again changes this source and makes no second one.
      if (!id) model.set({ remoteId: Number(saved.id) });
      try {
        await step((asked) => this.syncServers({ ...asked, serverId: data.serverId, remoteId: saved.id }));
      } catch (response) {
        throw Object.assign(response as FailedResponse, { isChanged: true });
      }
      return saved;
    });
  }

  syncServers(request: StoreRequest & { serverId: Id; remoteId: Id }): StorePromise<unknown> {
    const { serverId, remoteId } = request;
    const path = `/sources/server/${encodeURIComponent(serverId)}/sync`;
    return this.sendQuietly(request, {
      url: restUrl(path, { remoteId }),
      accepts: () => true,
      read(answer) {
        // It is asked by GET, and changes the sources all the same.
        noteChange();
        return refusePage(answer);
      },
    });
  }

  getServers(request: StoreRequest = {}): StorePromise<unknown> {
    return this.sendQuietly(request, { url: restUrl('/sources/servers') });
  }

  getTree(request: StoreRequest<SourceTree> = {}): StorePromise<SourceTree> {
    const url = restUrl('/sources/tree');
    const read = (answer: unknown) => {
      this.keepDetails(answer as SourceTree);
      return answer as SourceTree;
    };
    return this.remember(request, url, { url, read });
  }

  /** How a server describes a type; the answer comes at once, and there is none before the tree was read. */
  getDetail({ serverId, mode }: { serverId: Id; mode: string }): SourceMode | undefined {
    return this.details.get(String(serverId))?.get(mode);
  }

  /** Replaces the hashtags of one source, or adds to those of a list of sources. */
  updateTag(
    request: StoreRequest & { data: { sourceIds: Id | readonly Id[]; hashtags: readonly Id[] } },
  ): StorePromise<unknown> {
    const { sourceIds: ids, hashtags } = request.data;
    return this.sendQuietly(request, {
      method: 'POST',
      url: restUrl('/sources/update-hashtags'),
      json: { ids, hashtags },
      read: refusePage,
    });
  }

  /** Sends a form about several sources. */
  post<T>(action: 'toggle' | 'reset' | 'delete', data: object): StorePromise<T> {
    const url = restUrl(`/sources/${action}`);
    return this.sendQuietly({}, { method: 'POST', url, data, read: refusePage<T> });
  }

  private keepDetails({ servers }: SourceTree): void {
    for (const { id, categories } of Object.values(servers)) {
      const types = Object.values(categories).flatMap((category) => Object.entries(category.types));
      this.details.set(String(id), new Map(types.map(([key, type]) => [key, { ...type, key }])));
    }
    mainChannel.trigger('store:source:typesKnown');
  }
}

const operations = [
  'getCollection',
  'getItem',
  'getForm',
  'createOrUpdate',
  'syncServers',
  'getServers',
  'getTree',
  'getDetail',
  'updateTag',
] as const;

const store = new SourceStore().answer('source', operations);
export default store;

/** Sources are sent by ids; without any, there is nothing to send and none was handled. */
const handle = (action: 'reset' | 'delete') => (sources?: SourceSet) => {
  const id = idsOf(sources);
  return id.length > 0 ? store.post<number>(action, { id }) : 0;
};

mainChannel.reply(Events.SOURCE_TOGGLE, ({ model, status }) =>
  model ? store.post('toggle', { status, ids: idsOf(model) }) : undefined,
);
mainChannel.reply(Events.SOURCE_RESET, handle('reset'));
mainChannel.reply(Events.SOURCE_DELETE, handle('delete'));

declare module '@/message-channels' {
  interface MainNotifications {
    /** The servers have told the names of their types. */
    'store:source:typesKnown'(): void;
  }
  interface MainRequests extends StoreAnswers<'source', SourceStore, typeof operations> {
    /** Switches sources on or off; `error` counts those that couldn't be switched. */
    [Events.SOURCE_TOGGLE](request: {
      model?: SourceSet;
      status: boolean;
    }): StorePromise<{ error?: number }> | undefined;
    /** Lets the platform read sources anew; the answer is how many. */
    [Events.SOURCE_RESET](sources?: SourceSet): StorePromise<number> | 0;
    /** The answer is how many were deleted, or why none was. */
    [Events.SOURCE_DELETE](sources?: SourceSet): StorePromise<number | string> | 0;
  }
}
