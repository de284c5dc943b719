import { lazy, type Lazy } from './lazy';

export type Loader = () => Promise<object>;

/*
 * What is named by its id: screens, state modules, stores, helpers. A module's id is its path under this
 * application's root; finding them by pattern means that a new file needs no entry in a list. Every page loads this
 * table, so what is seldom asked for stands in `other-modules`.
 */
const files = import.meta.glob(
  [
    '../**/*.ts',
    '../**/*.vue',
    '!../**/*.test.ts',
    '!../**/*.d.ts',
    '!../ui/**',
    '!../corvex/models/**',
    '!../corvex/collections/**',
    '!../fenwold/docs/*/**',
    // What every page starts with is there already.
    '!../*.ts',
    '!./*.ts',
    '!./mvc/**',
    '!./navigation/**',
    '!./shell/**',
    '!./start/**',
  ],
  {},
) as Record<string, Loader>;

const loaders = new Map<string, Loader>();

function add(found: Record<string, Loader>): void {
  for (const [file, load] of Object.entries(found)) {
    const path = file.startsWith('./') ? `lib/${file.slice(2)}` : file.slice(3);
    loaders.set(path.replace(/\.(ts|vue|md)$/, ''), load);
  }
}
add(files);

/** An application names what its callers may ask for by a text: what classic pages show, what the server sends. */
export function registerModules(catalogue: Record<string, Lazy<unknown>>): void {
  for (const [id, load] of Object.entries(catalogue))
    loaders.set(id, async () => ({ default: await load() }));
}

/** The ids under which a module may be asked for, beside its path. */
function candidates(id: string): string[] {
  const bare = id
    .replace(/^\//, '')
    .replace(/--module$/, '')
    .replace(/^v!/, '');
  if (id.endsWith('--module')) {
    // The main application shows the portal's states too.
    return [APP_NAME, 'harrowby'].map((application) => `fenwold/${application}/state-modules/${bare}`);
  }
  return [
    // The whole widget kit, as classic pages ask for it.
    bare === 'UI' ? 'ui/ui' : bare,
    `fenwold/${bare}`,
    `lib/helpers/${bare}`,
    `corvex/helpers/${bare}`,
    `corvex/components/${bare}`,
  ];
}

function find(id: string): Loader | undefined {
  for (const candidate of candidates(id)) {
    const loader = loaders.get(candidate);
    if (loader) return loader;
  }
  return undefined;
}

async function findAnywhere(id: string): Promise<Loader | undefined> {
  const loader = find(id);
  if (loader) return loader;
  add((await import('./other-modules')).default);
  return find(id);
}

/** Whether a screen exists: menus offer only what can be opened. */
export function hasModule(id: string): boolean {
  return find(id) !== undefined;
}

/** Asks for a module that is about to be needed. A failure is left to whoever then loads it. */
export function preloadModule(id: string | undefined): void {
  if (id) find(id)?.().catch(() => {});
}

/** Loads a module by its id and answers its value, which is its default export. */
export async function loadModule<T = unknown>(id: string): Promise<T> {
  const load = await findAnywhere(id);
  if (!load) throw new Error(`There is no module "${id}"`);
  return (await lazy(load)()) as T;
}
