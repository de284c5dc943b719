import { T } from '@classic/shell/labels';
import { loadInto } from '@classic/shell/markup/waiting';
import { Module } from '@classic/page/modules/module';
import type { NavigationRequest } from '@classic/page/sections';
import { pageView } from '@classic/page/page-view';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { settings } from '@classic/shell/settings';
import { lazy } from '@/lib/lazy';
import type { NlyzExplorer } from './list/explorer';
import { placeQuery } from './place';
import type { NlyzTab } from './tab-bar';

const loadList = lazy(() => import('@classic/units/qivSNlyzExplorer'));

/** The analysis workbench: the open analyses, which the server draws, and the list of all, which we do. */
export class NlyzModule extends Module {
  static readonly NAME = 'NlyzModule';

  readonly sectionmod: { navigate?: NlyzExplorer } = {};

  /** The open analyses of the page's other contexts, as they were left. */
  private readonly resting = new Map<string, NlyzTab>();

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
    hub.listen(ClassicEvents.ON_CONTEXT_CHANGED, (old) => {
      const bar = settings.nlyzTab;
      if (bar?.rest()) this.resting.set(old, bar);
      else bar?.remove();
    });
  }

  display(request: NavigationRequest = {}): true | void {
    const { analysis, view, criterion } = request;
    const place = analysis ? { analysis, view, criterion } : undefined;
    if (place) {
      this.currentSection = 'nlyz_cur';
      if (settings.nlyzTab?.goTo(place)) return;
    }
    // That of another context would go on polling, and reload this one.
    settings.nlyzTab?.remove();
    if (this.currentSection !== 'navigate') {
      super.display({ section: 'nlyz_cur', url: 'section=nlyz_cur' });
      // The bar begins there.
      if (place) pageView.setContextParams(placeQuery(place));
      return;
    }
    const { right } = this.enter({ mod: this.key, section: 'navigate' });
    void loadInto(right, async (owner) => {
      const { NlyzExplorer: Explorer } = await loadList();
      if (owner.hasEnded) return;
      this.sectionmod.navigate = new Explorer();
      this.sectionmod.navigate.IHContent(right);
    });
    return true;
  }

  /** There is one list at a time, which another context may have taken, and one criterion for each analysis. */
  resume(request: NavigationRequest): void {
    const { section } = request;
    this.currentSection = section ?? false;
    const context = String(pageView.getCurrentContextId());
    const bar = this.resting.get(context);
    this.resting.delete(context);
    if (section === 'navigate' || !(settings.nlyzTab ?? bar?.wake()))
      this.display({ ...request, criterion: undefined });
  }

  /** An analysis that ends later must not bring the page back. Widgets go on hearing of it. */
  removeModule(): void {
    super.removeModule();
    settings.nlyzTab?.remove();
  }
}
