import type { AnyModel } from 'backbone';
import type { Collection } from './collection';
import { modelRegistry, type ModelClass } from './registry';

export type ListClass = new (models?: never[], options?: object) => Collection;

export interface RelationOptions {
  /** What the JSON holds of the related models: all (the default), one attribute, some, or nothing. */
  json?: boolean | string | readonly string[];
  /** The name in the JSON, when it isn't the attribute's own. */
  jsonKey?: string;
  /** The attribute of the related class that is the other side of this relation: each side follows the other. */
  reverse?: string;
}

export interface Relation extends RelationOptions {
  kind: 'one' | 'many';
  target: string | ModelClass;
  list?: ListClass;
}
export type Relations = Record<string, Relation>;

/** An attribute that holds one model, of a class or of the class with this registered name. */
export function one(target: string | ModelClass, options?: RelationOptions): Relation {
  return { kind: 'one', target, ...options };
}

/** An attribute that holds a list of models. */
export function many(
  target: string | ModelClass,
  options?: RelationOptions & { list?: ListClass },
): Relation {
  return { kind: 'many', target, ...options };
}

const tables = new WeakMap<object, Relations>();

export function relationsOf(model: AnyModel): Relations {
  return relationsOfClass(model.constructor);
}

export function relationsOfClass(type: object): Relations {
  let relations = tables.get(type);
  if (!relations) {
    relations = (type as { relations?(): Relations }).relations?.() ?? {};
    tables.set(type, relations);
  }
  return relations;
}

/** The related class, as soon as its module is loaded. */
export function relatedClass(relation: Relation): ModelClass | undefined {
  return typeof relation.target === 'string' ? modelRegistry.get(relation.target) : relation.target;
}
