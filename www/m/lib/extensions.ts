/* The two doors for a server's own plain scripts, which can neither import nor call a class without `new`. */

// oxlint-disable-next-line typescript/no-explicit-any -- the only form in which a class can extend a given one
type Class = new (...args: any[]) => object;

/** A subclass with these members. They reach those of the base as `Base.prototype.name.call(this)`. */
export function extendClass<Base extends Class>(Parent: Base, members: object): Base {
  class Extension extends Parent {}
  Object.assign(Extension.prototype, members);
  return Extension;
}

type Factory = (...needed: unknown[]) => unknown;

/** The modules that a server's scripts define. A factory runs once, when its module is first asked for. */
export class Definitions {
  private readonly defined = new Map<string, { needs: readonly string[]; factory: Factory }>();
  private readonly values = new Map<string, Promise<unknown>>();

  /** `provide` answers what a script needs and no script has defined. */
  constructor(private readonly provide: (id: string) => unknown) {}

  readonly define = (id: string, needs: readonly string[], factory: Factory): void => {
    this.defined.set(id, { needs, factory });
  };

  has(id: string): boolean {
    return this.defined.has(id);
  }

  async load(id: string, askers: readonly string[] = []): Promise<unknown> {
    const definition = this.defined.get(id);
    if (!definition) return this.provide(id);
    if (askers.includes(id)) throw new Error(`The module "${id}" needs itself`);
    let value = this.values.get(id);
    if (!value) {
      const needed = definition.needs.map((need) => this.load(need, [...askers, id]));
      value = Promise.all(needed).then((values) => definition.factory(...values));
      value.catch(() => this.values.delete(id));
      this.values.set(id, value);
    }
    return value;
  }
}
