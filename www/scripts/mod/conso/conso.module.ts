/*
 * Chooses which of two sections fills the panes and loads its code on demand. A request leads to
 * the section's panes, then to the import, and last to a section object that draws its content
 * before its menu. The current section is remembered for requests that name none.
 */
import { T } from '@classic/shell/labels';
import { loadInto } from '@classic/shell/markup/waiting';
import { Module } from '@classic/page/modules/module';
import type { NavigationRequest } from '@classic/page/sections';
import { lazy } from '@/lib/lazy';

const loadMain = lazy(() => import('./main-section'));
const loadGroups = lazy(() => import('./group-section'));

/** What is published in the groups, and the groups. The server draws the page of one group or conversation. */
export class ConsoModule extends Module {
  static readonly NAME = 'ConsoModule';

  constructor() {
    super({
      key: 'conso',
      sections: {
        main: { text: T('conso_main_section'), separator: true },
        group: { text: T('conso_group_section'), separator: true },
      },
    });
    this.currentSection = 'main';
  }

  display(request: NavigationRequest = {}, initial = false): boolean | void {
    const section = request.section ?? this.currentSection;
    // An unknown section goes to the parent class and leaves currentSection alone. An empty one
    // passes and is shown as main.
    if (section && section !== 'main' && section !== 'group') return super.display(request, initial);
    this.currentSection = section;
    const { view, access, type } = request;
    const choice = section === 'main' && access ? { view, access, type } : {};
    const panes = this.enter({ mod: this.key, section: section || 'main', ...choice });
    void loadInto(panes.right, async (owner) => {
      const Section = await (section === 'group' ? loadGroups() : loadMain());
      // The import takes time; if the pane has changed hands meanwhile, drawing would overwrite
      // its new content.
      if (owner.hasEnded) return;
      const shown = new Section(panes, request);
      shown.IHContent();
      shown.IHMenu();
    });
    return true;
  }
}
