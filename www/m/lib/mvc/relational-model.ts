import type { AnyModel, Given, Id, JsonOptions, RequestOptions, SetOptions } from 'backbone';
import { isRecord } from './answers';
import { Collection } from './collection';
import {
  addInstance,
  awaitInstance,
  findInstance,
  noteDeletion,
  removeInstance,
  takeAwaiting,
} from './identity';
import { mapItem } from './json-ld';
import { Model } from './model';
import { modelRegistry, type ModelClass } from './registry';
import { relatedClass, relationsOf, type Relation, type Relations } from './relations';

export interface FindOptions extends SetOptions {
  /** The record is an item of an answer. */
  parse?: boolean;
  /** `false` only finds. */
  create?: boolean;
  /** `false` leaves a model that is found as it is. */
  merge?: boolean;
}

export interface OtherKeyOptions<M> extends RequestOptions {
  url: string;
  success?(model: M, answer: unknown, options: RequestOptions): void;
}

/** A model as the other side of a relation sees it. */
interface Related extends AnyModel {
  join(name: string, other: AnyModel): void;
  part(name: string, other: AnyModel): void;
  resolve(): void;
}

const serialising = new Set<AnyModel>();
const awaitingClass = new Map<string, Set<Related>>();

modelRegistry.onRegister((name) => {
  const owners = awaitingClass.get(name);
  awaitingClass.delete(name);
  for (const owner of owners ?? []) owner.resolve();
});

const isId = (value: unknown): value is Id => typeof value === 'string' || typeof value === 'number';

/** A model of the server's data: one instance for each class and id, related to others. */
export class RelationalModel<
  A extends object = Record<string, unknown>,
  O extends object = object,
> extends Model<A, O> {
  static readonly isRelational = true;

  static relations(): Relations {
    return {};
  }

  /** The instance with this id, if there is one. */
  static find<M extends AnyModel>(
    this: ModelClass<M>,
    id: Id | { id?: Id } | null | undefined,
  ): M | undefined {
    const key = typeof id === 'object' ? id?.id : id;
    return key === undefined ? undefined : (findInstance(this, key) as M | undefined);
  }

  /** The instance with the record's id, which takes the record's values, or a new one; an id alone only finds. */
  static findOrCreate<M extends AnyModel>(
    this: ModelClass<M>,
    record: object,
    options?: FindOptions & { create?: true },
  ): M;
  static findOrCreate<M extends AnyModel>(
    this: ModelClass<M>,
    record: Id | object | null | undefined,
    options?: FindOptions,
  ): M | undefined;
  static findOrCreate(
    this: ModelClass,
    record: Id | object | null | undefined,
    options: FindOptions = {},
  ): AnyModel | undefined {
    const type = this as unknown as typeof RelationalModel;
    if (record === null || record === undefined || isId(record)) return type.find(record);
    if (record instanceof Model) return record;
    const { parse, create = true, merge = true } = options;
    const values = (parse ? mapItem(record) : record) as Record<string, unknown>;
    const found = type.find(values[type.prototype.idAttribute] as Id | undefined);
    if (found) return merge ? found.set((parse ? found.parse(values) : values) as object, options) : found;
    return create ? new type(values, options) : undefined;
  }

  /** The instance that a server's answer is about, which takes its values. */
  static fromAnswer<M extends AnyModel>(this: ModelClass<M>, answer: unknown): M {
    if (!isRecord(answer)) throw new TypeError(`The answer is no ${this.name}`);
    return (this as unknown as typeof RelationalModel).findOrCreate(answer, { parse: true }) as unknown as M;
  }

  /** The ids, and the records of classes not loaded yet, that relations hold until there is a model for them. */
  declare private unresolved?: Map<string, (Id | object)[]>;

  constructor(attributes?: (Given<A> & Partial<O>) | null, options?: object) {
    super(attributes, options);
    if (this.id !== undefined) this.announce(this.id);
  }

  parse(answer: unknown, _options?: object): object | null | undefined {
    return (answer || undefined) && mapItem(answer as object);
  }

  get<K extends keyof A & string>(name: K): A[K] {
    const value = super.get(name);
    return value === undefined && relationsOf(this)[name]?.kind === 'many'
      ? (this.list(name) as A[K])
      : value;
  }

  protected write(attributes: object, options: SetOptions = {}): this {
    const { idAttribute } = this;
    const isNew = this.changed === null;
    const given = this.withOwnId(attributes as Record<string, unknown>);
    const id = given[idAttribute] as Id | null | undefined;
    const isIdentified = idAttribute in given && !this.isKnownAs(id);
    if (isIdentified) this.identify(id, isNew);

    const names = Object.keys(relationsOf(this)).filter((name) => Object.hasOwn(given, name));
    if (names.length === 0) {
      super.write(given, options);
    } else {
      if (options.validate && !this._validate(given, options)) return false as never;
      this.writeRelated(given, names, options);
    }
    if (isIdentified && !isNew && id !== null && id !== undefined) {
      this.joinOthers();
      this.announce(id);
    }
    return this;
  }

  /** Writes attributes of which some are relations, and tells the models at the other side of these. */
  private writeRelated(given: Record<string, unknown>, names: readonly string[], options: SetOptions): void {
    const values = { ...given };
    const links: { reverse: string; old: unknown; now: unknown }[] = [];
    for (const name of names) {
      const relation = relationsOf(this)[name]!;
      if (relation.kind === 'many') {
        values[name] = this.relateMany(name, relation, given[name], options);
        continue;
      }
      const now = this.relateOne(name, relation, given[name], options);
      const old = (this.attributes as Record<string, unknown>)[name];
      values[name] = now;
      if (relation.reverse && old !== now) links.push({ reverse: relation.reverse, old, now });
    }
    super.write(values, options);
    for (const { reverse, old, now } of links) {
      if (old instanceof RelationalModel) old.part(reverse, this);
      // Others see it once it is saved: a form may still be given up, and the server may refuse it.
      if (now instanceof RelationalModel && !this.isNew()) now.join(reverse, this);
    }
  }

  toJSON(options?: JsonOptions): Record<string, unknown> {
    // A model that is met again below itself gives its id alone.
    if (serialising.has(this)) return this.id as never;
    serialising.add(this);
    try {
      return this.relationsToJson(super.toJSON(options), options);
    } finally {
      serialising.delete(this);
    }
  }

  /** Gives the related models in a JSON record the form that the relations declare. */
  relationsToJson(json: Record<string, unknown>, options?: JsonOptions): Record<string, unknown> {
    for (const [name, relation] of Object.entries(relationsOf(this))) {
      const value = this.relationJson(name, relation, json[name], options);
      delete json[name];
      if (relation.json !== false) json[relation.jsonKey ?? name] = value;
    }
    return json;
  }

  /** A copy that isn't saved yet: there is only one model with the id. */
  clone(): this {
    const { [this.idAttribute]: _id, ...attributes } = this.attributes as Record<string, unknown>;
    for (const name in relationsOf(this)) {
      if (attributes[name] instanceof Collection) attributes[name] = attributes[name].models;
    }
    return new (this.constructor as new (attributes: object) => this)(attributes);
  }

  destroy(options?: RequestOptions): JQuery.jqXHR | false {
    this.once('destroy', () => {
      if (this.id !== undefined) noteDeletion(this, this.id);
    });
    return super.destroy(options);
  }

  /** The server has deleted it with something else. */
  endWithOther(): void {
    if (this.id !== undefined) noteDeletion(this, this.id);
    this.trigger('destroy', this, this.collection, {});
  }

  /** Reads the model from an address that names it by something else than its id. */
  fetchWithOtherKey(options: OtherKeyOptions<this>): JQuery.jqXHR {
    const { success, error, context, parse = true } = options;
    const request: RequestOptions = {
      ...options,
      success: (answer: unknown) => {
        const values = (parse ? this.parse(answer) : answer) as Record<string, unknown> | undefined;
        const id = values?.[this.idAttribute] as Id | undefined;
        const type = this.constructor as unknown as typeof RelationalModel;
        // What is in memory already takes the answer, since there is only one model with the id.
        const model = ((this.isNew() && type.find(id)) || this) as this;
        if (values && !model.set(values as Given<A>, options)) return;
        success?.call(context, model, answer, request);
        model.trigger('sync', model, answer, request);
      },
      error: (response: JQuery.jqXHR) => {
        error?.call(context, this as never, response, request);
        this.trigger('error', this, response, request);
      },
    };
    return this.sync('read', this, request);
  }

  /** Looks again for the models that relations wait for. */
  resolve(): void {
    for (const [name, items] of Array.from(this.unresolved ?? [])) {
      const relation = relationsOf(this)[name]!;
      const type = relatedClass(relation) as typeof RelationalModel | undefined;
      if (!type) continue;
      if (relation.kind === 'one') {
        this.write({ [name]: items[0] });
      } else {
        const list = this.list(name);
        if (typeof relation.target === 'string' && !relation.list) Object.assign(list, { model: type });
        list.add(this.take(name, relation, items));
      }
    }
  }

  /** The id from an address is a text: it doesn't change a number that stands for the same model. */
  private withOwnId(given: Record<string, unknown>): Record<string, unknown> {
    const { id, idAttribute } = this;
    const isText = given[idAttribute] !== id && String(given[idAttribute]) === String(id);
    return isText ? { ...given, [idAttribute]: id } : given;
  }

  private isKnownAs(id: Id | null | undefined): boolean {
    return (
      String(id) === String(this.id) && (!id || Boolean(findInstance(this.constructor as ModelClass, id)))
    );
  }

  private identify(id: Id | null | undefined, isNew: boolean): void {
    if (id !== null && id !== undefined) {
      const holder = findInstance(this.constructor as ModelClass, id);
      if (isNew && holder && holder !== this) {
        throw new Error(`There is a ${this.constructor.name} with the id ${id} already: use findOrCreate`);
      }
      addInstance(this, id);
    }
    if (this.id !== undefined && String(this.id) !== String(id)) removeInstance(this, this.id);
  }

  private announce(id: Id): void {
    for (const owner of takeAwaiting(this, id)) (owner as Related).resolve();
  }

  private joinOthers(): void {
    for (const [name, { kind, reverse }] of Object.entries(relationsOf(this))) {
      const other = kind === 'one' && reverse && (this.attributes as Record<string, unknown>)[name];
      if (other instanceof RelationalModel) other.join(reverse!, this);
    }
  }

  private relateOne(
    name: string,
    relation: Relation,
    value: unknown,
    { parse }: FindOptions,
  ): AnyModel | null {
    const items = this.take(name, relation, value === null || value === undefined ? [] : [value]);
    const type = relatedClass(relation) as typeof RelationalModel | undefined;
    return items.length ? type!.findOrCreate(items[0]!, { parse }) : null;
  }

  private relateMany(name: string, relation: Relation, value: unknown, options: FindOptions): Collection {
    if (value instanceof Collection) return this.adopt(value, relation);
    const list = this.list(name);
    const items = Array.isArray(value) ? value : value === null || value === undefined ? [] : [value];
    const { parse, silent } = options;
    const models = this.take(name, relation, items).map((item) => list._prepareModel(item, { parse }));
    list.set(models, { silent });
    return list;
  }

  /** What there can be models for now; the relation keeps the rest until it can be resolved. */
  private take(name: string, relation: Relation, items: readonly unknown[]): object[] {
    const type = relatedClass(relation) as typeof RelationalModel | undefined;
    const ready: object[] = [];
    const missing: (Id | object)[] = [];
    for (const item of items as (Id | object)[]) {
      const model = item instanceof Model ? item : type && (isId(item) ? type.find(item) : item);
      if (model) ready.push(model);
      else missing.push(item);
    }
    if (missing.length === 0) {
      this.unresolved?.delete(name);
      return ready;
    }
    (this.unresolved ??= new Map()).set(name, missing);
    if (type) {
      for (const id of missing) awaitInstance(type, id as Id, this);
    } else {
      const target = relation.target as string;
      awaitingClass.set(target, (awaitingClass.get(target) ?? new Set()).add(this));
    }
    return ready;
  }

  /** The list of a has-many relation, made when it is first needed. */
  private list(name: string): Collection {
    const attributes = this.attributes as Record<string, unknown>;
    const relation = relationsOf(this)[name]!;
    const type = relatedClass(relation);
    const list = attributes[name] as Collection | undefined;
    if (list) return list;
    const made = relation.list ? new relation.list([], {}) : new Collection([], type && { model: type });
    attributes[name] = this.adopt(made, relation);
    return made;
  }

  /** Makes the models of a list know this one, when the relation has another side. */
  private adopt(list: Collection, { reverse }: Relation): Collection {
    if (!reverse || list.relation?.owner === this) return list;
    list.relation = {
      owner: this,
      joined: (model) => (model as Related).join(reverse, this),
      left: (model) => (model as Related).part(reverse, this),
    };
    for (const model of list) list.relation.joined(model);
    return list;
  }

  /** Follows the other side of a relation, which now holds this model. */
  join(name: string, other: AnyModel): void {
    const relation = relationsOf(this)[name];
    if (!relation) throw new Error(`${this.constructor.name} has no relation "${name}"`);
    if (relation.kind === 'one') {
      if ((this.attributes as Record<string, unknown>)[name] !== other) this.write({ [name]: other });
    } else if (!this.list(name).get(other.cid)) {
      this.list(name).add(other);
    }
  }

  /** Follows the other side of a relation, which let this model go. */
  part(name: string, other: AnyModel): void {
    const value = (this.attributes as Record<string, unknown>)[name];
    if (value === other) this.write({ [name]: null });
    else if (value instanceof Collection) value.remove(other);
  }

  private relationJson(name: string, relation: Relation, value: unknown, options?: JsonOptions): unknown {
    const { json: mode = true, kind } = relation;
    if (mode === false) return undefined;
    // While a save waits for its answer, the attributes hold what the caller gave.
    if (value && !(value instanceof Collection) && !(value instanceof Model)) return value;
    const read = (model: AnyModel): unknown => {
      if (mode === true) return model.toJSON(options);
      if (typeof mode === 'string') return model.get(mode);
      return Object.fromEntries((mode as readonly string[]).map((key) => [key, model.get(key)]));
    };
    const kept = (this.unresolved?.get(name) ?? []).flatMap((item): unknown[] => {
      if (mode === 'id') return [isId(item) ? item : (item as { id?: Id }).id];
      return isId(item) ? [] : [item];
    });
    if (kind === 'many') return [...((value as Collection | undefined)?.map(read) ?? []), ...kept];
    return value ? read(value as AnyModel) : (kept[0] ?? null);
  }
}
