import { Consts } from '@/consts';
import type { Role } from './core/roles';

export type Right = 'access' | 'view' | 'add' | 'edit' | 'delete' | 'admin';

/** The modules that rights are given for: those of the front-end, then those that only classic screens test. */
const MODULES = Object.entries(Consts)
  .flatMap(([name, value]) => (name.startsWith('MODULE_') ? [String(value)] : []))
  .concat('cairn', 'conso', 'main', 'monitoring', 'nlyz', 'share', 'sources', 'stats', 'tools', 'users')
  .concat('accounts', 'bouquets', 'data', 'kennet', 'plan', 'setup', 'tags');

/** What only an administrator may enter. */
const ADMINISTRATION = new Set([
  'accounts',
  'kdbm',
  'monitoring',
  'plan',
  'setup',
  'stats',
  'tools',
  'users',
]);

const RIGHTS: Record<Role, Right[]> = {
  reader: ['access', 'view'],
  editor: ['access', 'view', 'add', 'edit', 'delete'],
  admin: ['access', 'view', 'add', 'edit', 'delete', 'admin'],
};

/** Readers contribute documents and entities. */
const OPEN_TO_CONTRIBUTIONS = new Set<string>([Consts.MODULE_DIFF, Consts.MODULE_ONTO]);

/** The rights of a role, module by module. */
export function rightsOf(role: Role): Record<string, Record<Right, boolean>> {
  return Object.fromEntries(
    MODULES.map((module) => {
      const granted = role !== 'admin' && ADMINISTRATION.has(module) ? [] : RIGHTS[role];
      const rights = RIGHTS.admin.map((right) => [
        right,
        granted.includes(right) || (right === 'add' && OPEN_TO_CONTRIBUTIONS.has(module)),
      ]);
      return [module, Object.fromEntries(rights) as Record<Right, boolean>];
    }),
  );
}
