/**
 * Types of the view framework, written so that what defines a view, a model or a behaviour is a method:
 * a field with a plain value would be set after the framework has already read it, and is a compile error here.
 */
declare module 'backbone' {
  /** Any function: listeners take what the event brings. */
  export type Callback = (...args: never[]) => unknown;
  // A string names a method of the object that binds, and a function is bound as it is.
  export type Bindings = Record<string, string | Callback>;
  // Numbers and strings mix freely here; identity.ts turns an id into a string before it looks it
  // up, so 7 and "7" find the same instance.
  export type Id = number | string;

  export class Events {
    on(events: string, callback: Callback, context?: unknown): this;
    on(events: Record<string, Callback>, context?: unknown): this;
    /**
     * With several events in one string, separated by spaces, the callback runs once for each of
     * them and not once for the whole set.
     */
    once(events: string, callback: Callback, context?: unknown): this;
    /**
     * A null or missing argument matches everything in its place, so a bare off() also drops the
     * listeners that other objects, such as a collection, rely on. Name the event, the callback or
     * the context to remove just your own.
     */
    off(events?: string | null, callback?: Callback | null, context?: unknown): this;
    off(events: Record<string, Callback>, context?: unknown): this;
    trigger(events: string, ...args: unknown[]): this;
    /**
     * The listener keeps a record of the source, which lets stopListening, and the destruction of
     * a view, end the subscription. A plain on() has no such record and must be undone by hand.
     */
    listenTo(source: Notifier, events: string, callback: Callback): this;
    listenTo(source: Notifier, events: Record<string, Callback>): this;
    listenToOnce(source: Notifier, events: string, callback: Callback): this;
    stopListening(source?: Notifier | null, events?: string | null, callback?: Callback): this;
  }

  /** Whatever can be listened to. */
  export interface Notifier {
    /**
     * The result is unknown so that an object whose "on" returns something other than itself fits
     * as well.
     */
    on(events: string, callback: Callback, context?: unknown): unknown;
    off(events?: string | null, callback?: Callback | null, context?: unknown): unknown;
  }

  // The same options object travels on to the change listeners, so a caller can add a key of its
  // own and a listener can read it there. That is what the open index is for.
  export interface SetOptions {
    silent?: boolean;
    unset?: boolean;
    validate?: boolean;
    [option: string]: unknown;
  }

  // The three callbacks' settings are taken out of jQuery's type and declared again, because a
  // model's callbacks get the target first, then the answer and the options, where jQuery would
  // pass the data, a status text and the request.
  export interface RequestOptions extends Omit<JQuery.AjaxSettings, 'success' | 'error' | 'context'> {
    /** A custom server action of the resource, such as "copy". */
    action?: string;
    /**
     * When given, this is sent as the body in place of the JSON of the model.
     */
    attrs?: object;
    parse?: boolean;
    /**
     * Sends just the attributes handed to save, with the method PATCH, instead of the whole model.
     */
    patch?: boolean;
    silent?: boolean;
    validate?: boolean;
    /**
     * Holds the change back until the server has agreed: save sets the attributes, and destroy
     * takes the model out of its collections, after the answer and not before the request.
     */
    wait?: boolean;
    context?: unknown;
    /**
     * Parameters of type never let a callback declare the model and answer types that it expects,
     * without a cast.
     */
    success?(target: never, answer: never, options: RequestOptions): void;
    error?(target: never, response: JQuery.jqXHR, options: RequestOptions): void;
    [option: string]: unknown;
  }

  /** What every model offers, whatever its attributes are. */
  export interface AnyModel extends Events {
    /**
     * Undefined until the model has an id attribute, which is also what makes it count as new. Use
     * cid to tell unsaved models apart.
     */
    id: Id | undefined;
    readonly cid: string;
    readonly idAttribute: string;
    /**
     * Readonly protects the reference and not the contents. A value written straight into this
     * record fires no change event, so go through set.
     */
    readonly attributes: object;
    /**
     * A model that sits in several collections keeps the first one here, and takes its address
     * from that one if it has no root of its own.
     */
    collection?: AnyCollection;
    get(name: string): unknown;
    set(name: string, value: unknown, options?: SetOptions): this;
    set(attributes: object, options?: SetOptions): this;
    unset(name: string, options?: SetOptions): this;
    /**
     * False for null as well as for undefined, but true for 0, false and an empty string.
     */
    has(name: string): boolean;
    isNew(): boolean;
    toJSON(options?: object): Record<string, unknown>;
    url(options?: object): string;
    fetch(options?: RequestOptions): JQuery.jqXHR;
    /**
     * False means that validation failed and no request was sent, so check for it before chaining
     * on the request.
     */
    save(attributes?: object | null, options?: RequestOptions): JQuery.jqXHR | false;
    /**
     * False for a new model: there is nothing to delete on the server, and no request is sent.
     */
    destroy(options?: RequestOptions): JQuery.jqXHR | false;
    clone(): AnyModel;
  }

  // Drops the number and symbol keys that keyof may bring, since attribute names are strings.
  type Key<A> = keyof A & string;

  /** What may be set: a related model also by its id or its record, a list also as an array of them. */
  export type Given<A> = {
    /**
     * NonNullable lets an optional attribute be judged by what it holds. In the test's letter,
     * topics is a collection, so the array [{ id: 7 }] or null is accepted too; id is neither a
     * collection nor a model, so it stays a plain number.
     */
    [K in keyof A]?: NonNullable<A[K]> extends AnyCollection
      ? A[K] | readonly unknown[] | null
      : NonNullable<A[K]> extends AnyModel
        ? A[K] | Id | object | null
        : A[K];
  };

  export interface JsonOptions {
    /** The JSON is the body of a request: computed attributes are left out of it. */
    body?: boolean;
    [option: string]: unknown;
  }

  // The narrower get and set still satisfy AnyModel because TypeScript compares the parameters of
  // methods in both directions. Written as function-typed properties, they would be rejected under
  // strict function types.
  export class Model<A extends object = Record<string, unknown>> extends Events implements AnyModel {
    constructor(attributes?: Given<A> | null, options?: object);
    static idAttribute: string;
    id: Id | undefined;
    readonly cid: string;
    readonly idAttribute: string;
    readonly attributes: A;
    readonly changed: Partial<A>;
    readonly validationError: unknown;
    collection?: AnyCollection;
    /**
     * Runs before the attributes exist, so it can prepare the object but can't read any values
     * from it.
     */
    preinitialize(attributes?: Given<A> | null, options?: object): void;
    /**
     * Runs inside the constructor of the base class. A subclass field with an initial value is set
     * after that and would overwrite what was stored here; a field marked "declare", as in
     * DeepModel, emits nothing and keeps it.
     */
    initialize(attributes?: Given<A> | null, options?: object): void;
    /**
     * Called for each new model, so a list or record made here isn't shared between instances.
     * Defaults fill in attributes that are undefined; an explicit null stays.
     */
    defaults(): Given<A>;
    urlRoot(): string;
    url(options?: object): string;
    get<K extends Key<A>>(name: K): A[K];
    set<K extends Key<A>>(name: K, value: Given<A>[K], options?: SetOptions): this;
    set(attributes: Given<A>, options?: SetOptions): this;
    unset(name: Key<A>, options?: SetOptions): this;
    has(name: Key<A>): boolean;
    /**
     * Removes the id along with the other attributes, after which the model counts as new.
     */
    clear(options?: SetOptions): this;
    isNew(): boolean;
    isValid(options?: SetOptions): boolean;
    /**
     * Return nothing to accept the attributes; a truthy result rejects them and becomes
     * validationError. save asks for this check by default, while set does so only with the
     * validate option.
     */
    validate(attributes: Partial<A>, options?: object): unknown;
    hasChanged(name?: Key<A>): boolean;
    /**
     * Given a record, compares it with the current values and answers the entries that differ, or
     * false, not an empty record, when none do.
     */
    changedAttributes(attributes?: Partial<A>): Partial<A> | false;
    previous<K extends Key<A>>(name: K): A[K];
    previousAttributes(): A;
    /**
     * The result goes to set, which ignores null: a server answer without attributes then leaves
     * the model as it was.
     */
    parse(answer: unknown, options?: object): object | null | undefined;
    toJSON(options?: JsonOptions): Record<string, unknown>;
    sync(method: SyncMethod, target: AnyModel, options: RequestOptions): JQuery.jqXHR;
    fetch(options?: RequestOptions): JQuery.jqXHR;
    save(attributes?: Given<A> | null, options?: RequestOptions): JQuery.jqXHR | false;
    destroy(options?: RequestOptions): JQuery.jqXHR | false;
    /**
     * Copies the attributes one level deep, so nested records and collections are shared with the
     * source. DeepModel.copyOf is the way to get a copy whose nested values can be edited.
     */
    clone(): this;
    /**
     * Checks the given attributes merged over the current ones, so a rule can rely on values that
     * this change doesn't mention. On failure it fires "invalid" and answers false.
     */
    _validate(attributes: object, options: object): boolean;
  }

  // These become POST, GET, PUT, PATCH and DELETE. save chooses "create" for a new model, and
  // otherwise "patch" or "update" by its patch option.
  export type SyncMethod = 'create' | 'read' | 'update' | 'patch' | 'delete';
  // A string is an attribute to sort by. The two kinds of function are told apart by their number
  // of declared parameters: one gives a sort key, two give an order by sign, so a default or rest
  // parameter changes how the function is used.
  export type Comparator<M> = string | ((model: M) => number | string) | ((a: M, b: M) => number);

  // For add, a model that is already present is left as it is unless merge is set. A position
  // given with "at" also switches off sorting for that call; a negative one counts from the end,
  // so -1 in a list of 3 becomes 3 and appends.
  export interface AddOptions extends SetOptions {
    at?: number;
    merge?: boolean;
    add?: boolean;
    remove?: boolean;
    sort?: boolean;
    parse?: boolean;
  }

  export interface AnyCollection extends Events {
    readonly length: number;
    readonly models: AnyModel[];
    at(index: number): AnyModel | undefined;
    get(id: Id | AnyModel | null | undefined): AnyModel | undefined;
    add(models: unknown, options?: AddOptions): unknown;
    remove(models: unknown, options?: SetOptions): unknown;
    reset(models?: unknown, options?: AddOptions): unknown;
    indexOf(model: AnyModel): number;
    url(options?: object): string;
    fetch(options?: RequestOptions): JQuery.jqXHR;
    toJSON(options?: object): Record<string, unknown>[];
    [Symbol.iterator](): IterableIterator<AnyModel>;
  }

  export class Collection<M extends AnyModel = AnyModel> extends Events implements AnyCollection {
    /**
     * Plain records are turned into models of the collection's model class. That is why copy in
     * deep-model.ts hands that class on with the models.
     */
    constructor(models?: readonly (M | object)[] | null, options?: object);
    readonly length: number;
    /**
     * This is the live array: removing models while looping over it skips some. Loop over a slice
     * instead.
     */
    readonly models: M[];
    readonly model: new (...args: never[]) => AnyModel;
    comparator?(a: M, b: M): number | string;
    preinitialize(models?: readonly (M | object)[] | null, options?: object): void;
    initialize(models?: readonly (M | object)[] | null, options?: object): void;
    /**
     * Decides under which key a model is stored and found, and so what counts as a duplicate.
     */
    modelId(attributes: object, idAttribute?: string): Id | undefined;
    url(options?: object): string;
    parse(answer: unknown, options?: object): unknown;
    at(index: number): M | undefined;
    get(id: Id | AnyModel | object | null | undefined): M | undefined;
    has(id: Id | AnyModel | object): boolean;
    add(model: M | object, options?: AddOptions): M;
    add(models: readonly (M | object)[], options?: AddOptions): M[];
    /**
     * Brings the collection in line with the given list: missing models are added, present ones
     * merged, and those not in the list removed, unless the options switch a step off.
     */
    set(models?: unknown, options?: AddOptions): M[];
    remove(model: Id | AnyModel | object, options?: SetOptions): M;
    remove(models: readonly (Id | AnyModel | object)[], options?: SetOptions): M[];
    /**
     * Replaces the contents with a single "reset" event. Listeners for "add" and "remove" hear
     * nothing of it.
     */
    reset(models?: unknown, options?: AddOptions): M[];
    push(model: M | object, options?: AddOptions): M;
    pop(options?: SetOptions): M | undefined;
    unshift(model: M | object, options?: AddOptions): M;
    shift(options?: SetOptions): M | undefined;
    slice(begin?: number, end?: number): M[];
    /**
     * The model joins the collection at once, before the server has answered, unless wait is set.
     * False means that it was invalid.
     */
    create(attributes: object, options?: RequestOptions): M | false;
    fetch(options?: RequestOptions): JQuery.jqXHR;
    sync(method: SyncMethod, target: AnyCollection, options: RequestOptions): JQuery.jqXHR;
    /**
     * Throws if the collection has no comparator.
     */
    sort(options?: SetOptions): this;
    clone(): this;
    toJSON(options?: object): Record<string, unknown>[];
    pluck(name: string): unknown[];
    where(attributes: object): M[];
    findWhere(attributes: object): M | undefined;
    find(test: (model: M, index: number) => boolean | undefined): M | undefined;
    filter(test: (model: M, index: number) => boolean | undefined): M[];
    reject(test: (model: M, index: number) => boolean | undefined): M[];
    some(test: (model: M, index: number) => boolean | undefined): boolean;
    every(test: (model: M, index: number) => boolean | undefined): boolean;
    map<T>(callback: (model: M, index: number) => T): T[];
    each(callback: (model: M, index: number) => void): void;
    forEach(callback: (model: M, index: number) => void): void;
    /**
     * The start value is required, so an empty collection yields it instead of failing.
     */
    reduce<T>(callback: (result: T, model: M, index: number) => T, start: T): T;
    sortBy(key: string | ((model: M) => unknown)): M[];
    groupBy(key: string | ((model: M) => unknown)): Record<string, M[]>;
    indexOf(model: AnyModel): number;
    includes(model: AnyModel): boolean;
    first(): M | undefined;
    last(): M | undefined;
    isEmpty(): boolean;
    [Symbol.iterator](): IterableIterator<M>;
    _isModel(value: unknown): value is M;
    /**
     * Turns a record into a model and passes a model through; an invalid record gives false and an
     * "invalid" event on the collection.
     */
    _prepareModel(item: M | object, options?: object): M | false;
    _addReference(model: M, options?: object): void;
    /**
     * Events of the members pass through here to be fired again on the collection, and a "destroy"
     * takes the model out. An override that doesn't call super loses both.
     */
    _onModelEvent(event: string, ...details: unknown[]): void;
    _removeReference(model: M, options?: object): void;
  }

  // Without trigger, the address is written but its route doesn't run. With replace, the current
  // history entry is rewritten, so the back button skips the former address.
  export interface NavigateOptions {
    trigger?: boolean;
    replace?: boolean;
  }

  export class Router extends Events {
    constructor(options?: object);
    initialize(options?: object): void;
    routes(): Record<string, string | Callback>;
    /**
     * A route added later is tried first. The table of routes() is registered from its end for
     * this reason, so that its earlier entries win.
     */
    route(pattern: string | RegExp, name: string, callback?: Callback): this;
    navigate(fragment: string, options?: NavigateOptions | boolean): this;
    /**
     * Returning false keeps the route events from firing. An optional part that didn't match
     * arrives as null.
     */
    execute(callback: Callback | undefined, args: (string | null)[], name: string): unknown;
  }

  export class History extends Events {
    static started: boolean;
    /**
     * Has no value before the history is started, which is why getKnownFragment in history.ts
     * falls back to an empty string.
     */
    fragment: string;
    /**
     * Call it after the routers are built, since it looks for a route straight away unless silent.
     * The result tells whether one matched; a second start throws.
     */
    start(options?: { pushState?: boolean; hashChange?: boolean; silent?: boolean; root?: string }): boolean;
    stop(): void;
    checkUrl(): false | undefined;
    /**
     * Internal to Backbone and declared so that DecodedHistory can override it: navigate writes
     * the address through this method when it works with the hash.
     */
    _updateHash(location: Location, fragment: string, replace?: boolean): void;
    loadUrl(fragment?: string): boolean;
    getFragment(fragment?: string): string;
    getHash(): string;
    decodeFragment(fragment: string): string;
    navigate(fragment: string, options?: NavigateOptions | boolean): boolean | undefined;
  }

  const Backbone: {
    $: JQueryStatic;
    /**
     * Writable because history.ts puts its own instance here. Routers register their routes with
     * whatever instance is here at that moment, so the exchange has to come before the first
     * router is built.
     */
    history: History;
    ajax(settings: JQuery.AjaxSettings): JQuery.jqXHR;
    sync(method: SyncMethod, target: AnyModel | AnyCollection, options: RequestOptions): JQuery.jqXHR;
    Events: Events;
    History: typeof History;
    Model: typeof Model;
    Collection: typeof Collection;
    Router: typeof Router;
  };
  export default Backbone;
}

declare module 'backbone.radio' {
  import type { Callback, Events } from 'backbone';

  class Channel extends Events {
    readonly channelName: string;
    /**
     * Answers what the reply returns, or undefined if nobody replies under this name.
     */
    request(name: string, ...args: unknown[]): unknown;
    /**
     * A name holds one reply, and a later one takes its place. A value that isn't a function is
     * handed out as it is.
     */
    reply(name: string, reply: unknown, context?: unknown): this;
    reply(replies: Record<string, unknown>, context?: unknown): this;
    replyOnce(name: string, reply: unknown, context?: unknown): this;
    stopReplying(name?: string | null, reply?: Callback | null, context?: unknown): this;
    reset(): this;
  }

  // The same name gives the same channel, which is how parts that don't import each other meet.
  const Radio: { channel(name: string): Channel; DEBUG: boolean };
  export { Channel };
  export default Radio;
}

declare module 'backbone.marionette' {
  import type { AnyCollection, AnyModel, Bindings, Callback, Comparator, Events, Notifier } from 'backbone';

  /** What can be ended: a controller, a view or a component, a debounced call, an observer, a request, or a function that ends it. */
  export type Ending =
    | { destroy(): unknown }
    | { cancel(): unknown }
    | { disconnect(): unknown }
    | { abort(): unknown }
    | (() => unknown);

  /** What the classes of the framework share: options, and events that also call their "on" method. */
  export class Base<O extends object = object> extends Events {
    readonly options: O;
    readonly cid: string;
    /**
     * Looks in the options first and then on the object itself, so an option overrides a property
     * of the same name.
     */
    getOption(name: string): unknown;
    mergeOptions(options: object | undefined, keys: readonly string[]): void;
    /**
     * For "before:render", calls onBeforeRender and then fires the event. The result is that of
     * the method, not of the listeners.
     */
    triggerMethod(event: string, ...args: unknown[]): unknown;
    bindEvents(source: Notifier, bindings: Bindings): this;
    unbindEvents(source: Notifier, bindings?: Bindings): this;
    isDestroyed(): boolean;
    destroy(options?: object): this;
    /**
     * A view still has its element in the document here; by onDestroy it has been removed. Read
     * sizes or form values here.
     */
    onBeforeDestroy(options?: object): void;
    onDestroy(options?: object): void;

    // Ours, from lifetime.ts

    /** Ends the thing with this object. Under a name, it also ends the former one of that name: for what each render makes. */
    own<T extends Ending | undefined>(thing: T, name?: string): T;
    /** Hears the window, the document or somebody else's element. Answers how to stop earlier, as the timers do. */
    listenToDom<K extends keyof WindowEventMap>(
      target: EventTarget,
      type: K,
      listener: (event: WindowEventMap[K]) => void,
      options?: AddEventListenerOptions,
    ): () => void;
    /**
     * Takes the event names that the first signature doesn't know, such as custom ones. "keydown"
     * matches above and gives a KeyboardEvent, while an unknown name gives a plain Event.
     */
    listenToDom(
      target: EventTarget,
      type: string,
      listener: (event: Event) => void,
      options?: AddEventListenerOptions,
    ): () => void;
    /** A timer. Under a name, it takes the place of the former one. */
    runLater(run: () => void, delay?: number, name?: string): () => void;
    runEvery(run: () => void, interval: number, name?: string): () => void;
    /** Never settles once this object is destroyed: what follows the `await` needs no check. */
    whileAlive<T>(promise: PromiseLike<T>): Promise<T>;
  }

  export class MnObject<O extends object = object> extends Base<O> {
    constructor(options?: O);
    preinitialize(options?: O): void;
    initialize(options?: O): void;
  }

  export class Application<O extends object = object> extends MnObject<O> {
    region(): string | HTMLElement | object;
    getRegion(): Region;
    showView(view: AnyView): AnyView;
    getView(): AnyView | undefined;
    start(options?: object): this;
    onBeforeStart(app: this, options?: object): void;
    onStart(app: this, options?: object): void;
  }

  // With replaceElement, the view's element stands in place of the region's own until the region
  // is emptied. With allowMissingEl set to false, an element that can't be found is an error.
  export interface RegionOptions {
    el?: string | HTMLElement | JQuery;
    replaceElement?: boolean;
    allowMissingEl?: boolean;
    parentEl?: string | HTMLElement | JQuery;
  }

  export class Region<V extends AnyView = AnyView> extends Base<RegionOptions> {
    constructor(options?: RegionOptions);
    readonly el: HTMLElement;
    readonly $el: JQuery;
    readonly currentView: V | undefined;
    preinitialize(options?: RegionOptions): void;
    initialize(options?: RegionOptions): void;
    /**
     * Destroys the view shown before, so keep no use for it, or take it out with detachView first.
     * Showing the current view again changes nothing.
     */
    show(view: V, options?: object): this;
    empty(options?: object): this;
    reset(options?: object): this;
    hasView(): boolean;
    isReplaced(): boolean;
    /**
     * Takes the view out alive: from here on the caller has to show it elsewhere or destroy it.
     */
    detachView(): V | undefined;
    attachHtml(view: V): void;
    detachHtml(): void;
    onShow(region: this, view: V): void;
    onBeforeShow(region: this, view: V): void;
    onEmpty(region: this, view: V): void;
  }

  // A string is the selector of the region's element within its view.
  export type RegionDefinition = string | (RegionOptions & { regionClass?: typeof Region });
  export type BehaviorDefinition =
    BehaviorClass | { behaviorClass: BehaviorClass; [option: string]: unknown };
  // The framework constructs behaviours itself, with the options that the view's table gives.
  // oxlint-disable-next-line typescript/no-explicit-any
  export type BehaviorClass = new (options: any, view: any) => Behavior;
  export type BehaviorTable = Record<string, BehaviorDefinition> | BehaviorDefinition[];

  /** What views and behaviours share: their element, its events and its named parts. */
  class Elementary<O extends object> extends Base<O> {
    readonly el: HTMLElement;
    readonly $el: JQuery;
    ui(): Record<string, string>;
    events(): Bindings;
    /**
     * Turns a DOM event into an event of the view. The default action and the bubbling are both
     * stopped unless the long form says otherwise.
     */
    triggers(): Record<
      string,
      string | { event: string; preventDefault?: boolean; stopPropagation?: boolean }
    >;
    modelEvents(): Bindings;
    collectionEvents(): Bindings;
    childViewEvents(): Bindings;
    childViewTriggers(): Record<string, string>;
    behaviors(): BehaviorTable;
    /**
     * The names are bound to elements by rendering, so there is nothing to get before it.
     */
    getUI(name: string): JQuery;
    $(selector: string | Element): JQuery;
    onBeforeRender(view?: this): void;
    onRender(view?: this): void;
    onBeforeAttach(view?: this): void;
    onAttach(view?: this): void;
    onBeforeDetach(view?: this): void;
    onDetach(view?: this): void;
    /**
     * Fires when the view is both rendered and in the document, and again after a later render
     * there. Code that measures elements belongs here, because in onRender the element may still
     * be detached.
     */
    onDomRefresh(view?: this): void;
    onDomRemove(view?: this): void;
  }

  export class Behavior<O extends object = object, V extends AnyView = AnyView> extends Elementary<O> {
    constructor(options: O | undefined, view: V);
    readonly view: V;
    preinitialize(options?: O): void;
    initialize(options?: O, view?: V): void;
    bindUIElements(): this;
    unbindUIElements(): this;
  }

  export interface ViewOptions<M = AnyModel, C = AnyCollection> {
    el?: HTMLElement | JQuery | string;
    id?: string;
    tagName?: string;
    className?: string;
    attributes?: Record<string, string>;
    model?: M;
    collection?: C;
    behaviors?: BehaviorTable;
    /**
     * With false, the view renders nothing and works with the markup that its element already has.
     */
    template?: ((data: never) => unknown) | false;
  }

  class BaseView<O extends object, M, C> extends Elementary<O & ViewOptions<M, C>> {
    constructor(options?: O & ViewOptions<M, C>);
    model: M;
    collection: C;
    preinitialize(options?: O & ViewOptions<M, C>): void;
    initialize(options?: O & ViewOptions<M, C>): void;
    id(): string;
    tagName(): string;
    className(): string;
    attributes(): Record<string, string | undefined>;
    template(data?: Record<string, unknown>): unknown;
    /**
     * Merged over the serialized data, so a key given here wins over an attribute of the same
     * name.
     */
    templateContext(): object;
    serializeData(): object;
    getTemplate(): unknown;
    /**
     * A second render replaces the contents and destroys the child views shown in the regions;
     * show them again in onRender.
     */
    render(): this;
    isRendered(): boolean;
    isAttached(): boolean;
    setElement(element: HTMLElement | JQuery): this;
    delegateEvents(events?: Bindings): this;
    undelegateEvents(): this;
    bindUIElements(): this;
    unbindUIElements(): this;
    delegateEntityEvents(): this;
    undelegateEntityEvents(): this;
    attachElContent(html: string): this;
  }

  /** Any view of the framework: what regions show and containers hold. */
  export type AnyView = BaseView<object, unknown, unknown>;
  // Containers construct their children's views with the options that the child view itself declares.
  // oxlint-disable-next-line typescript/no-explicit-any
  export type ViewClass = new (options?: any) => AnyView;

  export class View<O extends object = object, M = AnyModel, C = AnyCollection> extends BaseView<O, M, C> {
    regions(): Record<string, RegionDefinition>;
    addRegion(name: string, definition: RegionDefinition | Region): Region;
    addRegions(regions: Record<string, RegionDefinition>): Record<string, Region>;
    removeRegion(name: string): Region;
    removeRegions(): Record<string, Region>;
    emptyRegions(): Record<string, Region>;
    hasRegion(name: string): boolean;
    getRegion(name: string): Region;
    getRegions(): Record<string, Region>;
    /**
     * Renders the parent first if that hasn't happened yet, since its regions need their elements.
     * Returns the child with its own type.
     */
    showChildView<V extends AnyView>(region: string, view: V, options?: object): V;
    detachChildView(region: string): AnyView | undefined;
    getChildView(region: string): AnyView | undefined;
  }

  export interface ChildViewContainer<V> {
    readonly length: number;
    findByModel(model: AnyModel): V | undefined;
    findByIndex(index: number): V | undefined;
    findByCid(cid: string): V | undefined;
    each(callback: (view: V, index: number) => void): void;
    map<T>(callback: (view: V, index: number) => T): T[];
    find(test: (view: V) => boolean): V | undefined;
    filter(test: (view: V) => boolean): V[];
    first(): V | undefined;
    last(): V | undefined;
    toArray(): V[];
  }

  export interface CollectionViewOptions<V extends AnyView = AnyView> {
    childView?: ViewClass;
    /**
     * As a function, it gets the model and its index, so that children can be given different
     * options.
     */
    childViewOptions?: object | ((model: never, index: number) => object);
    childViewContainer?: string;
    emptyView?: ViewClass;
    emptyViewOptions?: object;
    viewComparator?: Comparator<V> | false;
    viewFilter?: ((view: V, index: number) => boolean) | false;
    sortWithCollection?: boolean;
  }

  export class CollectionView<
    O extends object = object,
    M = AnyModel,
    C = AnyCollection,
    V extends AnyView = AnyView,
  > extends BaseView<O & CollectionViewOptions<V>, M, C> {
    readonly children: ChildViewContainer<V>;
    readonly $container: JQuery;
    /**
     * Called with each model, so the class can depend on what the model holds.
     */
    childView(model: AnyModel): ViewClass;
    childViewOptions(model: AnyModel, index: number): object;
    _getChildViewOptions(model: AnyModel): object;
    _renderChildren(): void;
    childViewContainer(): string;
    emptyView(): ViewClass | undefined;
    emptyViewOptions(): object;
    isEmpty(): boolean;
    /**
     * The second view is optional so that an override may take one view and return a sort key, or
     * take two and return their order.
     */
    viewComparator(a: V, b?: V): number | string;
    /**
     * A view that fails the test is taken out of the display but not destroyed, and can come back
     * with the next filtering.
     */
    viewFilter(view: V, index: number): boolean;
    buildChildView(model: AnyModel, childViewClass: ViewClass, options: object): V;
    addChildView(view: V, index?: number): V;
    /**
     * Destroys the child, whereas detachChildView hands it back alive for use elsewhere.
     */
    removeChildView(view: V): V;
    detachChildView(view: V): V;
    swapChildViews(a: V, b: V): this;
    setFilter(filter: ((view: V, index: number) => boolean) | null, options?: object): this;
    setComparator(comparator: Comparator<V> | null, options?: object): this;
    removeComparator(options?: object): this;
    removeFilter(options?: object): this;
    filter(): this;
    sort(): this;
    reorder(): this;
    onRenderChildren(view?: this): void;
    onRenderEmpty(): void;
    onAddChild(view: this, child: V): void;
    onRemoveChild(view: this, child: V): void;
  }

  // Applies to the views of the whole page. The function runs with the view as "this", so it has
  // to be a normal function and not an arrow if it needs the view.
  export function setRenderer(renderer: (this: AnyView, template: unknown, data: object) => unknown): void;
  // Replaces just the DOM operations named in the mixin; the others stay as they are.
  export function setDomApi(mixin: object): void;
  export const DomApi: Record<string, Callback>;
}
