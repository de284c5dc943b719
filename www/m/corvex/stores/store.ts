import { lazy } from '@/lib/lazy';
import {
  DeepModel,
  MnObject,
  PageableCollection,
  isSomething,
  noteChange,
  Opening,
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
import { lastEditor, TAKEN_BACK } from '@/ui/core/refusals';
import { SharedAnswers, answerAtOnce, perform, step, type Outcome, type Work } from './shared-answers';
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

/** The server may have done what was asked all the same. */
const isAnswerLost = ({ status }: FailedResponse) => status === 0 || status >= 500;

/** How far the server's clock may be behind, in milliseconds. */
export const CLOCKS_DIFFER = 120_000;

/** What was sent as new, and what was known before: the ids, if a store says no more. */
export interface Trial<Known = Set<string>> {
  sent: object;
  known: Known;
}

interface RelationalClass<M> {
  knownIds(): Set<string>;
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
  /** Creations without an answer, by what was sent: the server may have done them. */
  declare private unanswered: Map<string, Trial<unknown>>;
  /** The same by the new models, or by the forms that sent them. */
  declare private trials: WeakMap<object, Trial<unknown>>;
  /** The remembered lists, by their keys. */
  declare private lists: Map<string, { collection: Collection; request: StoreRequest<Collection> }>;

  preinitialize(): void {
    this.answers = new SharedAnswers();
    this.unanswered = new Map();
    this.trials = new WeakMap();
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

  /**
   * Creates what must not be there twice. An answer may be lost on its way back: before the same is sent again, this
   * looks whether it has arrived, with what was `known` before the first try. What the user has corrected meanwhile
   * in the same form is saved there.
   */
  protected createOnce(request: ItemRequest<M>): StorePromise<M>;
  protected createOnce<Known>(
    request: ItemRequest<M>,
    known: Known,
    findArrived: (trial: Trial<Known>) => Promise<M | undefined>,
  ): StorePromise<M>;
  protected createOnce(
    request: ItemRequest<M>,
    known: unknown = (this.constructor as typeof Store).model?.knownIds(),
    findArrived = (trial: Trial<never>) => this.findNamed(this.listOf(request), trial),
  ): StorePromise<M> {
    const { unanswered, trials } = this;
    const create = (creation: ItemRequest<M>) =>
      Store.prototype.create.call(this, creation) as StorePromise<M>;
    const sent: Record<string, unknown> = { ...(request.data ?? request.model?.toJSON({ body: true })) };
    const text = `${this.listOf(request).url()} ${JSON.stringify(sent)}`;
    const form = (request.model ?? request.context ?? {}) as object;
    const before = (unanswered.get(text) ?? trials.get(form)) as Trial<never> | undefined;
    let isSent = !before;
    const creation: ItemRequest<M> = {
      ...request,
      success(model, status) {
        unanswered.delete(text);
        trials.delete(form);
        request.success?.(model, status);
      },
      error(object, response, event) {
        if (isAnswerLost(response)) {
          // When not even the look succeeded, the server has what was sent before, if anything.
          const trial = isSent ? { sent, known: before ? before.known : known } : before!;
          unanswered.set(text, trial);
          trials.set(form, trial);
        }
        request.error?.(object, response, event);
      },
    };
    if (!before) return create(creation);
    return this.send(creation, async () => {
      const arrived = await findArrived(before);
      isSent = true;
      if (!arrived || !(await this.correct(arrived, new Opening({ ...before.sent }).changesIn(sent))))
        return step((quietly) => create({ ...request, success: undefined, ...quietly }));
      this.listOf(request).add(arrived, { at: request.index });
      return arrived;
    });
  }

  /** Saves what was corrected in something new that has arrived. Not everybody may: then it has to be sent anew. */
  private async correct(model: M, data: object): Promise<boolean> {
    if (Object.keys(data).length === 0) return true;
    try {
      await step((quietly) => this.saveCorrection({ ...quietly, model, data } as ItemRequest<M>));
      return true;
    } catch (response) {
      if ((response as FailedResponse).status === 403) return false;
      throw response;
    }
  }

  protected saveCorrection(request: ItemRequest<M>): StorePromise<M> {
    return this.update(request);
  }

  /** What has come to a list since, under the name that was sent. */
  private findNamed(list: C, { sent, known }: Trial): Promise<M | undefined> {
    const present = new (list.constructor as new (models: never[], options?: object) => C)([], list.options);
    const { name } = sent as { name?: string };
    return this.findNew(present, known, (item) => item.get('name') === name);
  }

  /** What has come to the server since, and is what was sent. The list is read for it. */
  protected async findNew(
    list: C,
    known: Trial['known'],
    isSent: (item: M) => boolean,
  ): Promise<M | undefined> {
    await step<C>((quietly) => this.getList(list, { all: true, useCache: false, ...quietly }));
    return (list.models as M[]).find((item) => !known.has(String(item.id)) && isSent(item));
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
    // What only shows how something new would look creates nothing that could be found.
    const isCreated = isNew && !request.temporaryModel;
    const given = request.data ?? asked.toJSON({ body: true });
    // Converting them takes their dotted names away.
    const changes = { ...given };
    const data = convertDeepModelData(given);
    const editor = lastEditor();
    const key = `[PATCH${action}]${model.url()}${JSON.stringify(data)}`;
    const before = isCreated ? (this.trials.get(model) as Trial | undefined) : undefined;
    const { model: Item } = this.constructor as typeof Store;
    const trial = before ?? { sent: changes, known: (isCreated && Item?.knownIds()) || new Set() };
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
        if (before)
          return this.findCreated(before).then((id) => {
            // What has been corrected since is saved there.
            if (id !== undefined) model.set({ id });
            trial.sent = changes;
            save(data);
          });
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
      })
      .fail((_model, response) => {
        if (isCreated && isAnswerLost(response)) this.trials.set(model, trial);
      });
  }

  /** For `update`: the id of what was sent as new without an answer, if the server has it. The next try overwrites it. */
  protected findCreated(_trial: Trial): Promise<Id | undefined> {
    return Promise.resolve(undefined);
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
