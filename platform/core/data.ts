import type { Definition, Endpoint, ResourceName, Resources } from './resource';
import { Table } from './table';
import type { World } from '../data/world';

/** All that one running platform knows: the sample world, and the tables made from it when first asked for. */
export class Data {
  private readonly definitions = new Map<string, object>();
  private readonly tables = new Map<string, object>();

  constructor(
    readonly world: World,
    endpoints: Endpoint[],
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
      table = new Table(structuredClone(this.definition(name).rows(this.world)));
      this.tables.set(name, table);
    }
    return table as Table<Resources[Name]>;
  }
}
