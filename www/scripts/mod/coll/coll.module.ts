/*
 * Decides what each section of the collection shows. The explorer and the monitoring are loaded on
 * demand and drawn into panes that `enter` provides, automatic hashtags open as a full-screen
 * view, and other sections go to the base class. Each explorer is remembered by its right pane, so
 * that `resume` can make the right one current again when its context returns.
 */
import { createViewFullScreen } from '@classic/bridges/views';
import { downloadBy } from '@classic/dialogs/tell-failure';
import { platformUrl } from '@classic/shell/io/addresses';
import { T } from '@classic/shell/labels';
import { loadInto } from '@classic/shell/markup/waiting';
import { Module, type SectionRecords } from '@classic/page/modules/module';
import type { NavigationRequest } from '@classic/page/sections';
import { getModuleRight } from '@classic/shell/settings';
import { Qiv } from '@classic/page/controller';
import { pageView } from '@classic/page/page-view';
import { lazy } from '@/lib/lazy';
import type { CollExplorer } from './explorer/explorer';
import type { CollMonitoring } from './monitoring/monitoring';

/**
 * Fetched on first use; the imports of their types above load nothing.
 */
const loadExplorer = lazy(() => import('@classic/units/qivSCollExplorer'));
const loadMonitoring = lazy(() => import('@classic/units/qivSCollMonitoring'));

const KEY = 'coll';

/** The panes stay as they are, with the module that they show. */
const download = () => downloadBy(platformUrl('mod.php?mod=coll&ACTION_ID=EXPORT'));

/**
 * The menu depends on rights: without `admin` there is neither an import nor automatic tagging.
 */
function sectionsOfUser(showAutoHashtags: () => void): SectionRecords {
  const administers = getModuleRight(KEY, 'admin');
  return {
    navigate: { text: T('menu_map'), separator: true },
    ...(administers && { importm: { text: T('menu_import'), isSplitted: false } }),
    exportm: { text: T('menu_export'), separator: true, onclick: download, isCommand: true },
    ...(administers && {
      hashtags_auto: { text: T('menu_auto_tagging'), separator: true, onclick: showAutoHashtags },
    }),
    monitoring: { text: T('coll_section_monitoring'), isSplitted: false },
  };
}

/** The subjects and scenarios that collect documents from the sources, and what they have brought. */
export class CollModule extends Module {
  static readonly NAME = 'CollModule';

  readonly sectionmod: { navigate?: CollExplorer; monitoring?: CollMonitoring } = {};
  /** By their right panes: each context has its own. */
  private readonly explorers = new WeakMap<Element, CollExplorer>();

  constructor() {
    super({ key: KEY, sections: {} });
    // The callback needs `this`, which exists only once `super` has run, so the sections start
    // empty and are set here.
    this.setSections(sectionsOfUser(() => this.showAutoHashtags()));
  }

  display(cfg: NavigationRequest = {}, initial = false): void {
    const { section: asked = '' } = cfg;
    // A section that is unknown, or that the user lacks the right to, falls back to the map:
    // `importm` without `admin` becomes `navigate`. `hasOwn` keeps inherited names such as
    // `toString` from passing as sections.
    const section = Object.hasOwn(this.sections, asked) ? asked : 'navigate';
    if (section === 'hashtags_auto') return this.showAutoHashtags(cfg);
    if (section !== 'navigate' && section !== 'monitoring') return super.display(cfg, initial);
    this.currentSection = section;
    const { ACTION_ID, OBJECT_ID } = cfg;
    // Without an `OBJECT_ID` the action is left out of the place as well, though the explorer
    // still gets the whole request.
    const panes = this.enter({ mod: KEY, section, ...(OBJECT_ID && { ACTION_ID, OBJECT_ID }) });
    void loadInto(panes.right, async ({ signal }) => {
      if (section === 'monitoring') {
        const { CollMonitoring } = await loadMonitoring();
        // The user may have gone elsewhere while the unit was loading, so the signal is checked
        // before anything is built in these panes.
        if (!signal.aborted) (this.sectionmod.monitoring = new CollMonitoring(panes)).IHContent();
        return;
      }
      const { CollExplorer } = await loadExplorer();
      if (signal.aborted) return;
      const explorer = (this.sectionmod.navigate = new CollExplorer(panes));
      // Recorded before the content is awaited, so that `resume` finds the explorer even while it
      // is still loading.
      this.explorers.set(panes.right, explorer);
      await explorer.IHContent(cfg);
    });
  }

  /** The server's forms call the current section, which another context may have taken meanwhile. */
  resume(request: NavigationRequest = {}): void {
    // What lay over the panes has ended with the change of context.
    if (request.section === 'hashtags_auto') return this.showAutoHashtags(request);
    const pane = pageView.getContextNode('right');
    const explorer = pane && this.explorers.get(pane);
    // A pane without an explorer, such as that of the monitoring, leaves the current section
    // alone.
    if (explorer) Qiv.setSection(explorer);
  }

  /** The other fields tell how the user has left the list. */
  private showAutoHashtags({ url: _url, ...place }: NavigationRequest = {}): void {
    // `mod` and `section` come after the spread, so the request can't override them.
    this.enter({ ...place, mod: KEY, section: 'hashtags_auto' }, false);
    void createViewFullScreen({
      regionId: 'coll_auto_hashtags',
      viewPath: 'auto-hashtags/auto-hashtags-list.view',
      module: 'korvane',
    });
  }
}
