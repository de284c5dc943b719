import { Model as BaseModel } from 'backbone';
import type { Given, JsonOptions, RequestOptions, SetOptions, SyncMethod, AnyModel } from 'backbone';
import { isRecord } from './answers';
import type { Query } from './query';
import { resourceUrl, sync, type Actions } from './request';
import { deselect, isSelected, select } from './selection';
import { hoistStatics } from './statics';

/** An attribute that is worked out when it is read. */
export interface Computed<M = never> {
  /** Gets the model and what is stored under the attribute's own name, if anything. */
  get(model: M, stored: never): unknown;
  /** Turns a written value into the attributes that keep it; without it the value itself is stored. */
  set?(value: never, model: M): object;
  /** Never sent to the server: a request's body holds the stored value, if there is one. */
  transient?: boolean;
}
export type ComputedTable = Record<string, Computed>;

const tables = new WeakMap<object, ComputedTable>();
const NONE: ComputedTable = {};

/** The computed attributes that a class declares. */
function computedOf(model: object): ComputedTable {
  const type = model.constructor as typeof Model;
  let table = tables.get(type);
  if (!table) {
    const declared = type.computed();
    table = Object.keys(declared).length ? declared : NONE;
    tables.set(type, table);
  }
  return table;
}

/** The base of all models. `O` are the flags that callers set on `options` for the next requests. */
export class Model<
  A extends object = Record<string, unknown>,
  O extends object = object,
> extends BaseModel<A> {
  /** The server's "@type" of the resource. */
  static type?: string;
  /** The path of the resource under the REST root, without id. */
  static path?: string;

  static computed(): ComputedTable {
    return NONE;
  }

  /** What the model was made from; the address of its requests is built from the flags that it holds. */
  declare options: Given<A> & Partial<O>;

  constructor(attributes?: (Given<A> & Partial<O>) | null, options?: object) {
    hoistStatics(new.target);
    super(attributes, options);
  }

  /** Gives declared state its first values; a subclass that has some calls `super.preinitialize`. */
  preinitialize(attributes?: (Given<A> & Partial<O>) | null, _options?: object): void {
    this.options = attributes ?? ({} as Given<A> & Partial<O>);
  }

  defaults(): Given<A> {
    const { type } = this.constructor as typeof Model;
    return (type === undefined ? {} : { type }) as Given<A>;
  }

  /** Two models are equal when they are the same one: the framework would compare all that they relate to. */
  get [Symbol.toStringTag](): string {
    return this.cid ?? 'Model';
  }

  get<K extends keyof A & string>(name: K): A[K] {
    const table = computedOf(this);
    const stored = super.get(name);
    if (table === NONE || !Object.hasOwn(table, name)) return stored;
    return table[name]!.get(this as never, stored as never) as A[K];
  }

  set<K extends keyof A & string>(name: K, value: Given<A>[K], options?: SetOptions): this;
  set(attributes: Given<A>, options?: SetOptions): this;
  set(name: string | object, value?: unknown, options?: SetOptions): this {
    if (typeof name === 'object') return this.write(name, value as SetOptions | undefined);
    return this.write({ [name]: value }, options);
  }

  /** Stores attributes: the one way in for all values. */
  protected write(attributes: object, options: SetOptions = {}): this {
    const table = computedOf(this);
    let stored = attributes;
    for (const name in table) {
      const setter = table[name]!.set;
      if (!setter || options.unset || !Object.hasOwn(attributes, name)) continue;
      const { [name]: value, ...others } = stored as Record<string, unknown>;
      stored = { ...others, ...setter(value as never, this as never) };
    }
    return super.set(stored as Given<A>, options);
  }

  toJSON(options?: JsonOptions): Record<string, unknown> {
    const json = super.toJSON(options);
    const table = computedOf(this);
    for (const name in table) {
      if (!options?.body || !table[name]!.transient) json[name] = this.get(name as keyof A & string);
    }
    return json;
  }

  /** The path of the resource or, when it has an id, of this item. */
  path(): string {
    const { path = '' } = this.constructor as typeof Model;
    return path && !this.isNew() ? `${path}/${encodeURIComponent(this.id!)}` : path;
  }

  /** The query of the address, built from the flags in `options`. */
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

  /** The server gives the id 0 to what isn't saved yet. */
  isNew(): boolean {
    return !this.id || this.id === '0';
  }

  sync(method: SyncMethod, target: AnyModel, options: RequestOptions): JQuery.jqXHR {
    return sync(method, target, options);
  }

  /** Whether an answer can be this model. Reading fails with any other. */
  accepts(answer: unknown): boolean {
    return isRecord(answer);
  }

  isSelected(label = 'selected'): boolean {
    return isSelected(this, label);
  }

  select(label = 'selected'): void {
    select(this, label);
  }

  deselect(label = 'selected'): void {
    deselect(this, label);
  }

  toggleSelected(label = 'selected'): void {
    if (this.isSelected(label)) this.deselect(label);
    else this.select(label);
  }
}
