import { MnObject } from '@/lib/mvc';

type Key<S> = keyof S & string;

/** A value that follows from others, and is worked out again whenever one of them changes. */
interface Rule<S extends object, K extends Key<S> = Key<S>> {
  depends: readonly Key<S>[];
  get(state: S): S[K];
}

export type Computed<S extends object> = { [K in Key<S>]?: Rule<S, K> };

/**
 * The named values that a widget shows. Every change is told as "change:<name>" with the state, the new value and
 * the one before; `silent` changes are not told, as when a widget reads its own markup.
 */
export class WidgetState<S extends object = Record<string, unknown>> extends MnObject {
  declare readonly values: S;
  declare private readonly rules: [Key<S>, Rule<S>][];

  constructor(values: S, computed: Computed<S> = {}) {
    super();
    Object.assign(this, { values: { ...values }, rules: Object.entries(computed) });
    this.follow(new Set(this.rules.flatMap(([, rule]) => rule.depends)));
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
    this.follow(changed);
    if (options?.silent) return this;
    for (const name of changed) this.trigger(`change:${name}`, this, this.values[name], previous[name]);
    if (changed.size) this.trigger('change', this);
    return this;
  }

  /** Works out what depends on the changed values, and adds it to them. */
  private follow(changed: Set<Key<S>>): void {
    // A set also visits what is added while it is walked, even once more: values that follow from computed ones are
    // reached too.
    for (const name of changed) {
      for (const [follower, rule] of this.rules) {
        if (!rule.depends.includes(name)) continue;
        const value = rule.get(this.values);
        if (value === this.values[follower]) continue;
        this.values[follower] = value;
        changed.delete(follower);
        changed.add(follower);
      }
    }
  }
}
