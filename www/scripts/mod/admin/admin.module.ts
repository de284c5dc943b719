/*
 * Creates the modules that the user may administer, registers them in the shared `moduleInAdmin`,
 * and lists them as sections of one tab. A request is then resolved to one of these modules and
 * passed on to it, except for the task log, which is loaded and drawn here.
 */
import { T } from '@classic/shell/labels';
import { loadInto } from '@classic/shell/markup/waiting';
import { createModule } from '@classic/page/modules/load-modules';
import { Module } from '@classic/page/modules/module';
import { moduleInAdmin, type NavigationRequest, type Section } from '@classic/page/sections';
import { getModuleRight } from '@classic/shell/settings';
import { lazy } from '@/lib/lazy';

const loadTaskLog = lazy(() => import('./task-log'));

const END_A_GROUP = ['tags', 'sources', 'hashtag', 'stats'];
const TASK_LOG = { mod: 'admin', section: 'stats', sub_section: 'tasklog' };

/** An administered module as a section: with a sub-menu, unless it has only one place. */
function sectionOf({ key, text, sections, isSplitted }: Module): Section {
  // A module with one section links straight to it. One with none has no `first` and so takes the
  // other branch, with an empty sub-menu.
  const [first, ...others] = Object.values(sections);
  return first && others.length === 0
    ? { key, text: first.text, url: first.url, subsections: false, isSplitted }
    : {
        key,
        text,
        url: `mod=${key}`,
        separator: END_A_GROUP.includes(key),
        subsections: sections,
        isSplitted,
      };
}

/** Gathers the modules of administration under one tab, and draws the task log itself. */
export class AdminModule extends Module {
  static readonly NAME = 'AdminModule';

  constructor(keys: string[]) {
    super({ key: 'admin', text: T('admin_module_name'), noclick: true, sections: {} });
    const administered = keys.filter((key) => getModuleRight(key, 'access')).map((key) => createModule(key));
    for (const module of administered) moduleInAdmin[module.key] = module;
    this.setSections(Object.fromEntries(administered.map((module) => [module.key, sectionOf(module)])));
    this.currentSection = 'main';
  }

  display(given: NavigationRequest = {}, initial = false): void {
    // `{ mod: 'admin', section: 'stats', sub_section: 'tasklog' }` becomes `{ mod: 'stats',
    // section: 'tasklog' }`, without any other fields. A module that isn't registered leaves the
    // page as it is.
    const request = given.mod === 'admin' ? { mod: given.section, section: given.sub_section } : given;
    const module = moduleInAdmin[request.mod ?? ''];
    if (!module) return;
    module.currentSection = request.section ?? false;
    if (request.mod === 'stats' && request.section === 'tasklog') this.showTaskLog();
    else module.display(request, initial);
  }

  private showTaskLog(): void {
    const { right } = this.enter(TASK_LOG, false);
    void loadInto(right, async () => {
      const TaskLog = await loadTaskLog();
      return new TaskLog().draw(TASK_LOG);
    });
  }
}
