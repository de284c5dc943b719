import { Collection as BaseCollection } from 'backbone';
import type { AddOptions, AnyCollection, AnyModel, RequestOptions, SyncMethod } from 'backbone';
import { isList, mapList } from './json-ld';
import { modelFactory } from './model-factory';
import type { Query } from './query';
import type { ModelClass } from './registry';
import { resourceUrl, sync, type Actions } from './request';
import { Selection, type SelectionOptions } from './selection';
import { hoistStatics } from './statics';

/** The has-many relation that a list belongs to: it hears who joins and who leaves. */
export interface ListRelation {
  owner: AnyModel;
  joined(model: AnyModel): void;
  left(model: AnyModel): void;
}

export interface ListOptions {
  /** How the list is read: by POST when its query can be too long for an address. */
  httpFetchMethod?: 'GET' | 'POST';
}

type HearModel = (this: AnyModel, event: string, ...details: unknown[]) => void;

/** Models outlive the lists that they were in: their events reach a list, but don't keep it. */
function relayTo(list: Collection): HearModel {
  const held = new WeakRef(list);
  return function relay(...event) {
    const kept = held.deref();
    if (kept) kept._onModelEvent(...event);
    else this.off('all', relay);
  };
}

let count = 0;

/** The base of all lists of models. `O` are the flags and filters that callers set on `options` for requests. */
export class Collection<M extends AnyModel = AnyModel, O extends object = object> extends BaseCollection<M> {
  static model?: ModelClass;
  /** The path of the resource under the REST root. */
  static path?: string;

  /** What the list was made with; the address of its requests is built from it. */
  declare options: Partial<O> & ListOptions;
  declare cid: string;
  declare relation?: ListRelation;
  declare private hearModel?: HearModel;
  declare private selections?: Map<string, Selection>;

  constructor(
    models?: readonly (M | object)[] | null,
    options?: Partial<O> & ListOptions & { model?: ModelClass },
  ) {
    hoistStatics(new.target);
    super(models, options);
  }

  /** Gives declared state its first values; a subclass that has some calls `super.preinitialize`. */
  preinitialize(_models?: readonly (M | object)[] | null, options?: Partial<O> & ListOptions): void {
    this.cid = `list${++count}`;
    this.options = options ?? ({} as Partial<O>);
  }

  /** Two lists are equal when they are the same one: the framework would compare all that they hold. */
  get [Symbol.toStringTag](): string {
    return this.cid;
  }

  /** The class of an item, for lists that hold several kinds. */
  modelFor(_item: object): ModelClass {
    return this.model;
  }

  parse(answer: unknown, _options?: object): unknown {
    return mapList(answer);
  }

  /** The path of the resource; lists that relations make have that of their items. */
  path(): string {
    const { path } = this.constructor as typeof Collection;
    return path ?? (this.model as { path?: string }).path ?? '';
  }

  /** The query of the address, built from `options`. */
  query(): Query {
    return {};
  }

  /** The paths of the custom server actions that a request may name by its option `action`. */
  actions(_options: RequestOptions): Actions {
    return {};
  }

  url(_options?: object): string {
    return resourceUrl(this);
  }

  fetch(options?: RequestOptions): JQuery.jqXHR {
    const { httpFetchMethod } = this.options;
    return super.fetch(httpFetchMethod ? { type: httpFetchMethod, ...options } : options);
  }

  sync(method: SyncMethod, target: AnyCollection, options: RequestOptions): JQuery.jqXHR {
    return sync(method, target, options);
  }

  /** Whether an answer can be this list. Reading fails with any other. */
  accepts(answer: unknown): boolean {
    return isList(answer);
  }

  /** Whether a view or a component follows the list. */
  isShown(): boolean {
    const { _events: heard } = this as { _events?: Record<string, unknown> };
    return Boolean(heard?.update ?? heard?.reset);
  }

  set(models?: unknown, options?: AddOptions): M[] {
    if (!options?.parse || this._isModel(models)) return super.set(models, options);
    const records = this.parse(models, options) ?? [];
    const items = (Array.isArray(records) ? records : [records]).map((item) => this.modelOf(item, options));
    const members = super.set(items, { ...options, parse: false });
    if (this.comparator && options.sort !== false) this.sortAgain();
    return members;
  }

  /** The models selected under a label. */
  selection(label = 'selected', options: SelectionOptions = {}): Selection<M> {
    this.selections ??= new Map();
    let selection = this.selections.get(label) as Selection<M> | undefined;
    if (!selection) {
      selection = new Selection<M>(this as never, label, options.single);
      this.selections.set(label, selection as unknown as Selection);
    }
    return selection;
  }

  _prepareModel(item: M | object, options?: AddOptions): M | false {
    const type = this._isModel(item) ? undefined : (this.modelFor(item) as RelationalClass);
    if (!type?.findOrCreate) return super._prepareModel(item, options);
    const { parse, silent } = options ?? {};
    return super._prepareModel(type.findOrCreate(item, { parse, silent, collection: this }) as M, options);
  }

  _addReference(model: M, options?: object): void {
    super._addReference(model, options);
    model.off('all', this._onModelEvent, this);
    model.on('all', (this.hearModel ??= relayTo(this as never)));
    this.relation?.joined(model);
  }

  _removeReference(model: M, options?: object): void {
    super._removeReference(model, options);
    model.off('all', this.hearModel);
    this.relation?.left(model);
  }

  /** An answer's items are often models already: taking these spares a second merge. */
  private modelOf(record: M | object, options: AddOptions): M | object {
    const type = this.modelFor(record) as RelationalClass;
    const model = modelFactory.madeFrom(record);
    if (model instanceof type) return model;
    return (type.findOrCreate && this._prepareModel(record, options)) || record;
  }

  /** Members that took new values have a new place. */
  private sortAgain(): void {
    const before = this.models.slice();
    this.sort({ silent: true });
    if (before.some((model, index) => model !== this.models[index])) this.trigger('sort', this, {});
  }
}

type RelationalClass = ModelClass & { findOrCreate?(item: object, options: object): AnyModel };
