import type { Definition, Endpoint, ResourceName, Resources } from './resource';
import { Table, type Row } from './table';
import type { World } from '../data/world';

/** All that one running platform knows: the sample world, and the tables made from it when first asked for. */
export class Data {
  private readonly definitions = new Map<string, object>();
  private readonly tables = new Map<string, object>();

  constructor(
    readonly world: World,
    endpoints: Endpoint[],
    private readonly crowded: readonly ResourceName[] = [],
  ) {
    for (const { name, definition } of endpoints)
      if (name && definition) this.definitions.set(name, definition);
  }

  definition<Name extends ResourceName>(name: Name): Definition<Resources[Name]> {
    const definition = this.definitions.get(name);
    if (!definition) throw new Error(`There is no resource ${name} in platform/rest.`);
    return definition as Definition<Resources[Name]>;
  }

  table<Name extends ResourceName>(name: Name): Table<Resources[Name]> {
    let table = this.tables.get(name);
    if (!table) {
      // Rows are copied, so that a change never reaches the world that other tables start from.
      const made = new Table(structuredClone(this.definition(name).rows(this.world)));
      if (this.crowded.includes(name)) fill(made);
      table = made;
      this.tables.set(name, table);
    }
    return table as Table<Resources[Name]>;
  }
}

/** More rows than any page has room for. */
const CROWD = 200;

/** Copies all rows, so that whatever part of them somebody sees grows alike. */
function fill(table: Table<Row>): void {
  const rows = table.all();
  do {
    for (const { id: _id, ...values } of structuredClone(rows)) table.add(values);
  } while (table.all().length < CROWD);
}
