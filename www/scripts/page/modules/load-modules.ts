import { tellFailure } from '@classic/dialogs/tell-failure';
import { T } from '@classic/shell/labels';
import { hasUnit, loadUnit } from '@classic/shell/loader';
import { getModuleRight } from '@classic/shell/settings';
import { Module, type ModuleOptions } from './module';
import { modules } from '@classic/page/sections';

type ModuleClass = new (administered: string[]) => Module;

const classes = new Map<string, ModuleClass>();

const isModuleClass = (value: unknown): value is ModuleClass =>
  typeof value === 'function' && value.prototype instanceof Module;

/** The class of the module "users" is the one that the unit "qivModuleUsers" publishes. */
async function loadClass(key: string): Promise<void> {
  const unit = `qivModule${key.charAt(0).toUpperCase()}${key.slice(1)}`;
  const found = hasUnit(unit) && Object.values(await loadUnit(unit)).find(isModuleClass);
  // The class of the expert search serves the server's scripts; its module is a plain one.
  if (found && key !== 'kennet') classes.set(key, found);
}

const section = (mod: string, key: string) => ({
  text: T(`${mod}_section_${key}`),
  url: `mod=${mod}&section=${key}`,
});

/** The modules that need no class. */
function plainOptions(key: string): Omit<ModuleOptions, 'key'> {
  switch (key) {
    case 'kdbm':
      return { sections: { kdbs: section(key, 'kdbs'), gis: section(key, 'gis') } };
    case 'stats':
      return {
        sections: {
          stats: { text: T('stats_section_activity'), url: 'mod=stats', isSplitted: true },
          tasklog: { ...section(key, 'tasklog'), separator: true, isSplitted: false },
        },
      };
    case 'setup':
      return {
        isSplitted: false,
        sections: {
          install: section(key, 'install'),
          config: section(key, 'config'),
          update: section(key, 'update'),
          diagnose: { ...section(key, 'diagnose'), isSplitted: true },
        },
      };
    default:
      return { sections: {}, isSplitted: key === 'tags' || key === 'accounts' };
  }
}

/** A new module of that key, once `loadModules` has loaded its class. */
export function createModule(key: string, administered: string[] = []): Module {
  const Class = classes.get(key);
  return Class ? new Class(administered) : new Module({ key, ...plainOptions(key) });
}

/** Makes the modules that the user may open: those with tabs, the administration of the others, and his tools. */
export async function loadModules(publics: string[], admins: string[], callback?: () => void): Promise<void> {
  const mayOpen = (key: string) => getModuleRight(key, 'access');
  const administered = admins.filter(mayOpen);
  const tabs = [...publics.filter(mayOpen), ...(administered.length > 0 ? ['admin'] : []), 'tools'];
  const failed = new Set<string>();
  // One that can't be loaded doesn't take the others with it.
  const load = (key: string) =>
    loadClass(key).catch((error: unknown) => {
      failed.add(key);
      tellFailure(error);
    });
  await Promise.all([...tabs, ...administered].map(load));
  const isLoaded = (key: string) => !failed.has(key);
  for (const key of tabs.filter(isLoaded)) modules[key] = createModule(key, administered.filter(isLoaded));
  callback?.();
}
