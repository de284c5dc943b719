/*
 * Keeps an ordered list of tabs, puts their labels in a strip and their panels below it, and shows
 * the panel of the active one. A click, a removal or a call from outside all reach
 * `setCurrentTab`, which swaps the marks, asks for content if needed and then tells the change
 * handlers. An index means a place in `tabs`, so the labels in the strip have to follow that
 * order. Tabs can be added before `show`: their given content is drawn only once the view is in
 * the page. When the view's node ends, its owner ends too and the view leaves the widget manager.
 */
import { html, safeUrl, serverHtml } from '@/lib/html';
import { fetchAnswer } from '@classic/shell/io/ask';
import { createNode } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import { Owner, ownerOf, removeNode } from '@classic/shell/owner';
import { widgetManager } from '@classic/shell/widget-manager';
import { Tab, type TabOptions } from './tab';
import { TabStrip } from './tab-strip';

/**
 * `previous` is undefined for the first selection, and after the active tab has been removed.
 */
type ChangeHandler = (previous: Tab | undefined, next: Tab) => void;

declare module '@classic/shell/widget-manager' {
  interface WidgetTypes {
    tabview: TabView;
  }
}

/** Tabs in the kit's look, whose content is given or comes from the server. They end with the element they show in. */
export class TabView {
  readonly type = 'tabview';
  readonly id: string;
  protected readonly owner = new Owner();
  /**
   * Needs `owner`, so it has to stay below it: field initialisers run from top to bottom.
   */
  protected readonly strip = new TabStrip(this.owner);
  protected readonly tabs: Tab[] = [];
  protected readonly node: HTMLElement;
  protected readonly panels = createNode(html`<div class="qivTabPanels"></div>`);
  private active?: Tab;
  private readonly changeHandlers: ChangeHandler[] = [];

  /** `anchor` is the id of the element that `show` draws into. */
  constructor(
    readonly anchor: string,
    readonly skinclass = 'qivTabView',
  ) {
    // Set before registering, since the widget manager asks `getId` at once.
    this.id = anchor;
    this.node = createNode(html`<div class="${skinclass}"></div>`);
    this.node.append(this.strip.node, this.panels);
    // Forced, so an older view with the same anchor is removed first and this one takes its place.
    widgetManager.tryRegisterWidget(this, true);
    this.owner.onEnd(() => widgetManager.unRegisterWidget(this));
    ownerOf(this.node).onEnd(() => this.owner.end());
  }

  get navigable(): boolean {
    return this.strip.hasArrows;
  }

  getId(): string {
    return this.id;
  }

  /** Draws the tabs; the first one is selected unless another one is. */
  show(): void {
    // Calling it again while the view is in its place does nothing. The node goes into the page
    // before the panels are filled, and the width is measured last, when the labels are laid out.
    const place = byId(this.anchor);
    if (!place || this.node.parentElement === place) return;
    place.append(this.node);
    for (const tab of this.tabs) this.fill(tab);
    this.selectFirst();
    this.resize();
  }

  remove(): void {
    removeNode(this.node);
  }

  addTab(options: TabOptions): Tab {
    // The number of tabs is taken before this one is added, so the first tab without an id gets 0.
    const tab = new Tab({
      url: false,
      cacheData: false,
      ...options,
      idTab: options.idTab ?? options.id ?? this.size(),
    });
    // `disabled` is read at each click, so a later `tab.set('disabled', …)` takes effect without a
    // new listener.
    tab.node.addEventListener('click', (event) => tab.get('disabled') || this.onClickTab(tab, event));
    this.tabs.push(tab);
    this.strip.labels.append(tab.node);
    this.panels.append(tab.panel);
    if (this.size() === 1) this.strip.bringForward(tab.node);
    // In a view that isn't in the page yet, `show` does this later.
    if (this.node.isConnected) this.fill(tab);
    this.resize();
    return tab;
  }

  addMdcTabWithContent(options: TabOptions): Tab {
    // The options come last, so a caller can still turn `cacheData` off.
    const tab = this.addTab({ cacheData: true, ...options });
    tab.node.classList.add('mdc-tab');
    tab.node.append(createNode(html`<span class="mdc-tab-indicator"></span>`));
    return tab;
  }

  /**
   * Removing the active tab at index 2 selects the one at 1; at index 0, the tab that moves up to
   * 0 is selected. If none is left, no tab is active. Removing another tab leaves the selection
   * alone.
   */
  removeTabWithIndex(index: number): void {
    const tab = this.tabs[index];
    if (!tab) return;
    this.tabs.splice(index, 1);
    removeNode(tab.node);
    removeNode(tab.panel);
    if (tab === this.active) {
      // Cleared first, so that `setCurrentTab` doesn't unmark a removed tab or hand it to the
      // handlers as the previous one.
      this.active = undefined;
      this.setCurrentTab(Math.max(0, index - 1));
    }
    this.resize();
  }

  removeTabActive(): void {
    // With no active tab the index is -1, which finds no tab, so nothing is removed.
    this.removeTabWithIndex(this.getActiveIndex());
  }

  /** Moves a tab to another place. */
  setTabIndex(tab: Tab, index: number): void {
    // A tab of another view would have index -1, and `splice(-1, 1)` would take out the last tab
    // here.
    if (!this.tabs.includes(tab)) return;
    // The inner `splice` takes the tab out before the outer one puts it in, so `index` counts
    // without it. Moving A to 2 in A, B, C leaves B, C and then gives B, C, A; no tab follows, so
    // the label goes to the end. The panels can keep their order, as only the active one shows.
    this.tabs.splice(index, 0, ...this.tabs.splice(this.getTabIndex(tab), 1));
    this.strip.labels.insertBefore(tab.node, this.tabs[index + 1]?.node ?? null);
  }

  /**
   * An index without a tab, or that of the active tab, changes nothing and sends no request.
   * `active` is set before the handlers run, so they already see the new tab through
   * `getTabActive`.
   */
  setCurrentTab(index: number): void {
    const [previous, tab] = [this.active, this.tabs[index]];
    if (!tab || tab === previous) return;
    this.active = tab;
    previous?.markSelected(false);
    tab.markSelected(true);
    this.strip.bringForward(tab.node);
    this.requestContent(tab);
    for (const handler of this.changeHandlers) handler(previous, tab);
  }

  /** Brings the tab to the front that an element is on. */
  showTabOf(element: Node | null): void {
    // An element on none of the panels, or null, gives -1, and the selection stays.
    this.setCurrentTab(this.tabs.findIndex(({ panel }) => panel.contains(element)));
  }

  afterChangeTab(handler: ChangeHandler, receiver?: unknown): void {
    this.changeHandlers.push(handler.bind(receiver));
  }

  requestContent(tab?: Tab): void {
    const url = tab?.get('url');
    // A kept tab is asked for again as long as its content is empty, for instance after an answer
    // without any `html`.
    if (!tab || !url || (tab.get('cacheData') && String(tab.get('content') ?? ''))) return;
    if (tab.get('simpleUrl'))
      window.open(safeUrl(url), tab.get('target') === '_blank' ? '_blank' : '_self', 'noopener');
    else {
      void loadInto(tab.panel, async ({ signal }) => {
        const answer = await fetchAnswer('ajax.php?', url, { signal });
        // Stores the content as well as drawing it: the check for kept content reads the stored
        // value, not the panel.
        tab.set('content', serverHtml(answer.html ?? ''));
      });
    }
  }

  // Looking up

  size = () => this.tabs.length;
  isEmpty = () => this.tabs.length === 0;
  getTabIndex = (tab: Tab) => this.tabs.indexOf(tab);
  getTabActive = () => this.active;
  getActiveIndex = () => (this.active ? this.tabs.indexOf(this.active) : -1);
  getTabWithIndex = (index: number): Tab | undefined => this.tabs[index];
  getLabelNode = (index: number) => this.tabs[index]?.labelNode;
  getPanelNode = (index: number) => this.tabs[index]?.panel;
  /**
   * Copies the function above, so it must stay below `getPanelNode`.
   */
  getTabContentWithIndex = this.getPanelNode;
  getTabsNode = () => this.strip.labels;
  getIdAreaFromIndex = (index: number) => this.tabs[index]?.get('idTab');
  /**
   * Compares as strings, so 3 and "3" find the same tab. An unknown id gives -1.
   */
  getIndexFromIdArea = (id: string | number) =>
    this.tabs.findIndex((tab) => String(tab.get('idTab')) === String(id));
  getCacheDataForTab = (tab: Tab) => Boolean(tab.get('cacheData'));

  setCacheDataForTab(tab: Tab, keep: boolean): void {
    tab.set('cacheData', keep);
  }

  setColorTabWithId(id: string | number, colour: string): void {
    this.tabs[this.getIndexFromIdArea(id)]?.node.style.setProperty('--tab-colour', colour);
  }

  // Room

  /** Gives it arrows for when the labels need more room than there is. */
  addNavigate(): void {
    this.strip.addArrows(this.anchor, () => this.resize());
  }

  resize(): void {
    // Without arrows there is nothing to show or hide, so the labels aren't measured.
    if (this.navigable) this.setNavigationVisible(this.getWidth() > this.getWidthAvailable());
  }

  getWidth(): number {
    return this.strip.neededWidth;
  }

  getWidthAvailable(): number {
    return this.strip.node.offsetWidth;
  }

  getNavigationWidth(): number {
    return this.strip.arrowsWidth;
  }

  setNavigationVisible(visible: boolean): void {
    this.strip.showArrows(visible);
  }

  scroll(pixels: number): void {
    this.strip.scroll(pixels);
  }

  scrollToIndex(index: number): void {
    const tab = this.tabs[index];
    if (tab) this.strip.scrollTo(tab.node);
  }

  // Hooks

  updateOnChangeContext(_oldContext: string, _newContext: string): void {}

  updateAreaCache(_area: unknown): void {}

  protected onClickTab(tab: Tab, _event: MouseEvent): void {
    this.setCurrentTab(this.getTabIndex(tab));
  }

  protected selectFirst(): void {
    // If all tabs are disabled the index is -1, and none gets selected.
    if (!this.active) this.setCurrentTab(this.tabs.findIndex((tab) => !tab.get('disabled')));
  }

  /** Only in the page: the content's scripts look for their elements. */
  private fill(tab: Tab): void {
    // A panel that already has nodes is left alone, so drawing the view again in another place
    // doesn't replace what is there.
    if (tab.get('content') && !tab.panel.hasChildNodes()) tab.set('content', tab.get('content'));
  }
}
