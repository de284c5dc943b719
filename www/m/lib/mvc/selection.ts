import type { AnyCollection, AnyModel } from 'backbone';

/** What changed in a selection. */
export interface SelectionChange<M = AnyModel> {
  selected: M[];
  deselected: M[];
}

export interface SelectionOptions {
  /** Selecting a model deselects the one before. */
  single?: boolean;
}

/** The selections that hold a model, for each label under which it is selected. */
const holders = new WeakMap<AnyModel, Map<string, Set<Selection>>>();
const changed = new Set<Selection>();
let depth = 0;

/** Lets every collection announce its change once, however many models change. */
function together(change: () => void): void {
  depth++;
  try {
    change();
  } finally {
    depth--;
    if (depth === 0) {
      const selections = [...changed];
      changed.clear();
      for (const selection of selections) selection.announce();
    }
  }
}

export function isSelected(model: AnyModel, label: string): boolean {
  return holders.get(model)?.has(label) ?? false;
}

export function select(model: AnyModel, label: string): void {
  if (isSelected(model, label)) return;
  const labels = holders.get(model) ?? new Map<string, Set<Selection>>();
  holders.set(model, labels.set(label, new Set()));
  together(() => model.trigger(`selected:${label}`, model));
}

export function deselect(model: AnyModel, label: string): void {
  const selections = holders.get(model)?.get(label);
  if (!selections) return;
  holders.get(model)!.delete(label);
  together(() => {
    for (const selection of selections) selection.release(model);
    model.trigger(`deselected:${label}`, model);
  });
}

/**
 * The models of a collection that are selected under a label. The models carry the state, so two collections that
 * share models and label agree; a model that leaves its last collection loses it.
 */
export class Selection<M extends AnyModel = AnyModel> {
  private readonly picked = new Set<M>();
  private change: SelectionChange<M> = { selected: [], deselected: [] };

  constructor(
    private readonly collection: AnyCollection & Iterable<M>,
    readonly label: string,
    private readonly single = false,
  ) {
    for (const model of collection) this.meet(model);
    collection.on(`selected:${label}`, (model: M) => this.hold(model));
    collection.on('add', (model: M) => this.meet(model));
    collection.on('remove', (model: M) => this.leave([model]));
    collection.on('reset', (_: unknown, options: { previousModels: M[] }) => {
      this.leave(options.previousModels.filter((model) => !collection.get(model)));
      for (const model of collection) this.meet(model);
    });
  }

  get length(): number {
    return this.picked.size;
  }

  get models(): M[] {
    return [...this.picked];
  }

  has(model: M): boolean {
    return isSelected(model, this.label);
  }

  /** The one selected model of a single selection. */
  get model(): M | undefined {
    return this.models[0];
  }

  /** Selects models, also such that the collection doesn't hold now: those of another page, for instance. */
  select(models: M | Iterable<M>): void {
    together(() => {
      for (const model of Symbol.iterator in models ? models : [models]) {
        select(model, this.label);
        this.hold(model);
      }
    });
  }

  deselect(models: M | Iterable<M>): void {
    together(() => {
      for (const model of Symbol.iterator in models ? [...models] : [models]) deselect(model, this.label);
    });
  }

  selectAll(): void {
    this.select(this.collection);
  }

  deselectAll(): void {
    this.deselect(this.picked);
  }

  release(model: M): void {
    if (this.picked.delete(model)) this.note('deselected', model);
  }

  announce(): void {
    const change = this.change;
    this.change = { selected: [], deselected: [] };
    const all = this.length > 0 && [...this.collection].every((model) => this.picked.has(model));
    const state = all ? 'all' : this.length > 0 ? 'some' : 'none';
    this.collection.trigger(`select:${state}:${this.label}`, change, this.collection);
  }

  private meet(model: M): void {
    if (isSelected(model, this.label)) this.hold(model);
  }

  private hold(model: M): void {
    if (this.picked.has(model)) return;
    const others = this.single ? this.models : [];
    this.picked.add(model);
    holders
      .get(model)
      ?.get(this.label)
      ?.add(this as unknown as Selection);
    together(() => {
      this.note('selected', model);
      for (const other of others) deselect(other, this.label);
    });
  }

  private leave(models: readonly M[]): void {
    together(() => {
      for (const model of models) {
        if (!this.picked.has(model)) continue;
        const selections = holders.get(model)?.get(this.label);
        if (selections?.size === 1) {
          deselect(model, this.label);
        } else {
          selections?.delete(this as unknown as Selection);
          this.release(model);
        }
      }
    });
  }

  private note(kind: keyof SelectionChange, model: M): void {
    this.change[kind].push(model);
    together(() => changed.add(this as unknown as Selection));
  }
}
