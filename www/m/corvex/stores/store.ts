import { lazy } from '@/lib/lazy';
import {
  DeepModel,
  MnObject,
  PageableCollection,
  isSomething,
  noteChange,
  type Opening,
  restUrl,
  type AnyModel,
  type Collection,
  type FindOptions,
  type Id,
  type ListOptions,
  type RequestOptions,
} from '@/lib/mvc';
import { mainChannel, type MainRequests } from '@/message-channels';
import Context from '@/corvex/models/context.model';
import { lastEditor } from '@/ui/core/input-guard';
import { TAKEN_BACK } from '@/ui/core/refusals';
import { SharedAnswers, answerAtOnce, perform, type Outcome, type Work } from './shared-answers';
import { convertDeepModelData, deepPick } from './fields';
import { callServer, isGone, type HttpMethod, type ServerCall } from '@/lib/server';
import {
  flagsOf,
  type DeleteRequest,
  type FailedResponse,
  type ItemRequest,
  type ListRequest,
  type ModelRequest,
  type StorePromise,
  type StoreRequest,
} from './store-request';

export { answerAtOnce, refuseAtOnce, step, whenChangesEnd } from './shared-answers';
export type { FailedResponse, ItemRequest, ListRequest, ModelRequest, StorePromise, StoreRequest };

/** The requests that a store answers: for each named operation, the method of that name. */
export type StoreAnswers<Kind extends string, S, Operations extends readonly (keyof S & string)[]> = {
  [O in Operations[number] as `store:${Kind}:${O}`]: S[O];
};

interface RelationalClass<M> {
  findOrCreate(record: object, options?: FindOptions): M;
}

/** A model or a list as the base operations handle it. */
interface Target extends AnyModel {
  options?: object;
  path(): string;
}

/** The callbacks by which a model's or a list's own request ends. */
const ending = <T>(
  { succeed, fail }: Outcome<T>,
  getResult: (target: never, answer: unknown) => T,
): RequestOptions => ({
  success: (target, answer) => succeed(() => getResult(target, answer)),
  error: (_target, response) => fail(response),
});

const loadQuestion = lazy(() => import('@/ui/core/may-replace'));

const readPresent = (reading: ServerCall): Promise<unknown> =>
  Promise.resolve(callServer(reading)).catch(() => undefined);

/** The changes, with lists as others have left them on the server. Without its answer they stay as they are. */
export async function mergeWithPresent(
  opening: Opening,
  changes: object,
  reading: ServerCall,
): Promise<Record<string, unknown>> {
  return opening.mergeLists({ ...changes }, await readPresent(reading));
}

/**
 * The base of the data stores: the one road by which screens read and change the server's data. It asks once for
 * what several want at the same time, and remembers what it read until anything is changed, through whichever store:
 * a topic that is followed changes lists that its own store knows nothing of.
 *
 * Beside the six common operations, a store has these ways to the server:
 *
 * | way           | for                                          | remembered | a failure is          |
 * | ------------- | -------------------------------------------- | ---------- | --------------------- |
 * | `remember`    | reading what is neither an item nor a list   | yes        | told to the user      |
 * | `act`         | an action of an item, which answers the item | no         | told to the user      |
 * | `send`        | anything else                                | no         | told to the user      |
 * | `sendQuietly` | what the caller has a message of its own for | no         | left to the caller    |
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

  declare private answers: SharedAnswers;
  /** The remembered lists, by their keys. */
  declare private lists: Map<string, { collection: Collection; request: StoreRequest<Collection> }>;

  preinitialize(): void {
    this.answers = new SharedAnswers();
    this.lists = new Map();
    this.listenTo(mainChannel, 'store:missing', () => this.refreshShownLists());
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
    return this.answers
      .ask({ request, key, subject: collection }, (outcome) => {
        collection.create(data, {
          ...ending(outcome, (created: M) => created),
          action: request.action,
          wait: true,
          at: index,
          silent,
          ...(properties && { attrs: deepPick(data, properties) }),
        });
      })
      .done(() => this.refreshShownLists(collection));
  }

  getCollection(request: ListRequest<C> = {} as ListRequest<C>): StorePromise<C> {
    return this.getList(this.listOf(request), request);
  }

  /** Reads a list of any class. */
  protected getList<L extends Collection>(collection: L, request: StoreRequest<L>): StorePromise<L> {
    const flags = flagsOf(request) as Record<string, unknown>;
    const options = Object.assign((collection.options ??= {}), flags) as Record<string, unknown>;
    for (const name of ['action', 'query', 'filters', 'includes', 'archiveConf'] as const) {
      if (request[name] !== undefined) options[name] = request[name];
    }
    const paging = collection instanceof PageableCollection ? collection.state : undefined;
    if (paging && request.collection) Object.assign(paging, flags.state);
    if (request.all && collection instanceof PageableCollection) collection.askForAll();
    if (request.returnEmptyCollection) return answerAtOnce(request, collection);
    if (paging && request.nextPage) paging.currentPage += 1;
    const answer = this.readList(collection, request);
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
    const { action, silent } = request;
    const key = `[GET${action ?? ''}]${model.url()}`;
    return this.answers.ask({ request, key, subject: model, isRead: true }, (outcome) => {
      model.fetch({ ...ending(outcome, () => model), action, silent });
    });
  }

  /** Reads a named description of a form. */
  getContext(request: StoreRequest<Context> | string = {}): StorePromise<Context> | undefined {
    const options = typeof request === 'string' ? { contextName: request } : request;
    const contextName = options.contextName ?? (this.constructor as typeof Store).contextName;
    if (!contextName) return undefined;
    const context = new Context({ contextName });
    const asking = {
      request: { ...options, once: true },
      key: `[GET]${context.url()}`,
      subject: context,
      isRead: true,
    };
    return this.answers.ask(asking, (outcome) => context.fetch(ending(outcome, () => context)));
  }

  /** Saves some values of a model; one that isn't saved yet is created. */
  update(request: ItemRequest<M>): StorePromise<M> {
    const { action = '', opening, properties, silent } = request;
    const asked = this.itemOf(request);
    const copy = asked instanceof DeepModel ? asked : undefined;
    const model = (!request.temporaryModel && copy?.originalModel) || asked;
    const isNew = model.isNew();
    const given = request.data ?? asked.toJSON({ body: true });
    // Converting them takes their dotted names away.
    const changes = { ...given };
    const data = convertDeepModelData(given);
    const editor = lastEditor();
    const key = `[PATCH${action}]${model.url()}${JSON.stringify(data)}`;
    const saved = () => {
      // The server's way to say that there is no record yet.
      if (model.id === '0') model.unset(model.idAttribute);
      if (copy && copy !== model) copy.set({ id: model.id });
      return model as M;
    };
    return this.answers
      .ask({ request, key, subject: model }, (outcome) => {
        const save = (values: object) => {
          const sent = model.save(values, {
            ...ending(outcome, saved),
            action: request.action,
            patch: true,
            wait: true,
            silent,
            ...(properties && { attrs: deepPick(values, properties) }),
          });
          if (!sent) throw new Error(String((model as { validationError?: unknown }).validationError));
        };
        const sent = properties ? deepPick(changes, properties) : changes;
        const hasLists = opening?.hasLists(sent);
        if (isNew || !opening || !(hasLists || opening.hasTexts(sent))) return save(data);
        // The texts stand in the record itself; what is read with it may be large.
        return readPresent(hasLists ? { about: model } : { url: restUrl((model as Target).path()) }).then(
          async (present) => {
            if (
              opening.isOutdated(sent, present) &&
              !(await (await loadQuestion()).askToReplace([opening, present], editor))
            )
              return outcome.fail(TAKEN_BACK);
            save(convertDeepModelData(opening.mergeLists(changes, present)));
          },
        );
      })
      .done(() => {
        if (isNew && !model.isNew()) this.refreshShownLists(model.collection);
      });
  }

  /** Deletes an item; its list tells that it has changed. */
  delete(request: DeleteRequest<M>): StorePromise<true> {
    const model = this.itemOf(request);
    const { collection } = model;
    const deleted = () => {
      collection?.trigger('sync', collection);
      return true as const;
    };
    const asking = { request, key: `[DELETE]${model.url()}`, subject: model, isFinal: true };
    return this.answers.ask(asking, (outcome) => {
      const ends = ending(outcome, deleted);
      model.destroy({
        ...ends,
        error(target, response, options) {
          if (!isGone(response)) return ends.error?.(target, response, options);
          // Somebody else has deleted it.
          noteChange();
          model.trigger('destroy', model, collection, {});
          outcome.succeed(deleted);
        },
        action: request.action,
        wait: true,
        silent: request.silent,
      });
    });
  }

  protected remember<T>(request: StoreRequest<T>, key: string, work: Work<T>): StorePromise<T> {
    return this.answers.ask({ request, key, isRead: true }, (outcome) => perform(work, outcome));
  }

  protected act(request: ItemRequest<M>, action: string, method: HttpMethod = 'PATCH'): StorePromise<M> {
    const about = this.itemOf(request);
    const key = `[${method}${action}]${about.url()}${JSON.stringify(request.data)}`;
    const read = (answer: unknown) => this.itemFrom(answer, about);
    return this.answers.ask({ request, key, subject: about }, (outcome) =>
      perform({ about, action, method, json: request.data, read }, outcome),
    );
  }

  /** The item as it is after something was done to it; the server may answer nothing. */
  protected itemFrom(answer: unknown, about: M): M {
    const { model: Item } = this.constructor as typeof Store;
    return isSomething(answer) ? (Item!.findOrCreate(answer as object, { parse: true }) as M) : about;
  }

  protected send<T>(request: StoreRequest<T>, work: Work<T>): StorePromise<T> {
    const subject = typeof work === 'function' ? request.model : work.about;
    return this.answers.ask({ request, subject }, (outcome) => perform(work, outcome));
  }

  protected sendQuietly<T>(request: StoreRequest<T>, work: Work<T>): StorePromise<T> {
    return this.answers.ask({ request, isQuiet: true }, (outcome) => perform(work, outcome));
  }

  /** Reads the lists again that are on the screen, since a new item may belong to any of them. */
  protected refreshShownLists(except?: unknown): void {
    const asked = new Map<Collection, StoreRequest<Collection> | undefined>();
    for (const [key, { collection, request }] of this.lists) {
      if (collection === except || !collection.isShown()) continue;
      if (this.listKey(collection, request) === key) asked.set(collection, request);
      // The user has turned it to another page, or narrowed it.
      else if (!asked.has(collection)) asked.set(collection, undefined);
    }
    const error: StoreRequest<Collection>['error'] = (_list, _response, event) => event.preventDefault();
    for (const [collection, request] of asked) {
      if (request) void this.readList(collection, { ...request, error });
      else if (collection instanceof PageableCollection) collection.renewPage();
    }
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

  private readList<L extends Collection>(asked: L, request: StoreRequest<L>): StorePromise<L> {
    const key = this.listKey(asked, request);
    const known = this.lists.get(key);
    // What is out of date comes again into the list that views hold, unless they have turned that to another page.
    const isAgain =
      known !== undefined &&
      request.useCache !== false &&
      !request.nextPage &&
      !request.collection &&
      this.listKey(known.collection, known.request) === key;
    const collection = isAgain ? (known.collection as L) : asked;
    const options = collection.options as ListOptions & { extra?: object };
    const read = (_list: unknown, answer: unknown) => {
      options.extra = (answer as { extra?: object } | null)?.extra;
      const { action, archiveConf } = request;
      if (!request.nextPage) this.lists.set(key, { collection, request: { action, archiveConf } });
      return collection;
    };
    return this.answers.ask({ request, key, subject: collection, isRead: true }, (outcome) => {
      collection.fetch({
        ...ending(outcome, read),
        action: request.action,
        type: options.httpFetchMethod ?? 'GET',
        options: request,
        ...(request.nextPage ? { remove: false } : { reset: !isAgain }),
      });
    });
  }

  /** What a list request asks for: the address, the page, the order and the period. */
  private listKey(collection: Collection, { action = '', archiveConf, nextPage }: StoreRequest): string {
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
