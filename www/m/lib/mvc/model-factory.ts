import type { AnyModel } from 'backbone';
import type { ModelClass } from './registry';

interface FoundOrCreated {
  type?: string;
  findOrCreate?(item: object, options: { parse: true }): AnyModel;
}

/** Makes models of the server's items by their "@type". */
export class ModelFactory {
  readonly registeredModels = new Map<string, ModelClass>();
  private readonly made = new WeakMap<object, AnyModel>();

  /** A later class with the same type replaces the earlier one. */
  registerModel(model: ModelClass): void {
    const { type } = model as FoundOrCreated;
    if (type !== undefined) this.registeredModels.set(type, model);
  }

  /** The model of an answer's item, updated or new; nothing when its type has no class. */
  findOrCreate(item: unknown): AnyModel | undefined {
    if (typeof item !== 'object' || item === null) return undefined;
    const type = (item as { '@type'?: string })['@type'];
    const found = type === undefined ? undefined : (this.registeredModels.get(type) as FoundOrCreated);
    const model = found?.findOrCreate?.(item, { parse: true });
    if (model) this.made.set(item, model);
    return model;
  }

  createFromArray(items: readonly unknown[]): void {
    for (const item of items) this.findOrCreate(item);
  }

  /** The model that was made of this very record: a list needn't merge it a second time. */
  madeFrom(record: object): AnyModel | undefined {
    return this.made.get(record);
  }
}

export const modelFactory = new ModelFactory();
