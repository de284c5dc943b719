/*
 * Loads every module that the applications' state definitions name, so that an id leading nowhere
 * fails here.
 */
import { expect, it } from 'vitest';
import { loadModule } from './modules';
import type { RoutingDefinitionGraph } from './navigation/definitions';

const graphs = import.meta.glob<{ default?: RoutingDefinitionGraph }>('../fenwold/*/state_definition.ts');

it.each(Object.keys(graphs))(
  'loads every module that %s names',
  async (file) => {
    // Ids that end in "--module" are looked up under APP_NAME, so it is set before loading. Index
    // 2 of the path is the application's folder.
    globalThis.APP_NAME = file.split('/')[2]!;
    const states = Object.values((await graphs[file]!()).default ?? {});
    for (const id of states.flatMap(({ module }) => module ?? []))
      expect(await loadModule(id), id).toBeTypeOf('function');
  },
  120_000,
);

it("rejects an id that isn't known", async () => {
  await expect(loadModule('corvex/nothing')).rejects.toThrow('There is no module "corvex/nothing"');
});
