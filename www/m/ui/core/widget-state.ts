import { MnObject } from '@/lib/mvc';

type Key<S> = keyof S & string;

/** A value that follows from others, and is worked out again whenever one of them changes. */
export type Computed<S extends object> = {
  [K in Key<S>]?: { depends: readonly Key<S>[]; get(state: S): S[K] };
};

/**
 * The named values that a widget shows. Every change is told as "change:<name>" with the state, the new value and
 * the one before; `silent` changes are not told, as when a widget reads its own markup.
 */
export class WidgetState<S extends object = Record<string, unknown>> extends MnObject {
  declare readonly values: S;
  declare private readonly computed: Computed<S>;

  constructor(values: S, computed: Computed<S> = {}) {
    super();
    Object.assign(this, { values: { ...values }, computed });
    for (const name of Object.keys(computed) as Key<S>[]) this.compute(name);
  }

  get<K extends Key<S>>(name: K): S[K] {
    return this.values[name];
  }

  set<K extends Key<S>>(name: K, value: S[K], options?: { silent?: boolean }): this;
  set(values: Partial<S>, options?: { silent?: boolean }): this;
  set(...args: [Key<S>, unknown, { silent?: boolean }?] | [Partial<S>, { silent?: boolean }?]): this {
    const [values, options] =
      typeof args[0] === 'string'
        ? [{ [args[0]]: args[1] } as Partial<S>, args[2]]
        : [args[0], args[1] as { silent?: boolean } | undefined];

    const previous = { ...this.values };
    const changed = new Set<Key<S>>();
    for (const name of Object.keys(values) as Key<S>[]) {
      if (this.values[name] === values[name]) continue;
      this.values[name] = values[name]!;
      changed.add(name);
    }
    // A set also visits what is added while it is walked: values computed from computed ones follow.
    for (const name of changed) {
      for (const [follower, rule] of Object.entries(this.computed) as [Key<S>, { depends: Key<S>[] }][]) {
        if (rule.depends.includes(name) && this.compute(follower)) changed.add(follower);
      }
    }
    if (options?.silent) return this;
    for (const name of changed) this.trigger(`change:${name}`, this, this.values[name], previous[name]);
    if (changed.size) this.trigger('change', this);
    return this;
  }

  private compute(name: Key<S>): boolean {
    const value = this.computed[name]!.get(this.values);
    if (value === this.values[name]) return false;
    this.values[name] = value;
    return true;
  }
}
