import { showQIVDialog } from '@classic/dialogs/form-dialog';
import { showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { ClassicEvents } from '@classic/shell/events';
import { hub, type Subscription } from '@classic/shell/hub';
import { ask, change, countChangesOf, fetchAnswer } from '@classic/shell/io/ask';
import { describeFailure, isAborted } from '@classic/shell/io/failure';
import { readQuery } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { showFailure, showWaiting } from '@classic/shell/markup/waiting';
import { Menu } from '@classic/shell/menus/menu';
import { menuManager } from '@classic/shell/menus/menu-manager';
import { all, whenPresent } from '@classic/shell/nodes';
import { Owner, renewOwner } from '@classic/shell/owner';
import { pageView } from '@classic/page/page-view';
import { getModuleRight, settings } from '@classic/shell/settings';
import type { Tab } from '@classic/shell/tabs/tab';
import { TabView } from '@classic/shell/tabs/tab-view';
import { html, serverHtml } from '@/lib/html';
import { iconButton } from '@/ui/core/icon-button';
import { Nlyz } from './analysis';
import { placeQuery, type AnalysisPlace } from './place';
import type { AnalysisId } from './protocol';
import {
  confirmDeletion,
  createAnalysis,
  CURRENT_SECTION,
  LIST_SECTION,
  openAnalyses,
  showSearchDialog,
  showSection,
} from './requests';

export interface TabRecord {
  id: AnalysisId;
  name: string;
  opened?: boolean;
  current?: boolean;
}

declare module '@classic/shell/tabs/tab' {
  interface Tab {
    /** Of a tab of the analyses' bar. */
    analyse?: Nlyz;
  }
}

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** The id of the analysis in front. */
    current_nlyz_area?: AnalysisId;
  }
}

const ANCHOR = 'main_nlyz_div';
/** The id of the panel in front, by which the page's globals find the analysis. */
const FRONT = 'nlyz_content';
const MOST_FAILED_POLLS = 3;

const isBare = (given: object): given is { fromSpace: true } =>
  'fromSpace' in given && Boolean(given.fromSpace);

/** The open analyses, each in a tab. It ends with the page around it. */
export class NlyzTab extends TabView {
  /** Of a bare bar, which draws nothing: the analysis that a widget wants the server's scripts to find. */
  analyseFromSpace?: Nlyz;
  menuNlyZ?: Menu;
  listenerAnalysisComplete?: Subscription;
  /** The place to show as soon as its analysis is there. */
  private wanted: AnalysisPlace = {};
  /** Ends when another of the page's contexts comes forward. */
  private inView = new Owner(this.owner.signal);
  /** How often analyses had been changed when that happened. */
  private changes = 0;
  private readonly buttons = createNode(html`<div class="nlyz-tabs__buttons"></div>`);

  constructor(records: Record<string, TabRecord> | { fromSpace: true }) {
    super(isBare(records) ? 'nlyz_from_space' : ANCHOR, 'qivTabView nlyz-tabs');
    if (isBare(records)) return;
    settings.nlyzTab = this;
    this.owner.onEnd(() => {
      this.stopFollowing();
      this.menuNlyZ?.destroy();
    });
    if (Object.keys(records).length === 0) {
      this.remove();
      pageView.requestContent('mod=nlyz&action=nlyzlist');
      return;
    }
    this.menuNlyZ = new Menu('nlyzmenu');
    this.follow();
    whenPresent(`#${ANCHOR}`, () => this.initTabs(records), this.owner.signal);
  }

  /**
   * Another context comes forward, and may show analyses too. Answers whether this bar can wait as it is: what is on
   * its way would be drawn over there.
   */
  rest(): boolean {
    const tab = this.getTabActive();
    if (!tab?.analyse || tab.analyse.isInProgress() || tab.panel.querySelector('.waiting')) return false;
    this.changes = countChangesOf('nlyz');
    this.setKnown(false);
    return true;
  }

  /** Its context is back. Answers whether the analyses are still what it shows. */
  wake(): boolean {
    if (this.owner.hasEnded || this.changes !== countChangesOf('nlyz')) return false;
    this.setKnown(true);
    return true;
  }

  setKnown(isKnown: boolean): void {
    for (const { analyse } of this.tabs) analyse?.subTabs?.setKnown(isKnown);
    if (this.menuNlyZ) menuManager.setKnown(this.menuNlyZ, isKnown);
    if (isKnown) this.follow();
    else this.stopFollowing();
  }

  initTabs(records: Record<string, TabRecord>): void {
    const opened = Object.values(records).filter((record) => record.opened);
    for (const { name, id } of opened) this.addAnalyseArea(name, id);
    this.wanted = this.placeOfStep();
    const front =
      opened.find(({ id }) => String(id) === this.wanted.analysis) ??
      opened.findLast(({ current }) => current) ??
      opened[0];
    if (!front) return;
    this.addNavigate();
    this.addHeaderButton();
    this.setCurrentArea(front.id);
    this.show();
    this.scrollToIndex(this.getActiveIndex());
  }

  addAnalyseArea(name: string, id: AnalysisId, index?: number | false): Tab {
    const label = html`<span id="spaceArea${id}" name="${id}" class="spaceArea tab-div">
      <span id="renamArea${id}" class="renameSpaceArea tab-content" title="${name}">${name}</span>
      <span id="modifNLYZ${id}" class="tab-ss-menu" aria-hidden="true"><i class="icon-angle-down"></i></span>
    </span>`;
    const tab = this.addTab({ id, label });
    if (index) this.setTabIndex(tab, index);
    showWaiting(tab.panel);
    tab.node.setAttribute('aria-haspopup', 'menu');
    tab.node.addEventListener('keydown', (event) => {
      if (event.key !== 'ArrowDown') return;
      event.preventDefault();
      this.bringForward(tab);
      this.showMenu(tab);
    });
    return tab;
  }

  setCurrentArea(id: AnalysisId): void {
    settings.current_nlyz_area = id;
    const index = this.getIndexFromIdArea(id);
    const tab = this.tabs[index];
    if (!tab) return;
    this.setCurrentTab(index);
    for (const { panel } of this.tabs) panel.removeAttribute('id');
    tab.panel.id = FRONT;
    const analyse = (tab.analyse ??= Object.assign(new Nlyz(id), { tabview: this }));
    if (!this.getCacheDataForTab(tab)) void this.load(tab, analyse);
    // That changes no analysis. Without it, only the next visit would begin with another tab.
    else ask('nlyz.setCurrentAnalysis', { listAnalysisId: id }).catch(() => {});
    this.notePlace();
  }

  /**
   * The browser's "back" leads to each analysis, inner tab and criterion that the user has seen. What takes the place of
   * one that is gone, or wasn't there yet, is no step.
   */
  notePlace(): void {
    const query = placeQuery(this.placeInFront());
    if (settings.nlyzTab !== this || query === pageView.getCurrentContext()?.params) return;
    const former = this.placeOfStep();
    const strip = this.tabs[this.getIndexFromIdArea(former.analysis ?? '')]?.analyse?.subTabs;
    const isStep = former.view !== undefined && (strip?.getIndexFromIdArea(former.view) ?? -1) >= 0;
    pageView.setContextParams(query, isStep);
  }

  /** Answers whether it can go there, which isn't so if it is there already: the place is to be read again. */
  goTo(place: AnalysisPlace): boolean {
    const tab = this.tabs[this.getIndexFromIdArea(place.analysis ?? '')];
    if (!tab || placeQuery(place) === placeQuery(this.placeOfStep())) return false;
    pageView.setContextParams(placeQuery(place));
    this.wanted = place;
    this.bringForward(tab);
    if (this.getCacheDataForTab(tab)) tab.analyse?.subTabs?.goTo(this.takeWanted(tab.analyse));
    return true;
  }

  /** The place that the inner tabs of an analysis begin with. */
  takeWanted({ id }: Nlyz): AnalysisPlace {
    const { wanted } = this;
    if (wanted.analysis !== String(id)) return {};
    this.wanted = {};
    return wanted;
  }

  getCurrentAnalyse(): Nlyz | undefined {
    return this.analyseFromSpace ?? this.getTabActive()?.analyse;
  }

  panelOf(analyse: Nlyz): HTMLElement | undefined {
    return this.tabs.find((tab) => tab.analyse === analyse)?.panel;
  }

  /** Reads the analysis in front again. */
  updateTabCache(): void {
    const tab = this.getTabActive();
    if (!tab) return;
    this.setCacheDataForTab(tab, false);
    this.setCurrentArea(tab.get('idTab')!);
  }

  // The menu of a tab

  createMenuForNLYZ(caller: HTMLElement): void {
    const item = (text: string, fn: () => unknown) => ({ text, onclick: { fn } });
    const changes = [
      item(T('nlyz_update'), () => this.editCurrentAnalyse()),
      item(T('nlyz_refresh_analysis'), () => this.getCurrentAnalyse()?.refreshAnalyse()),
    ];
    this.menuNlyZ?.clear();
    this.menuNlyZ?.addItems([
      ...(getModuleRight('nlyz', 'edit') ? changes : []),
      item(T('close'), () => this.detachTabActive()),
      ...(getModuleRight('nlyz', 'delete') ? [item(T('delete'), () => this.removeTabActive())] : []),
    ]);
    this.menuNlyZ?.setCaller(caller);
  }

  editCurrentAnalyse(): false {
    const tab = this.getTabActive();
    const analyse = tab?.analyse;
    if (analyse?.isInProgress()) showInformDialog(htmlLabel('already_In_Refresh'));
    else if (tab && analyse) {
      showSearchDialog('dialogEditNLYZ', { nid: analyse.id, title: T('nlyz_update') }, async (query) => {
        const answer = await fetchAnswer(`mod.php?${query}`, query, { changes: true });
        // A recomputation that its script has announced shows its own progress.
        if (answer.html && !analyse.isInProgress()) showFragment(tab.panel, serverHtml(answer.html));
      });
    }
    return false;
  }

  /** Closes the tab; the analysis stays on the server. */
  detachTabActive(): void {
    this.close(this.getTabActive()).catch(tellFailure);
  }

  /** Deletes the analysis, after a question. */
  removeTabActive(): void {
    const tab = this.getTabActive();
    confirmDeletion(() => this.close(tab, 'delete'));
  }

  // The buttons beside the tabs

  addHeaderButton(): void {
    this.strip.node.append(this.buttons);
    this.addMyAnalyseAdder();
    this.addButton('openAreaButton', T('nlyz_open_stored'), 'folder', () => this.addORSelectTabNLYz());
  }

  addMyAnalyseAdder(): void {
    if (getModuleRight('nlyz', 'edit'))
      this.addButton('addAreaButton', T('nlyz_add_new'), 'plus', () => createAnalysis());
  }

  addORSelectTabNLYz(): void {
    const open = () => {
      const ids = all('#olds_table input:checked').flatMap(({ id }) => id || []);
      if (ids.length === 0) return showInformDialog(htmlLabel('nlyz_error_select_old'));
      return openAnalyses(ids).then(() => {
        showSection(CURRENT_SECTION);
        return true;
      });
    };
    showQIVDialog(
      'mod.php?mod=nlyz&action=nlyzadd&includeJS=0',
      open,
      'dialogOpenNLYZ',
      T('nlyz_open_stored'),
      { modal: true, validateLabel: htmlLabel('main_open') },
    );
  }

  getWidthAvailable(): number {
    return super.getWidthAvailable() - this.buttons.offsetWidth;
  }

  protected onClickTab(tab: Tab, { target }: MouseEvent): void {
    this.bringForward(tab);
    if (target instanceof Element && target.closest('.tab-ss-menu')) this.showMenu(tab);
    else this.menuNlyZ?.hide();
  }

  private bringForward(tab: Tab): void {
    if (tab !== this.getTabActive()) this.setCurrentArea(tab.get('idTab')!);
  }

  private placeInFront(): AnalysisPlace {
    const analyse = this.getTabActive()?.analyse;
    return analyse ? { analysis: String(analyse.id), ...analyse.subTabs?.getPlace() } : {};
  }

  private placeOfStep(): AnalysisPlace {
    return readQuery(pageView.getCurrentContext()?.params ?? '');
  }

  private showMenu({ node }: Tab): void {
    this.createMenuForNLYZ(node);
    this.menuNlyZ?.show();
  }

  private addButton(id: string, title: string, icon: string, press: () => void): void {
    const button = createNode(iconButton(`icon-${icon}`, title, { id, class: 'tabNavigator' }));
    button.addEventListener('click', press);
    this.buttons.append(button);
  }

  /** What the panel shows stays until the answer is there. Following a computation outlasts a few failed answers. */
  private async load(tab: Tab, analyse: Nlyz, failures = 0): Promise<void> {
    const owner = renewOwner(tab.panel);
    try {
      await analyse.load(owner.signal);
      // One that has come forward since is the one that the page's scripts would find.
      if (owner.hasEnded || tab !== this.getTabActive()) return;
      analyse.showAnalyse(tab.panel);
      this.setCacheDataForTab(tab, !analyse.isInProgress());
    } catch (error) {
      if (owner.hasEnded || isAborted(error)) return;
      if (analyse.isInProgress() && failures + 1 < MOST_FAILED_POLLS)
        owner.later(Nlyz.timerForUpdate, () => void this.load(tab, analyse, failures + 1));
      else {
        showFailure(tab.panel, describeFailure(error), () => {
          showWaiting(tab.panel);
          void this.load(tab, analyse);
        });
      }
    }
  }

  private follow(): void {
    settings.nlyzTab = this;
    settings.current_nlyz_area = this.getTabActive()?.get('idTab');
    this.inView = new Owner(this.owner.signal);
    const { NLYZ_ON_ANALYSE_IS_DONE, NLYZ_ON_ANALYSE_REFRESH } = ClassicEvents;
    this.listenerAnalysisComplete = hub.once(NLYZ_ON_ANALYSE_IS_DONE, () => showSection(CURRENT_SECTION));
    hub.listen(NLYZ_ON_ANALYSE_REFRESH, (old, id) => this.followRefresh(old, id), this.inView.signal);
  }

  private stopFollowing(): void {
    if (settings.nlyzTab === this) settings.nlyzTab = null;
    this.inView.end();
    this.listenerAnalysisComplete?.detach();
  }

  private async close(tab?: Tab, saction?: 'delete'): Promise<void> {
    if (!tab?.analyse) return;
    const { id, pid } = tab.analyse;
    const fields = { listAnalysisId: id, ...(pid && { pid }), ...(saction && { saction }) };
    await change('nlyz.closeAnalyse', fields, { method: saction ? 'GET' : 'POST' });
    if (this.owner.hasEnded) return;
    this.removeTabWithIndex(this.getTabIndex(tab));
    const first = this.getIdAreaFromIndex(0);
    if (first === undefined) showSection(LIST_SECTION);
    else this.setCurrentArea(first);
  }

  private followRefresh(oldId: AnalysisId, newId: AnalysisId): void {
    const tab = this.tabs[this.getIndexFromIdArea(oldId)];
    if (!tab?.analyse) return;
    tab.set('idTab', newId);
    tab.analyse.setId(newId);
    tab.analyse.setPId(oldId);
    tab.analyse.setInProgress(true);
    showWaiting(tab.panel);
    // The user may have turned to another tab since: this one is read when he comes back.
    if (tab === this.getTabActive()) this.updateTabCache();
    else this.setCacheDataForTab(tab, false);
  }
}
