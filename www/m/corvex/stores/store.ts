import {
  $,
  DeepModel,
  MnObject,
  PageableCollection,
  restUrl,
  sync,
  type AnyCollection,
  type AnyModel,
  type Collection,
  type FindOptions,
  type Id,
  type RequestOptions,
  type SyncMethod,
} from '@/lib/mvc';
import { mainChannel, type MainRequests } from '@/message-channels';
import Context from '@/corvex/models/context.model';
import { convertDeepModelData, deepPick } from './fields';
import {
  flagsOf,
  type ApiGlobalErrorEvent,
  type DeleteRequest,
  type FailedResponse,
  type ItemRequest,
  type ListRequest,
  type ModelRequest,
  type StorePromise,
  type StoreRequest,
} from './store-request';

export type { FailedResponse, ItemRequest, ListRequest, ModelRequest, StorePromise, StoreRequest };

/** The requests that a store answers: for each named operation, the method of that name. */
export type StoreAnswers<Kind extends string, S, Operations extends readonly (keyof S & string)[]> = {
  [O in Operations[number] as `store:${Kind}:${O}`]: S[O];
};

interface RelationalClass<M> {
  findOrCreate(record: object, options?: FindOptions): M;
}

interface Entry {
  deferred: JQuery.Deferred<unknown, unknown>;
  /** What the request is about: it is answered once the server has. */
  object: unknown;
}

/** A model or a list as the base operations handle it. */
interface Target extends AnyModel {
  options?: object;
}

const isDestroyed = (context: unknown) =>
  typeof context === 'object' &&
  context !== null &&
  'isDestroyed' in context &&
  (context as { isDestroyed(): boolean }).isDestroyed();

/**
 * The base of the data stores: the one road by which screens read and change the server's data. It asks once for
 * what several want at the same time, remembers what it read, and reports what failed.
 */
export default abstract class Store<
  M extends AnyModel,
  C extends Collection = Collection<M>,
> extends MnObject {
  /** The class of the items, which gives one instance for each id. */
  static model?: RelationalClass<AnyModel>;
  static collection?: new (models?: never[], options?: never) => Collection;
  /** The description of the items' form, where a request names no other. */
  static contextName?: string;

  /** The answers known or under way, by what is asked for. Lists are forgotten when one of their items is created. */
  declare protected lists: Map<string, Entry>;
  declare protected items: Map<string, Entry>;

  preinitialize(): void {
    this.lists = new Map();
    this.items = new Map();
  }

  /** Answers these operations on the main channel, as "store:" + kind + ":" + operation. */
  answer(kind: string, operations: readonly (keyof this & string)[]): this {
    for (const operation of operations) {
      const name = `store:${kind}:${operation}` as keyof MainRequests;
      mainChannel.reply(name, this[operation] as MainRequests[typeof name], this);
    }
    return this;
  }

  /** Creates a model in its list. The answer is the new model: the one that the caller gave stays as it is. */
  create(request: ItemRequest<M>): StorePromise<M> {
    const { action = '', index, properties, silent } = request;
    const collection = this.listOf(request);
    const data = convertDeepModelData(request.data ?? request.model?.toJSON({ body: true }) ?? {});
    const key = `[POST${action}]${collection.url()}${JSON.stringify(data)}`;
    return this.ask(this.lists, key, request, collection, (settings) => {
      collection.create(data, {
        ...settings,
        wait: true,
        at: index,
        silent,
        ...(properties && { attrs: deepPick(data, properties) }),
      });
      return (created) => {
        this.lists.clear();
        return created;
      };
    });
  }

  getCollection(request: ListRequest<C> = {} as ListRequest<C>): StorePromise<C> {
    const collection = this.listOf(request);
    const flags = flagsOf(request) as Record<string, unknown>;
    const options = Object.assign((collection.options ??= {}), flags) as Record<string, unknown>;
    for (const name of ['action', 'query', 'filters', 'includes', 'archiveConf'] as const) {
      if (request[name] !== undefined) options[name] = request[name];
    }
    const paging = collection instanceof PageableCollection ? collection.state : undefined;
    if (paging && request.collection) Object.assign(paging, flags.state);
    if (request.returnEmptyCollection) {
      return this.resolve($.Deferred(), collection, request) as StorePromise<C>;
    }
    if (paging && request.nextPage) paging.currentPage += 1;
    const answer = this.ask(
      this.lists,
      this.listKey(collection, request),
      request,
      collection,
      (settings) => {
        collection.fetch({
          ...settings,
          type: (options.httpFetchMethod as string | undefined) ?? 'GET',
          options: request,
          ...(request.nextPage ? { remove: false } : { reset: true }),
        });
        return (_collection, answer) => {
          options.extra = (answer as { extra?: object } | null)?.extra;
          return collection;
        };
      },
    );
    // The page that didn't come is the next one still.
    if (paging && request.nextPage) answer.fail(() => (paging.currentPage -= 1));
    return answer;
  }

  /** Reads an item. Without an id the answer is a new model, at once and not as a promise: forms begin with it. */
  getItem(request: ItemRequest<M> & { id?: null }): M;
  // The last form is the one that callers over the channel see.
  getItem(request: ItemRequest<M> & { id: Id }): StorePromise<M>;
  getItem(request: ItemRequest<M>): StorePromise<M> | M {
    const model = this.itemOf(request);
    if (!request.id) {
      model.unset(model.idAttribute);
      return model;
    }
    const { action = '', silent } = request;
    return this.ask(this.items, `[GET${action}]${model.url()}`, request, model, (settings) => {
      model.fetch({ ...settings, silent });
    });
  }

  /** Reads a named description of a form. */
  getContext(request: StoreRequest<Context> | string = {}): StorePromise<Context> | undefined {
    const options = typeof request === 'string' ? { contextName: request } : request;
    const contextName = options.contextName ?? (this.constructor as typeof Store).contextName;
    if (!contextName) return undefined;
    const context = new Context({ contextName });
    return this.ask(this.items, `[GET]${context.url()}`, options, context, (settings) => {
      context.fetch(settings);
    });
  }

  /** Saves some values of a model; one that isn't saved yet is created. */
  update(request: ItemRequest<M>): StorePromise<M> {
    const { action = '', properties, silent } = request;
    const asked = this.itemOf(request);
    const copy = asked instanceof DeepModel ? asked : undefined;
    const model = (!request.temporaryModel && copy?.originalModel) || asked;
    const isNew = model.isNew();
    const data = convertDeepModelData(request.data ?? asked.toJSON({ body: true }));
    const key = `[PATCH${action}]${model.url()}${JSON.stringify(data)}`;
    return this.ask(this.items, key, request, model, (settings) => {
      const sent = model.save(data, {
        ...settings,
        patch: true,
        wait: true,
        silent,
        ...(properties && { attrs: deepPick(data, properties) }),
      });
      if (!sent) throw new Error(String((model as { validationError?: unknown }).validationError));
      return () => {
        // The server's way to say that there is no record yet.
        if (model.id === '0') model.unset(model.idAttribute);
        if (copy && copy !== model) copy.set({ id: model.id });
        if (isNew) this.lists.clear();
        this.items.delete(key);
        return model;
      };
    }) as StorePromise<M>;
  }

  /** Sends the request's values to a custom action of an item, which takes the answer. */
  protected act(request: ItemRequest<M>, action: string, method: SyncMethod = 'patch'): StorePromise<M> {
    const { model: Item } = this.constructor as typeof Store;
    const model = this.itemOf(request);
    const key = `[${method}${action}]${model.url()}${JSON.stringify(request.data)}`;
    return this.ask(this.items, key, request, model, ({ success, error }) => {
      void sync(method, model, {
        action,
        attrs: request.data,
        success: (answer) => success!(model as never, answer, {}),
        error: (response) => error!(model as never, response, {}),
      });
      return (_model, answer) => {
        this.items.delete(key);
        return Item!.findOrCreate(answer as object, { parse: true });
      };
    });
  }

  /** Sends a request about a model whose answer is something else than the model. It isn't remembered. */
  protected inquire<T>(
    request: StoreRequest<T>,
    model: AnyModel | AnyCollection,
    method: SyncMethod,
    options: RequestOptions,
    read: (answer: unknown) => T = (answer) => answer as T,
  ): StorePromise<T> {
    return this.ask(new Map(), '', request, model, ({ success, error }) => {
      void sync(method, model, {
        ...options,
        success: (answer) => success!(model as never, answer, {}),
        error: (response) => error!(model as never, response, {}),
      });
      return (_model, answer) => read(answer);
    });
  }

  /** Deletes an item; its list tells that it has changed. */
  delete(request: DeleteRequest<M>): StorePromise<true> {
    const model = this.itemOf(request);
    const { collection } = model;
    return this.ask(this.items, `[DELETE]${model.url()}`, request, model, (settings) => {
      model.destroy({ ...settings, wait: true, silent: request.silent });
      return () => {
        collection?.trigger('sync', collection);
        return true;
      };
    }) as StorePromise<true>;
  }

  /** The list of a request: the one it names, that of its model, or a new one with the request's flags. */
  protected listOf(request: StoreRequest): C {
    const { collection: List } = this.constructor as typeof Store;
    const given = request.collection ?? request.model?.collection;
    if (given) return given as unknown as C;
    if (!List) throw new Error(`${this.constructor.name} names no list class`);
    return new List([], flagsOf(request) as never) as unknown as C;
  }

  /** The item of a request: its model, or the one instance with its id, which takes the request's flags. */
  protected itemOf(request: StoreRequest): M {
    const { model: Item } = this.constructor as typeof Store;
    if (request.model) return request.model as M;
    if (!Item) throw new Error(`${this.constructor.name} names no item class`);
    const model = Item.findOrCreate(request.id ? { id: request.id } : {}) as Target;
    model.options = Object.assign(model.options ?? {}, flagsOf(request));
    return model as unknown as M;
  }

  /**
   * Answers from what is known, joins the same request when it is under way, or sends it. `send` may answer how the
   * server's answer becomes the result; without it the target itself is the result.
   */
  protected ask<T>(
    entries: Map<string, Entry>,
    key: string,
    request: StoreRequest<T>,
    target: unknown,
    send: (settings: RequestOptions) => ((object: unknown, answer: unknown) => unknown) | void,
  ): StorePromise<T> {
    const known = entries.get(key);
    if (known && (request.useCache !== false || known.deferred.state() === 'pending')) {
      if (known.deferred.state() === 'resolved') {
        this.onSuccess(known.object as T, request);
      } else {
        known.deferred
          .done((object) => this.onSuccess(object as T, request))
          .fail((object, response) => this.report(object, response as FailedResponse, request));
      }
      return known.deferred.promise() as unknown as StorePromise<T>;
    }

    const entry: Entry = { deferred: $.Deferred(), object: target };
    entries.set(key, entry);
    let finish: ((object: unknown, answer: unknown) => unknown) | void;
    const fail = (response: FailedResponse) => {
      // A failure isn't remembered: the same request may succeed next time.
      if (entries.get(key) === entry) entries.delete(key);
      entry.deferred.reject(target, response);
      this.report(target, response, request);
    };
    try {
      finish = send({
        action: request.action,
        success: (object: unknown, answer: unknown) => {
          entry.object = finish ? finish(object, answer) : target;
          void this.resolve(entry.deferred, entry.object as T, request);
        },
        error: (_object: unknown, response: FailedResponse) => fail(response),
      } as RequestOptions);
    } catch (error) {
      const message = error instanceof Error ? error.message : String(error);
      fail({ status: 0, statusText: message, responseText: '' });
    }
    return entry.deferred.promise() as unknown as StorePromise<T>;
  }

  /**
   * Sends a request that belongs to no model. The caller's callbacks run as those of any store request; a failure
   * is left to them.
   */
  protected send<T>(
    settings: JQuery.AjaxSettings & { url: string },
    request: StoreRequest<T>,
    read: (answer: unknown) => T = (answer) => answer as T,
  ): StorePromise<T> {
    const deferred = $.Deferred<unknown, unknown>();
    $.ajax(settings).then(
      (answer) => void this.resolve(deferred, read(answer), request),
      (response: JQuery.jqXHR) => {
        deferred.reject(settings.url, response);
        this.onError(settings.url, response as FailedResponse, request);
      },
    );
    return deferred.promise() as unknown as StorePromise<T>;
  }

  /** Posts values that belong to no model, as JSON. */
  protected postJson<T>(path: string, values: object, request: StoreRequest<T>): StorePromise<T> {
    const data = JSON.stringify(values);
    return this.send({ type: 'POST', url: restUrl(path), contentType: 'application/json', data }, request);
  }

  /** Ends a request well: its `success` runs before the promise's own handlers. */
  protected resolve<T>(
    deferred: JQuery.Deferred<unknown, unknown>,
    object: T,
    request: StoreRequest<T>,
  ): StorePromise<T> {
    this.onSuccess(object, request);
    return deferred.resolve(object).promise() as unknown as StorePromise<T>;
  }

  protected onSuccess<T>(object: T, request: StoreRequest<T>): void {
    if (!isDestroyed(request.context)) request.success?.(object, { status: 200 });
  }

  /** Offers a failure to the caller. Answers whether the caller deals with it. */
  protected onError(object: unknown, response: FailedResponse, request: StoreRequest<never>): boolean {
    response.statusMessage = response.responseJSON?.['hydra:description'] ?? response.statusText;
    const event: ApiGlobalErrorEvent = new CustomEvent('api-global-error', {
      cancelable: true,
      detail: { message: response.statusMessage, object, options: request, response },
    });
    request.error?.(object, response, event);
    return event.defaultPrevented;
  }

  /** Offers a failure to the caller, then tells the user, unless the caller does. */
  protected report(object: unknown, response: FailedResponse, request: StoreRequest<never>): void {
    if (!this.onError(object, response, request)) {
      mainChannel.trigger('controller:handleHTTPGlobalErrors', response);
    }
  }

  /** What a list request asks for: the address, the page, the order and the period. */
  private listKey(collection: C, { action = '', archiveConf, nextPage }: StoreRequest): string {
    let key = `[GET${action}]${collection.url()}`;
    if (collection instanceof PageableCollection) {
      const { currentPage, firstPage, order, pageSize, sortKey } = collection.state;
      key += `//${JSON.stringify(
        collection.mode === 'client'
          ? { order, sortKey }
          : { currentPage, firstPage, order, pageSize, sortKey },
      )}`;
    }
    // A further page joins the list that asks for it, and no other one.
    if (nextPage) key += `//${collection.cid}`;
    return archiveConf ? `${key}//${JSON.stringify(archiveConf)}` : key;
  }
}

declare module '@/message-channels' {
  interface MainNotifications {
    /** A request failed, and nobody has told the user. */
    'controller:handleHTTPGlobalErrors'(response: FailedResponse): void;
  }
}
