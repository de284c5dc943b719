import type { AnyModel, Id } from 'backbone';

type Type = abstract new (...args: never[]) => AnyModel;

/** The instances of a class and its subclasses, and who waits for one that isn't there yet. */
class Instances {
  readonly models = new Map<string, AnyModel>();
  readonly awaited = new Map<string, Set<AnyModel>>();
}

const lines = new WeakMap<object, Instances[]>();

/** The instances of a class, then those of the classes that it extends. */
function lineOf(type: object): Instances[] {
  let line = lines.get(type);
  if (!line) {
    const parent = Object.getPrototypeOf(type) as object;
    line = Object.hasOwn(parent, 'isRelational') ? [new Instances()] : [new Instances(), ...lineOf(parent)];
    lines.set(type, line);
  }
  return line;
}

/**
 * The one instance of a class with this id. An instance of a subclass counts, and so does one of a class that this
 * one extends: a widget that was first met without its kind stays the same widget.
 */
export function findInstance(type: Type, id: Id): AnyModel | undefined {
  const key = String(id);
  const [own, ...others] = lineOf(type);
  const model = own!.models.get(key);
  if (model) return model;
  for (const { models } of others) {
    const relative = models.get(key);
    if (relative && type.prototype instanceof relative.constructor) return relative;
  }
  return undefined;
}

export const idsOfInstances = (type: Type) => new Set(lineOf(type)[0]!.models.keys());

export function addInstance(model: AnyModel, id: Id): void {
  for (const { models } of lineOf(model.constructor)) {
    if (!models.has(String(id))) models.set(String(id), model);
  }
}

export function removeInstance(model: AnyModel, id: Id): void {
  for (const { models } of lineOf(model.constructor)) {
    if (models.get(String(id)) === model) models.delete(String(id));
  }
}

const deleted = new Set<string>();
const nameOf = (type: string | undefined, id: Id) => `${type}/${id}`;

/** The server has deleted it. */
export function noteDeletion(model: AnyModel, id: Id): void {
  removeInstance(model, id);
  deleted.add(nameOf((model.constructor as { type?: string }).type, id));
}

/** Whether this page has deleted the item with this type and id. */
export const isDeleted = (type: string, id: Id | null | undefined) =>
  id !== null && id !== undefined && deleted.has(nameOf(type, id));

export function awaitInstance(type: Type, id: Id, owner: AnyModel): void {
  const { awaited } = lineOf(type)[0]!;
  const owners = awaited.get(String(id)) ?? new Set();
  awaited.set(String(id), owners.add(owner));
}

/** The models that waited for this one; they don't any more. */
export function takeAwaiting(model: AnyModel, id: Id): Set<AnyModel> {
  const owners = new Set<AnyModel>();
  for (const { awaited } of lineOf(model.constructor)) {
    for (const owner of awaited.get(String(id)) ?? []) owners.add(owner);
    awaited.delete(String(id));
  }
  return owners;
}
