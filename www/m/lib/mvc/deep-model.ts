import type { Given, JsonOptions, RequestOptions, SetOptions } from 'backbone';
import { Collection } from './collection';
import { Model } from './model';
import { RelationalModel } from './relational-model';

type Values = Record<string, unknown>;

const isRecord = (value: unknown): value is Values =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

/** A copy that can be edited: records and lists are new, the models that they hold are the same. */
function copy(value: unknown): unknown {
  if (value instanceof Collection) return new Collection(value.models, { model: value.model });
  if (Array.isArray(value)) return value.map(copy);
  if (isRecord(value))
    return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, copy(item)]));
  return value;
}

function read(values: unknown, path: readonly string[]): unknown {
  return path.reduce<unknown>((value, key) => (isRecord(value) ? value[key] : undefined), values);
}

/** The record with another value under the path; records on the way are copied, so that a change is seen. */
function written(values: unknown, [key, ...rest]: readonly string[], value: unknown): Values {
  const record = isRecord(values) ? values : {};
  return { ...record, [key!]: rest.length ? written(record[key!], rest, value) : value };
}

/**
 * A working copy of a model, whose nested values are read and written by dotted names ("options.color"): a wizard
 * changes it freely and saves what was changed to the original.
 */
export class DeepModel<A extends object = Values> extends Model<A> {
  /** The model that this one was copied from. */
  declare originalModel?: Model;

  static copyOf<A extends object>(original: Model<A>): DeepModel<A> {
    const model = new DeepModel<A>(copy(original.attributes) as Given<A>);
    model.originalModel = original as unknown as Model;
    model.options = original.options;
    return model;
  }

  get<K extends keyof A & string>(name: K): A[K];
  get(name: string): unknown;
  get(name: string): unknown {
    return name.includes('.') ? read(this.attributes, name.split('.')) : super.get(name as keyof A & string);
  }

  set<K extends keyof A & string>(name: K, value: Given<A>[K], options?: SetOptions): this;
  set(name: string, value: unknown, options?: SetOptions): this;
  set(attributes: Given<A> | Values, options?: SetOptions): this;
  set(name: string | object, value?: unknown, options?: SetOptions): this {
    return super.set(name as never, value as never, options);
  }

  protected write(attributes: object, options: SetOptions = {}): this {
    const deep = Object.entries(attributes).filter(([name]) => name.includes('.'));
    if (!deep.length) return super.write(attributes, options);
    const values = Object.fromEntries(Object.entries(attributes).filter(([name]) => !name.includes('.')));
    const before = deep.map(([name]) => this.get(name));
    for (const [name, value] of deep) {
      const [key, ...rest] = name.split('.') as [string, ...string[]];
      const record = Object.hasOwn(values, key) ? values[key] : (this.attributes as Values)[key];
      values[key] = written(record, rest, options.unset ? undefined : value);
    }
    const result = super.write(values, { ...options, unset: false });
    deep.forEach(([name], index) => {
      const value = this.get(name);
      if (!options.silent && value !== before[index]) this.trigger(`change:${name}`, this, value, options);
    });
    return result;
  }

  /** The form in which the original would be sent: related models as its relations have them. */
  toJSON(options?: JsonOptions): Record<string, unknown> {
    const json = super.toJSON(options);
    return this.originalModel instanceof RelationalModel
      ? this.originalModel.relationsToJson(json, options)
      : json;
  }

  url(options?: object): string {
    return this.originalModel?.url(options) ?? super.url(options);
  }

  actions(options: RequestOptions) {
    return this.originalModel?.actions(options) ?? super.actions(options);
  }
}
