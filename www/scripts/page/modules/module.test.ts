import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { pageView } from '@classic/page/page-view';
import { settings } from '@classic/shell/settings';
import { restoreLastPlace } from './last-place';
import { loadModules } from './load-modules';
import { Module } from './module';
import { setCurrentModule } from '@classic/page/registry';
import { moduleInAdmin, modules, type NavigationRequest } from '@classic/page/sections';

const onclick = vi.fn();

beforeEach(() => void vi.spyOn(console, 'warn').mockImplementation(() => {}));
beforeAll(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const allowed = ['onto', 'users', 'setup', 'tags'].map((key) => [key, { _view: 1 }]);
  settings.perms = { modules: Object.fromEntries(allowed) };
  await loadModules(['kdbm', 'onto'], ['stats', 'users', 'setup', 'tags']);
  modules.coll = new Module({
    key: 'coll',
    sections: {
      wide: { text: '', isSplitted: false, subsections: { x: { key: 'x', text: '' } } },
      other: { key: 'own', text: '', url: 'mod=coll&view=own' },
      command: { text: '', url: 'mod=never', onclick, isCommand: true },
    },
  });
  pageView.render();
});

it('makes only the modules that the user may open', () => {
  expect(Object.keys(modules)).toEqual(['onto', 'admin', 'tools', 'coll']);
  expect(Object.keys(moduleInAdmin)).toEqual(['users', 'setup', 'tags']);
});

it.each<[NavigationRequest, string, string]>([
  [{ mod: 'coll' }, 'mod=coll', 'both'],
  [{ mod: 'coll', section: 'wide' }, 'mod=coll&section=wide', 'right'],
  [{ mod: 'coll', section: 'wide', sub_section: 'x' }, 'mod=coll&section=wide&action=x', 'right'],
  [{ mod: 'coll', section: 'own' }, 'mod=coll&view=own', 'both'],
  [{ mod: 'coll', section: 'none', url: escape('mod=other&id=a%20b') }, 'id=a%20b&mod=coll', 'both'],
  [{ mod: 'admin', section: 'tags' }, 'mod=tags', 'both'],
  [{ mod: 'admin', section: 'users', sub_section: 'groups' }, 'mod=users&section=groups', 'right'],
  [{ mod: 'setup', section: 'diagnose' }, 'mod=setup&section=diagnose', 'both'],
])('%o asks for %s', (request, query, panes) => {
  const asked = vi.spyOn(pageView, 'doRequest').mockReturnValue(true);
  setCurrentModule(request);
  expect(asked.mock.calls).toEqual([[query, panes, 'main', undefined]]);
});

it('ends the visit of a module when another one shows, not for a command', () => {
  vi.spyOn(pageView, 'doRequest').mockReturnValue(true);
  setCurrentModule({ mod: 'users' });
  const { visit } = moduleInAdmin.users!;
  setCurrentModule({ mod: 'coll', section: 'command' });
  expect([onclick.mock.contexts, visit.hasEnded, settings.publicCurrentModule]).toEqual([
    [modules.coll],
    false,
    'admin',
  ]);
  setCurrentModule({ mod: 'coll' });
  expect(visit.hasEnded).toBe(true);
});

it.each([
  ['{"mod":"tools"}', 'mod=onto'],
  ['{"mod":"admin"}', 'mod=onto'],
  ['{"mod":"admin","section":"tags"}', 'mod=tags'],
  ['{"mod":"coll","section":"command"}', 'mod=coll'],
])('begins at %s with a page', (path, query) => {
  const asked = vi.spyOn(pageView, 'doRequest').mockReturnValue(true);
  settings.last_path = path;
  restoreLastPlace();
  expect(asked.mock.calls.map(([given]) => given)).toEqual([query]);
});
