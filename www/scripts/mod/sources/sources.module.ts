/*
 * Draws the sources module: the explorer and the monitoring are loaded on demand into the
 * right-hand pane, and a request for any other section goes on to the base class. A request enters
 * through display, which settles the section and stores it in currentSection, then enter provides
 * the panes and loadInto fills them. The monitoring on screen is held in sectionmod, while a weak
 * map keeps one for each context, so that resume can bring it back after removeModule has dropped
 * it. Each loader checks its owner after waiting, since the user may have left by then.
 */
import { Qiv } from '@classic/page/controller';
import { change } from '@classic/shell/io/ask';
import { givenFields } from '@classic/shell/io/query';
import { T } from '@classic/shell/labels';
import { loadInto } from '@classic/shell/markup/waiting';
import { Module, type SectionRecords } from '@classic/page/modules/module';
import { removeClosableBridgedViews } from '@classic/page/registry';
import type { NavigationRequest } from '@classic/page/sections';
import type { Context } from '@classic/page/context';
import { pageView } from '@classic/page/page-view';
import { getModuleRight, isOn, settings } from '@classic/shell/settings';
import { widgetManager } from '@classic/shell/widget-manager';
import { lazy } from '@/lib/lazy';
import type SourceExplorer from './explorer/explorer';
import type SectionSourceMonitoring from './monitoring/section';
import { askServers } from './servers';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** Administrators may add many sources at once. */
    SOURCES_MASSIVE_SAVE?: Flag;
  }
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    /** Tells the server which module is in view. */
    'main.set_current_path': { fields: { module: string } };
  }
}

const loadExplorer = lazy(() => import('./explorer/explorer'));
const loadMonitoring = lazy(() => import('./monitoring/section'));

const KEY = 'sources';

/**
 * The order of the keys is the order of the sections. A right that is missing spreads false, which
 * adds nothing, so access and edit without admin give just navigate and monitoring.
 */
function sectionsOfUser(): SectionRecords {
  // The admin right alone opens nothing here: it takes access and edit together, or the Cairnel
  // edition, which passes without either.
  const manages = (getModuleRight(KEY, 'access') && getModuleRight(KEY, 'edit')) || Qiv.isCairnel();
  if (!manages) return {};
  const administers = getModuleRight(KEY, 'admin');
  const serverPage = (key: string, text: string) => ({
    [key]: { text, url: `mod=${KEY}&section=${key}`, isSplitted: false },
  });
  return {
    navigate: { text: T('sources_section_navigate'), url: `mod=${KEY}&section=navigate`, isSplitted: true },
    monitoring: { text: T('sources_section_monitoring'), separator: true },
    ...(administers && !Qiv.isQivCloud() && serverPage('descriptor', T('sources_section_descriptor'))),
    ...(administers && serverPage('databases', T('sources_section_databases'))),
    ...(administers &&
      isOn(settings.SOURCES_MASSIVE_SAVE) &&
      serverPage('mass_save', T('sources_section_save'))),
  };
}

/** Where documents come from. The client draws the explorer and the monitoring, the server all else. */
export class SourcesModule extends Module {
  static readonly NAME = 'SourcesModule';

  /** The explorer that was shown last. */
  section?: SourceExplorer;
  /**
   * Emptied by removeModule; the weak map below isn't, and resume fills this again from there.
   */
  readonly sectionmod: { monitoring?: SectionSourceMonitoring } = {};
  /** Each context keeps what its user has chosen in the monitoring. */
  private readonly monitorings = new WeakMap<Context, SectionSourceMonitoring>();

  constructor() {
    super({ key: KEY, sections: sectionsOfUser() });
    this.fullClientSideModule = true;
    this.currentSection = 'navigate';
  }

  /** Without a section, or with the module's own key as the administration passes it, the current one shows again. */
  display(given: NavigationRequest = {}, initial = false): void {
    const asked = given.section === KEY ? undefined : given.section;
    // With monitoring as the current section, a request for "sources" counts as no section and
    // gives monitoring again. If the current one is empty or the module's key too, navigate is the
    // last resort.
    const section = [asked, this.currentSection].find((key) => key && key !== KEY) || 'navigate';
    this.currentSection = section;
    // The given fields come first, so that the settled module and section replace what the request
    // said.
    const request = { ...given, mod: KEY, section };
    // Nothing on the screen depends on it.
    change('main.set_current_path', { module: KEY }).catch(() => {});
    if (section === 'navigate') this.showExplorer(request);
    else if (section === 'monitoring') this.showMonitoring(request);
    else super.display(request, initial);
  }

  /** Draws the monitoring's page again, with what the user has chosen there. */
  IHContent(request: NavigationRequest): void {
    // Without a monitoring to redraw, display builds a new one.
    if (request.section === 'monitoring' && this.sectionmod.monitoring)
      this.sectionmod.monitoring.IHContent(request);
    else this.display(request);
  }

  /**
   * For a context that comes back to the front. Sections other than the monitoring need nothing
   * more than the current section set; a monitoring that never finished loading is not in the map
   * and is displayed afresh.
   */
  resume(request: NavigationRequest): void {
    this.currentSection = request.section ?? this.currentSection;
    if (request.section !== 'monitoring') return;
    this.sectionmod.monitoring = this.monitorings.get(pageView.getCurrentContext()!);
    if (this.sectionmod.monitoring) this.sectionmod.monitoring.resume();
    else this.display(request);
  }

  removeModule(isSetAside?: boolean): void {
    super.removeModule();
    // Data tables outlive a module that is merely set aside, since resume goes on using its
    // monitoring.
    if (!isSetAside) widgetManager.removeWidgetsWithType('dataTable');
    removeClosableBridgedViews();
    delete this.sectionmod.monitoring;
  }

  private showMonitoring(request: NavigationRequest): void {
    const { right } = this.enter(
      { mod: KEY, section: 'monitoring', sub_section: request.sub_section ?? '' },
      true,
    );
    const context = pageView.getCurrentContext()!;
    // Forgotten before the loading starts: if the user leaves meanwhile, resume finds no outdated
    // monitoring and displays a new one.
    this.monitorings.delete(context);
    void loadInto(right, async (owner) => {
      const [Section, servers] = await Promise.all([loadMonitoring(), askServers(owner.signal)]);
      // Without this, a visit that is over would put its monitoring in sectionmod and in the map.
      if (owner.hasEnded) return;
      const section = (this.sectionmod.monitoring = new Section(request, context));
      this.monitorings.set(context, section);
      // The servers are handed over before the content and the menu are drawn.
      section.setServers(servers);
      section.IHContent(request);
      section.IHMenu();
    });
  }

  private showExplorer({ tree, node, status, q, sort, order, page, size }: NavigationRequest): void {
    const list = givenFields({ status, q, sort, order, page, size }) as NavigationRequest;
    // A tree counts only along with a node; without a node both are left out of the place.
    const place = { mod: KEY, section: 'navigate', ...(node && { tree, node }), ...list };
    const panes = this.enter(place, true);
    void loadInto(panes.right, async (owner) => {
      const Explorer = await loadExplorer();
      if (owner.hasEnded) return;
      this.section = new Explorer(panes, place);
      this.section.display();
    });
  }
}
