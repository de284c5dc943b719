/**
 * Modules by their ids, for callers that have nothing but a text: the start of an application, its state graph, the
 * bridges of classic pages. All other code imports what it knows, plainly or through `lazy`.
 */
import { lazy, type Lazy } from './lazy';

/** A module's id is its path under this application's root, without its ending. */
const loaders = new Map<string, Lazy<unknown>>(
  Object.entries(
    import.meta.glob<object>([
      '../fenwold/*/{main,state_definition,build-dependencies}.ts',
      '../fenwold/*/state-modules/*.ts',
      '!**/*.test.ts',
    ]),
  ).map(([file, load]) => [file.slice('../'.length, -'.ts'.length), lazy(load)]),
);

/** Names further modules that may be asked for by a text, such as the views that classic pages show. */
export function registerModules(catalogue: Record<string, Lazy<unknown>>): void {
  for (const [id, load] of Object.entries(catalogue)) loaders.set(id, load);
}

/** The ids under which a module may be asked for, beside its path. */
function candidates(id: string): string[] {
  const bare = id.replace(/^(\/|v!)|--module$/g, '');
  if (id.endsWith('--module')) {
    // The main application shows the portal's states too.
    return [APP_NAME, 'harrowby'].map((application) => `fenwold/${application}/state-modules/${bare}`);
  }
  return ['', 'fenwold/', 'lib/helpers/', 'corvex/helpers/', 'corvex/components/'].map(
    (folder) => folder + bare,
  );
}

const find = (id: string) => loaders.get(candidates(id).find((candidate) => loaders.has(candidate)) ?? id);

/** Asks for a module that is about to be needed. A failure is left to whoever then loads it. */
export function preloadModule(id: string | undefined): void {
  if (id) find(id)?.preload();
}

/** Loads a module by its id and answers its value, which is its default export. */
export async function loadModule<T = unknown>(id: string): Promise<T> {
  const load = find(id);
  if (!load) throw new Error(`There is no module "${id}"`);
  return (await load()) as T;
}
