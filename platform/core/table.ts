import { asText } from './form';

export interface Row {
  id: string;
}

/** What an item is called; comments and the like have no name. */
export function titleOf(row: object): string {
  const { name, title, value } = row as Record<string, unknown>;
  return asText(name ?? title ?? value);
}

/** The items of one resource, by id and in their order of creation. */
export class Table<R extends Row> {
  private readonly rows: Map<string, R>;
  /** What was deleted, so that whoever still asks for it can be told what it was. */
  private readonly deleted = new Map<string, R>();
  private lastNumber: number;

  constructor(rows: Iterable<R>) {
    this.rows = new Map([...rows].map((row) => [row.id, row]));
    this.lastNumber = Math.max(0, ...[...this.rows.keys()].map(Number).filter(Number.isInteger));
  }

  get(id: string | null | undefined): R | undefined {
    return id == null ? undefined : this.rows.get(String(id));
  }

  getDeleted(id: string): R | undefined {
    return this.deleted.get(id);
  }

  all(): R[] {
    return [...this.rows.values()];
  }

  filter(test: (row: R) => boolean): R[] {
    return this.all().filter(test);
  }

  find(test: (row: R) => boolean): R | undefined {
    return this.all().find(test);
  }

  /** Adds a row under the next free number. */
  add(values: Omit<R, 'id'>): R {
    const row = { ...values, id: String(++this.lastNumber) } as R;
    this.rows.set(row.id, row);
    return row;
  }

  remove(id: string): void {
    const row = this.rows.get(id);
    if (row) this.deleted.set(id, row);
    this.rows.delete(id);
  }
}
