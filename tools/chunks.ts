import type { Rolldown } from 'vite';

type Group = Rolldown.CodeSplittingGroup;
type NameFunction = Extract<Group['name'], (...given: never[]) => unknown>;
type Graph = Parameters<NameFunction>[1];

/** Where the first page of the portal starts, which is to come quickly. */
const STARTS = ['main.ts', 'states.ts', 'fenwold/harrowby/main.ts', 'fenwold/harrowby/state_definition.ts'];

/** These act as soon as they are loaded; other applications share what they import. */
const OWN_STARTS = ['main.ts', 'fenwold/harrowby/main.ts', 'fenwold/harrowby/router_harrowby.ts'];

/**
 * What the portal's start imports comes in two files: the portal's own code, and what other applications share. Each
 * hop from file to file would be one more wait.
 */
export function startChunks(root: string): Group[] {
  const isPortal = (id: string) => id.startsWith(`${root}/fenwold/`);
  let needed: Set<string> | undefined;

  const collect = (graph: Graph) => {
    const found = new Set<string>();
    const add = (id: string) => {
      const module = found.has(id) ? undefined : graph.getModuleInfo(id);
      if (!module) return;
      found.add(id);
      module.importedIds.forEach(add);
    };
    for (const start of STARTS) add(`${root}/${start}`);
    for (const start of OWN_STARTS) found.delete(`${root}/${start}`);
    return found;
  };
  const group = (name: string, priority: number, test: (id: string) => boolean): Group => ({
    name: (id, graph) => (test(id) && (needed ??= collect(graph)).has(id) ? name : null),
    debugName: name,
    priority,
  });
  return [group('core', 2, (id) => !isPortal(id)), group('harrowby', 1, isPortal)];
}
