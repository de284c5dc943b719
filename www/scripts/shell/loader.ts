import { Definitions } from '@/lib/extensions';
import { lazy } from '@/lib/lazy';
import { loadScript } from './scripts';
import { publish } from './publish';

/** A unit of the server's own: a plain script, and the units that come before it. */
interface ScriptUnit {
  path: string;
  requires?: string[];
}

export interface LoaderConfig {
  groups?: Record<string, { base?: string; modules?: Record<string, ScriptUnit> }>;
}

const files = import.meta.glob<{ default: object }>(['../units/*.ts', '!../units/*.test.ts']);

/** How each unit is loaded, by its name. It answers the names that the unit gives to the page. */
const units = new Map<string, () => Promise<object>>(
  Object.entries(files).map(([path, load]) => [/([\w-]+)\.ts$/.exec(path)![1]!, lazy(load)]),
);

export const hasUnit = (name: string) => units.has(name);

/** For names that come from the server; code that knows what it needs imports it. */
export async function loadUnit(name: string): Promise<object> {
  const load = units.get(name);
  if (!load) throw new Error(`There is no classic unit "${name}"`);
  return load();
}

export const loadUnits = (names: readonly string[]) => Promise.all(names.map(loadUnit));

const definitions = new Definitions(loadUnit);

/** A script of the server's says what its unit needs; the names that its factory answers go to the page. */
export const define = definitions.define;

/** Makes the server's own scripts known as units. They can't take the place of ours. */
export function applyConfig({ groups = {} }: LoaderConfig): void {
  for (const { base = '', modules = {} } of Object.values(groups)) {
    for (const [name, { path, requires = [] }] of Object.entries(modules)) {
      if (units.has(name)) continue;
      units.set(name, async () => {
        await loadUnits(requires);
        await loadScript(base + path);
        return definitions.has(name) ? publish(Object(await definitions.load(name))) : {};
      });
    }
  }
}
