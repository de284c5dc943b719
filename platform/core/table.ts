export interface Row {
  id: string;
}

/** The items of one resource, by id and in their order of creation. */
export class Table<R extends Row> {
  private readonly rows: Map<string, R>;
  private lastNumber: number;

  constructor(rows: Iterable<R>) {
    this.rows = new Map([...rows].map((row) => [row.id, row]));
    this.lastNumber = Math.max(0, ...[...this.rows.keys()].map(Number).filter(Number.isInteger));
  }

  get(id: string | null | undefined): R | undefined {
    return id == null ? undefined : this.rows.get(String(id));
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
    this.rows.delete(id);
  }
}
