import { tellFailure } from '@classic/dialogs/tell-failure';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { fetchAnswer } from '@classic/shell/io/ask';
import { readQuery, stringifyRequest } from '@classic/shell/io/query';
import { T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import { byId, untilActive, whenPresent } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import type { Tab, TabOptions } from '@classic/shell/tabs/tab';
import { TabView } from '@classic/shell/tabs/tab-view';
import { html, serverHtml } from '@/lib/html';
import { decodeText } from '@/lib/helpers-urls';
import type { Nlyz } from '@classic/mod/nlyz/analysis';
import type { AnalysisPlace } from '@classic/mod/nlyz/place';
import type { InnerTabPayload } from '@classic/mod/nlyz/protocol';

type TabId = string | number;

declare module '@classic/shell/tabs/tab' {
  interface Tab {
    /** Of an inner tab of an analysis: the query that answers its content. */
    urlContent?: string;
  }
}

export interface InnerTabOptions {
  name: string;
  /** Without one, the server creates the tab and names it. */
  id?: TabId;
  urlContent: string;
  /** It comes forward at once. */
  isDefault?: boolean;
}

const HOME = 'home';
const PROVISIONAL = 'newINNERTab';

/** The strip below an analysis: the tab of its current criterion, and the views that were opened from it. */
export abstract class InnerTabs extends TabView {
  /** The tabs that the server hasn't named yet, each with the request that is creating it. */
  private readonly unnamed = new Map<Tab, Promise<unknown> | undefined>();
  private readonly names = new WeakMap<Tab, string>();
  /** Where the user left a tab before it had its own id, "forward" asks for the one that it had. */
  private readonly firstIds = new WeakMap<Tab, TabId>();
  private made = 0;
  private criterionShown = Promise.resolve();

  constructor(readonly analyse: Nlyz) {
    super(`innerTabsNlyz${analyse.id}`, 'qivTabView nlyz-inner-tabs');
    this.getTabsNode().classList.add('NlyzSubTab');
    const { signal } = this.owner;
    const place = byId(this.anchor);
    if (place) ownerOf(place).onEnd(() => this.remove());
    whenPresent(`#${this.anchor}`, () => this.initTabs(), signal);
    const { NLYZ_ON_CHANGE_CURRENT_CRITERIA, NLYZ_ON_EXTERNAL_ADD_INNERTAB } = ClassicEvents;
    hub.listen(NLYZ_ON_CHANGE_CURRENT_CRITERIA, (id) => id === analyse.id && this.updateCriteria(), signal);
    const addExternal = (fields: Record<string, string>) => {
      const [name, urlContent] = [fields.tab_title || T('doc_list'), `mod.php?${stringifyRequest(fields)}`];
      if (analyse.isCurrentAnalysis()) this.addInnerTabForAnalyse({ name, urlContent, isDefault: true });
    };
    hub.listen(NLYZ_ON_EXTERNAL_ADD_INNERTAB, addExternal, signal);
  }

  initTabs(): void {
    const records = this.analyse.getInnerTabsData() ?? [];
    for (const { id, name, url } of records)
      this.addInnerTabForAnalyse({ id, name: id === HOME ? this.homeName() : name, urlContent: url });
    const front = records.findLast(({ current }) => current) ?? records[0];
    if (!front) return;
    this.addNavigate();
    this.show();
    const wanted = this.analyse.tabview?.takeWanted(this.analyse) ?? {};
    this.setCurrentArea(records.find(({ id }) => String(id) === wanted.view)?.id ?? front.id);
    this.goTo({ criterion: wanted.criterion });
  }

  getPlace(): AnalysisPlace {
    const id = this.getTabActive()?.get('idTab');
    return {
      view: id === undefined ? id : String(id),
      ...(id === HOME && { criterion: this.criterionId() }),
    };
  }

  /** Shows again what "back" or "forward" leads to. */
  goTo({ view, criterion }: AnalysisPlace): void {
    const tab = this.tabs.find((one) => view === String(one.get('idTab')) || view === this.firstIds.get(one));
    if (tab && tab !== this.getTabActive()) this.setCurrentArea(tab.get('idTab')!);
    // One after the other: whoever goes on at once would see the one that the server took last.
    if (criterion) this.criterionShown = this.criterionShown.then(() => this.showCriterion(criterion));
  }

  addInnerTabForAnalyse({ name, id: given, urlContent, isDefault }: InnerTabOptions): Tab {
    const id = given ?? `${PROVISIONAL}${this.made++ || ''}`;
    const tab = Object.assign(this.addTab(this.createConfigForTab(name, id)), { urlContent });
    this.names.set(tab, name);
    this.firstIds.set(tab, id);
    if (given === undefined) this.unnamed.set(tab, undefined);
    if (id !== HOME) tab.node.setAttribute('aria-keyshortcuts', 'Delete');
    tab.node.addEventListener(
      'keydown',
      ({ key }) => key === 'Delete' && this.removeTabWithIndex(this.getTabIndex(tab)),
    );
    if (isDefault) {
      this.setCurrentArea(id);
      // What was pressed lies in the panel that has gone behind.
      tab.node.focus();
    }
    return tab;
  }

  createConfigForTab(name: string, id: TabId): TabOptions {
    const [suffix, title] = [`_${this.analyse.id}_${id}`, decodeText(name)];
    const closer = html`<span
      id="modifInner${suffix}"
      class="modif"
      title="${T('close_sub_tab')}"
      aria-hidden="true"
    >
      <i class="icon-close"></i>
    </span>`;
    const label = html`<span id="spaceArea${suffix}" name="${id}" class="spaceArea">
      <span id="renamArea${suffix}" class="renameSpaceArea nlyz_title" title="${title}">${title}</span>
      ${id !== HOME && closer}
    </span>`;
    return { label, idTab: id, cacheData: false };
  }

  /** Gives a tab the id that the server has chosen. From now on its request only reads it. */
  addClick(tab: Tab, id: TabId): void {
    const { add_tab: _added, ...fields } = readQuery(tab.urlContent ?? '');
    tab.urlContent = stringifyRequest(fields);
    tab.set('idTab', id);
    tab.set('label', this.createConfigForTab(this.names.get(tab) ?? '', id).label);
    this.unnamed.delete(tab);
    this.analyse.tabview?.notePlace();
  }

  setCurrentArea(id: TabId): void {
    this.setCurrentTab(this.getIndexFromIdArea(id));
    this.getContentForTab(id);
    this.analyse.tabview?.notePlace();
  }

  /** Only the home tab keeps its content. */
  getContentForTab(id: TabId): void {
    const index = this.getIndexFromIdArea(id);
    const tab = this.tabs[index];
    if (!tab || this.unnamed.get(tab) || (index === 0 && this.getCacheDataForTab(tab))) return;
    void loadInto(tab.panel, async (owner) => {
      const { html: content = '', YUIParam } = await this.request(tab, owner.signal);
      // The same analysis in another view has a graphic of the same name.
      await untilActive(tab.panel, owner.signal);
      if (owner.hasEnded) return;
      showFragment(tab.panel, serverHtml(content));
      this.setCacheDataForTab(tab, true);
      this.completeTab(tab, YUIParam);
    });
  }

  /** The tab is read again: at once if it is in front. */
  updateTabCache(index: number): void {
    const tab = this.tabs[index];
    if (!tab) return;
    this.setCacheDataForTab(tab, false);
    if (tab === this.getTabActive()) this.getContentForTab(tab.get('idTab')!);
  }

  /** Closes a tab on the server, then here. The home tab stays. */
  removeTabWithIndex(index: number): void {
    const tab = this.tabs[index];
    if (tab && index > 0) this.close(tab).catch(tellFailure);
  }

  /** Whoever chooses a criterion wants to see it: its tab comes forward, to be read again. */
  updateCriteria(): void {
    this.tabs[0]?.set('label', this.createConfigForTab(this.homeName(), HOME).label);
    this.setCurrentTab(0);
    this.analyse.tabview?.notePlace();
    this.updateTabCache(0);
  }

  /** Adds what the client draws to the server's markup. */
  protected abstract completeTab(tab: Tab, payload: InnerTabPayload): void;

  protected onClickTab(tab: Tab, { target }: MouseEvent): void {
    if (target instanceof Element && target.closest('.modif')) this.removeTabWithIndex(this.getTabIndex(tab));
    else this.setCurrentArea(tab.get('idTab')!);
  }

  private async showCriterion(id: string): Promise<void> {
    if (this.owner.hasEnded || id === this.criterionId()) return;
    // A refused one leaves the former in its place.
    if (!(await this.analyse.setCurrentCriteria(id))) this.analyse.tabview?.notePlace();
  }

  private criterionId(): string {
    return this.analyse.getCriteriaForProjection(this.analyse.getCurrentCriteria()?.m_name ?? '');
  }

  private homeName(): string {
    const criterion = this.analyse.getCurrentCriteria();
    return `${T('data_for_criteria')} : ${criterion ? this.analyse.getCriteriaLabel(criterion.m_name) : T('carto')}`;
  }

  private async request(tab: Tab, signal: AbortSignal) {
    // The analysis is named, since another window may have made another one the server's current.
    const fields: Record<string, string | number> = {
      nid: this.analyse.id,
      ...readQuery(tab.urlContent ?? ''),
    };
    if (fields.action === 'detail') fields.action = 'detail_iframe';
    const { m_name: name = 'carto', m_Unit: unit } = this.analyse.getCurrentCriteria() ?? {};
    if (tab.get('idTab') !== HOME) fields.innertab = this.getTabIndex(tab);
    else Object.assign(fields, { crit: name }, unit && { [`${name}_unit`]: unit });
    const changes = this.unnamed.has(tab);
    const asking = fetchAnswer<InnerTabPayload>('mod.php', fields, {
      signal,
      changes,
      needs: (answer) => answer.html,
    });
    if (!changes) return asking;
    this.unnamed.set(tab, asking);
    const answer = await asking.finally(() => this.unnamed.set(tab, undefined));
    if (answer.YUIParam.newInnerTabId !== undefined) this.addClick(tab, answer.YUIParam.newInnerTabId);
    return answer;
  }

  private async close(tab: Tab): Promise<void> {
    // A failure of that request is told in the tab.
    if (this.unnamed.get(tab)) {
      await this.unnamed.get(tab)?.catch(() => {});
      return void this.owner.later(0, () => this.removeTabWithIndex(this.getTabIndex(tab)));
    }
    const fields = {
      mod: 'nlyz',
      action: 'update_inner_tabs',
      ajax: 1,
      nid: this.analyse.id,
      remove: tab.get('idTab'),
    };
    if (!this.unnamed.delete(tab)) await fetchAnswer('mod.php', fields, { changes: true });
    if (this.owner.hasEnded) return;
    const hadFocus = tab.node.contains(document.activeElement);
    super.removeTabWithIndex(this.getTabIndex(tab));
    this.setCurrentArea(this.getIdAreaFromIndex(0)!);
    if (hadFocus) this.tabs[0]?.node.focus();
  }
}
