import { T } from '@classic/shell/labels';
import { loadInto } from '@classic/shell/markup/waiting';
import { Module } from '@classic/page/modules/module';
import type { NavigationRequest } from '@classic/page/sections';
import { settings } from '@classic/shell/settings';
import { lazy } from '@/lib/lazy';
import type { NlyzExplorer } from './list/explorer';

const loadList = lazy(() => import('@classic/units/qivSNlyzExplorer'));

/** The analysis workbench: the open analyses, which the server draws, and the list of all, which we do. */
export class NlyzModule extends Module {
  static readonly NAME = 'NlyzModule';

  readonly sectionmod: { navigate?: NlyzExplorer } = {};

  constructor() {
    super({
      key: 'nlyz',
      isSplitted: false,
      sections: {
        nlyz_cur: { text: T('nlyz_cur'), url: 'mod=nlyz', separator: true },
        nlyz_list: { key: 'navigate', text: T('nlyz_list'), url: 'mod=nlyz&action=nlyzlist&dbmode=1' },
      },
    });
    this.currentSection = 'navigate';
  }

  display(): true | void {
    // That of another context would go on polling, and reload this one.
    settings.nlyzTab?.remove();
    if (this.currentSection !== 'navigate')
      return super.display({ section: 'nlyz_cur', url: 'section=nlyz_cur' });
    const { right } = this.enter({ mod: this.key, section: 'navigate' });
    void loadInto(right, async (owner) => {
      const { NlyzExplorer: Explorer } = await loadList();
      if (owner.hasEnded) return;
      this.sectionmod.navigate = new Explorer();
      this.sectionmod.navigate.IHContent(right);
    });
    return true;
  }

  /** There is one tab bar and one list at a time: another context may have taken them. */
  resume({ section }: NavigationRequest): void {
    this.currentSection = section ?? false;
    this.display();
  }

  /** An analysis that ends later must not bring the page back. Widgets go on hearing of it. */
  removeModule(): void {
    super.removeModule();
    settings.nlyzTab?.remove();
  }
}
