/*
 * Shows an entity with a header, tabs for its pages, a home column and a drawer for comments and
 * additions. It takes a model or loads one by title. When the template's widgets are ready,
 * `onUiReady` either prints all pages or makes the drawer and calls `showEntity`, which builds
 * header and tabs; the tab group's change event then leads to `showPage`, which fills the page
 * region. Open viewers share a module-wide list whose last member answers requests and toggle
 * events. After a wait, `showPage`, `printPages` and `highlightTerms` check that the viewer still
 * exists.
 */
import App from '@/app';
import { Consts } from '@/consts';
import type Dashboard from '@/corvex/models/dashboard.model';
import type { default as Entity, EntityType } from '@/corvex/models/entity.model';
import { noteInPlace, readPlace } from '@/corvex/helpers/classic-place';
import { Events } from '@/events';
import { loadQivConfig } from '@/lib/helpers/helpers';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html, htmlText, noHtml } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { AnyView, Collection, Id } from '@/lib/mvc';
import type { StateConfig } from '@/lib/navigation/definitions';
import { mainChannel, uiChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import TabGroup, { type TabChange } from '@/ui/Tab/TabGroup.view';
import { ZELKBanner } from '@/ui/zelk/components/banner/ZELKBanner';
import { ZELKLayout } from '@/ui/zelk/components/layout/ZELKLayout';
import type { AddInformationsOptions } from '@/corvex/components/entity/add-informations/add-informations.view';
import type { RelationFormOptions } from '@/corvex/components/entity/entity-relation-editor/entity-relation-editor.view';
import EntityDrawer from './entity-drawer';
import EntityHeaderView from './entity-header.view';
import HomeContent from './home-content.view';
import type { PageViews } from './page-views';

const loadHighlighter = lazy(
  () => import('@/corvex/components/document-highlighter/document-highlighter.controller'),
);
const loadPrintView = lazy(() => import('./entity-viewer-print.view'));

export interface EntityViewerOptions {
  /** Loads the entity by its title, when there is no model. */
  entityName?: string;
  entityType?: EntityType;
  cfg?: StateConfig;
  termsToHighLight?: readonly string[];
  /** The viewer stands in the page of a component, beside other things. */
  componentContext?: boolean;
  /** The presentation for phones in every page. */
  forceMobile?: boolean;
  navigationCollection?: Collection;
  behavior?: 'mobile' | 'desktop';
}

/**
 * Takes the place of a page's id in the tabs and in `selectedDashboardId`. It is falsy, so a
 * fallback from it needs `??`; with `||` a chosen home tab would count as no choice.
 */
const HOME_TAB = 0;
/** Where the browser's history holds the page that the user has chosen. */
const PAGE = 'entityPage';
const FULL_SCREEN = 'entity-viewer--full-screen';
/** One can open over another one. The latest is the one that the user sees. */
const viewers: EntityViewerComponent[] = [];

/** Something that the knowledge base knows: what it is, and the pages about it. */
export default class EntityViewerComponent extends ZELKLayout<EntityViewerOptions, Entity> {
  declare tabGroupUi?: TabGroup;
  /**
   * Undefined on the home tab and when the entity has no pages.
   */
  declare selectedDashboard?: Dashboard;
  /**
   * Outlasts the tab group, so that a new one opens on the same tab. It is `HOME_TAB` while
   * `selectedDashboard` is undefined on the home tab.
   */
  declare selectedDashboardId?: Id;
  /** Carries the entity's newsletters and its settings for contributions. */
  declare area?: Dashboard;
  declare readonly behavior?: string;
  declare readonly printMode: boolean;
  declare private opensComments: boolean;
  /** What the entity is has a tab of its own, as on a phone. */
  declare private hasHomeTab: boolean;
  declare private drawer?: EntityDrawer;
  declare private pageViews?: Promise<PageViews>;

  /**
   * The print mode is read once and holds for the life of the viewer, even if the application's
   * state changes later. The fields are only declared, so no initializer overwrites these values
   * after the base constructor.
   */
  preinitialize(options: EntityViewerOptions = {}) {
    const printMode = Boolean(mainChannel.request('states:isInPrintMode'));
    Object.assign(this, { printMode, behavior: options.behavior });
    this.opensComments = options.cfg?.openCommentsAtStart ?? false;
  }

  className() {
    return 'entity-viewer';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return {
      header: '.js-header',
      tabs: '.js-tabs',
      home: '.js-home',
      banner: '.js-banner',
      page: '.js-page',
    };
  }

  /**
   * The listeners are set before an entity is loaded, so events can come early: `showEntity` then
   * stops for want of a drawer, and `loadArea` for want of an id.
   */
  initialize({ entityName, entityType }: EntityViewerOptions = {}) {
    // A viewer that lies under another one lets the event pass; otherwise both would open their
    // drawers.
    const toggle = (options?: AddInformationsOptions) => {
      if (viewers.at(-1) === this) this.toggleAddInformationsView(options);
    };
    this.listenTo(ventChannel, {
      [Events.ENTITY_REFRESH_ENTITY_GRAPH]: this.showEntity,
      [Events.ENTITY_TOGGLE_COMMENTS_VIEW]: () => viewers.at(-1) === this && this.toggleCommentsView(),
      [Events.ENTITY_TOGGLE_ADD_INFORMATIONS_VIEW]: () => toggle(),
      [Events.ENTITY_TOGGLE_ADD_RELATION_VIEW]: (addRelation: RelationFormOptions) => toggle({ addRelation }),
      [Events.ENTITY_TOGGLE_ADD_NEWSLETTER_VIEW]: () => toggle({ addNewsletter: true }),
      [Events.ENTITY_REFRESH_ENTITY_SCORE]: this.refreshScore,
      [Events.ENTITY_NEW_RELATION_CREATED]: this.refreshScore,
      // This event brings no entity, so the viewer passes its own; `refreshScore` drops a call
      // without a model.
      [Events.ENTITY_REFRESH_CUSTOMFIELDS]: () => this.refreshScore({ model: this.model }),
      [Events.ENTITY_REFRESH_ENTITY_DASHBOARDS]: this.refreshPages,
      [Events.ENTITY_REFRESH_NEWSLETTERS]: ({ area }: { area?: Dashboard } = {}) => {
        if (area) this.showArea(area);
        else this.loadArea();
      },
      [Events.ENTITY_REFRESH_AREA]: this.loadArea,
    });
    this.listenTo(uiChannel, 'page:resized', this.followSize);
    this.answerRequests();
    if (this.model || !entityName) return;
    // The store tells of a failure.
    void mainChannel
      .request('store:entity:getItemByName', { title: entityName })
      .done((entity) => {
        if (this.isDestroyed()) return;
        this.model = entity;
        if (entityType) entity.set({ entityType });
        // Any earlier render was empty, as there was no model. This one builds the screen and gets
        // `onUiReady` past its first check.
        this.render();
        this.listenTo(entity, 'destroy', this.leave);
      })
      .fail(() => this.leave());
  }

  /** Whoever shows it over his page takes it away. */
  private leave(): void {
    // A failed request can end after the viewer is gone, and then there is nothing to cancel.
    if (!this.isDestroyed()) this.trigger(Events.VIEW_CANCEL);
  }

  template() {
    if (!this.model) return noHtml;
    return html`<div class="entity-viewer__main">
        <div class="js-header"></div>
        <div class="js-tabs"></div>
        <div class="entity-viewer__body">
          <div class="entity-viewer__side js-home"></div>
          <div class="entity-viewer__column">
            <div class="js-banner"></div>
            <div class="js-page"></div>
          </div>
        </div>
      </div>
      <div zelk-layout-drawer side="right" width="400" breakpoint="1000" bordered="true"></div>`;
  }

  /** After the widgets of the template: they would be made once more of those that the views below bring. */
  onUiReady() {
    if (!this.model) return;
    this.el.classList.toggle('entity-viewer--component', this.isShortMode());
    // Printing makes no drawer. `showEntity` and `followSize` return without one, so a refresh or
    // a new window size does not rebuild the screen around the printed pages.
    if (this.printMode) return void this.printPages().catch(console.error);
    this.drawer = new EntityDrawer({
      layout: this,
      entity: this.model,
      // Passed as a function, so the drawer asks for the page views when it needs them and gets
      // the same ones as `showPage`.
      getPageViews: () => this.getPageViews(),
    });
    this.own(this.drawer, 'drawer');
    this.showEntity();
  }

  /**
   * The flag is cleared before the toggle, so that attaching the viewer again does not toggle the
   * comments a second time.
   */
  onAttach() {
    if (!this.opensComments) return;
    this.opensComments = false;
    this.toggleCommentsView();
  }

  /**
   * Waits on the promise, so page views that are still loading are destroyed as soon as they
   * arrive.
   */
  onBeforeDestroy() {
    // Full screen belongs to the document and would outlast the viewer; the class shows that this
    // viewer is the one that fills it.
    if (this.el.classList.contains(FULL_SCREEN)) document.exitFullscreen().catch(console.error);
    // A failure to load them has been told.
    this.pageViews?.then((views) => views.destroy()).catch(() => {});
  }

  // How it is presented

  isMobile(): boolean {
    return App.isMobileSize();
  }

  /** Beside other things there is only room for the entity itself. */
  isShortMode(): boolean {
    return this.options.componentContext === true;
  }

  /**
   * A behavior that is not given counts as wide; only "mobile" takes the columns away. This is
   * independent of `isMobile`, which asks for the size at the moment of the call.
   */
  isMultipleColumns(): boolean {
    return !this.isShortMode() && this.behavior !== 'mobile';
  }

  canAddWidget(): boolean {
    return !this.isShortMode() && checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_EDIT);
  }

  // What the header and the menus of the state do

  /** Fills the screen with the page, and the page with the entity: menus and dialogs hang in the page. */
  toggleFullScreen(): void {
    if (document.fullscreenElement) {
      document.exitFullscreen().catch(console.error);
      return;
    }
    document.documentElement.requestFullscreen().then(() => {
      // One controller for each time full screen is entered. The listener also hears of an exit by
      // the Escape key; it then removes the class and, through `abort`, itself. A destroyed viewer
      // counts as no longer full, which ends the listening as well.
      const end = new AbortController();
      const follow = () => {
        const isFull = Boolean(document.fullscreenElement) && !this.isDestroyed();
        this.el.classList.toggle(FULL_SCREEN, isFull);
        if (!isFull) end.abort();
      };
      document.addEventListener('fullscreenchange', follow, { signal: end.signal });
      // The change may have been announced before the listener was added, so the present state is
      // applied once by hand.
      follow();
    }, console.error);
  }

  toggleAddInformationsView(options?: AddInformationsOptions): void {
    // Widgets go on the page that is shown. On a phone there are none to add, and what was shown stays.
    const first = this.pages().at(0);
    if (first && !this.selectedDashboard && !this.isMobile()) this.tabGroupUi?.select(first.id!);
    this.drawer?.toggle(options).catch(console.error);
  }

  triggerToggleAddInformationsView(options?: AddInformationsOptions): void {
    this.toggleAddInformationsView(options);
  }

  toggleCommentsView(): void {
    this.drawer?.toggleComments().catch(console.error);
  }

  /** Opens the page once more, as it is printed. */
  print(): void {
    // The first character of the path gives way to the hash: "/x/9" becomes "#x/9/print".
    const path = mainChannel.request('controller:buildUrlForState', Consts.TYPE_ENTITY, this.model.id);
    window.open(`#${path.slice(1)}/print`);
  }

  /**
   * A subclass can supply other page views here. Callers go through `getPageViews`, which keeps
   * the result; a direct call would make a second set that `onBeforeDestroy` does not know.
   */
  protected createPageViews(): Promise<PageViews> {
    return mainChannel.request('entity:createPageViews');
  }

  /** Everything but the drawer, which keeps what the user is doing there. */
  private showEntity(): void {
    const { model, drawer } = this;
    if (!drawer) return;
    const header = new EntityHeaderView({
      model,
      canAdd: this.canAddWidget(),
      hasMenu: !this.isShortMode(),
      isMultipleColumns: this.isMultipleColumns(),
    });
    this.listenTo(header, {
      'toggle:comments': this.toggleCommentsView,
      'toggle:add': () => this.toggleAddInformationsView(),
      'toggle:full-screen': this.toggleFullScreen,
    });
    this.showChildView('header', header);
    // On a phone the home content has a tab of its own, and `showPage` puts it into the page
    // region instead.
    if (!this.isMobile()) this.showHome('home');
    this.showTabs();
    ventChannel.trigger(Events.ENTITY_IS_RENDERED, { commentsView: drawer.commentsView });
    // Comes after the header is shown, because `showArea` passes the area to the header that it
    // finds in the region.
    this.loadArea();
    this.highlightTerms().catch(console.error);
  }

  private loadArea(): void {
    const entityId = this.model?.id;
    if (!entityId) return;
    void mainChannel.request('store:dashboard:findOrCreateEntityArea', {
      entityId,
      createDashboardIfNotFound: false,
      context: this,
      success: (area) => this.showArea(area),
    });
  }

  private showArea(area: Dashboard): void {
    this.area = area;
    (this.getChildView('header') as EntityHeaderView | undefined)?.showArea(area);
  }

  // The pages

  private pages(): Collection<Dashboard> {
    return this.model.get('dashboards');
  }

  /**
   * Keeps the promise and not its result, so that calls made during loading share one set of
   * views. After a failure the field is cleared before the error goes on: the present callers get
   * the error, and the next call tries again.
   */
  private getPageViews(): Promise<PageViews> {
    return (this.pageViews ??= this.createPageViews().catch((error: unknown) => {
      this.pageViews = undefined;
      throw error;
    }));
  }

  /** Whoever turns his phone reads on, or writes on, in the page that he has before him. */
  private followSize(): void {
    // `hasHomeTab` tells for which size the tabs were built. As long as it agrees with the present
    // size, resizing changes nothing. From phone to wide window it is true against false, and the
    // tabs are built anew.
    if (!this.drawer || this.hasHomeTab === this.isMobile()) return;
    // A viewer that began on a phone has not filled the side column yet; one that has keeps its
    // content.
    if (!this.isMobile() && !this.getRegion('home').hasView()) this.showHome('home');
    this.showTabs(true);
  }

  /**
   * Replaces the tab group by one that fits the pages and the size. With `keepsPage`, a page that
   * is already on screen is not created again if the new group opens on it, so its state survives.
   */
  private showTabs(keepsPage = false): void {
    this.hasHomeTab = this.isMobile();
    const tabs = this.pages().map((page) => ({ id: page.id!, name: page.get('name') }));
    if (this.hasHomeTab) tabs.unshift({ id: HOME_TAB, name: t('main:entity.viewer.home') });
    // Opens on the tab chosen earlier, else on the one noted in the history, else on the group's
    // own default.
    const tabGroup = new TabGroup({
      template: () =>
        html`${tabs.map(({ id, name }) => html`<div md-tab md-tab-id="${id}" label="${name}"></div>`)}`,
      hideHeaderIfSingleTab: false,
      scrollable: true,
      selectedTabId: this.selectedDashboardId ?? this.readPage(),
    });
    this.tabGroupUi = tabGroup;
    // The group reports its first tab by the same event, without `old`. Listening therefore starts
    // before the group is shown, or the first page could be missed.
    this.listenTo(tabGroup, 'select:change', (_group: unknown, { old, new: tab }: TabChange) => {
      // Only a change from one tab to another is noted; the first report is no choice of the user
      // and must not overwrite the place.
      if (old && this.isPlace()) noteInPlace({ [PAGE]: tab.id });
      // Tab ids are strings while a page's id may be a number, hence `String`. If page 2 is shown
      // when the phone is turned, `old` is empty and "2" equals "2", so just the side column is
      // adapted.
      const isShown = !old && keepsPage && tab.id === String(this.selectedDashboard?.id);
      if (isShown) this.toggleSideFor(this.selectedDashboard!);
      else this.showPage(tab.id).catch(console.error);
    });
    this.showChildView('tabs', tabGroup);
    // Without tabs there is no page to show, so the page region is emptied here and the side
    // column brought back.
    if (tabs.length === 0) {
      this.selectedDashboard = undefined;
      this.getRegion('page').empty();
      this.toggleSide(true);
    }
    for (const page of this.pages()) {
      // This method runs many times over the same pages; without removing the old listener first,
      // one update would call the banner's method several times.
      this.stopListening(page.get('widgets'));
      this.listenTo(page.get('widgets'), 'update', this.showCreationBanner);
    }
    this.showCreationBanner();
  }

  /** Whether it is what the address leads to. */
  private isPlace(): boolean {
    return !this.isShortMode() && !App.isInKORVANEContext();
  }

  /** The page to which "back" or a reload leads. */
  private readPage(): string | null {
    // The noted page counts only while the user moves through the history; an entity opened in
    // another way starts on the default tab.
    const isReturning = this.isPlace() && mainChannel.request('states:isNavigatingThroughHistory');
    return isReturning ? readPlace().get(PAGE) : null;
  }

  /** A new entity has no page with anything on it. */
  private showCreationBanner(): void {
    const pages = this.pages();
    const region = this.getRegion('banner');
    // Also called at each change of a page's widgets: the first widget removes the banner, and
    // taking away the last one brings it back for whoever may add some.
    if (!this.canAddWidget() || pages.some((page) => page.get('widgets').length > 0))
      return void region.empty();
    const title = htmlText('main:entity.viewer.flash.creation-title');
    const message = htmlText(`main:entity.viewer.flash.${pages.length > 0 ? 'creation-message' : 'no-page'}`);
    region.show(new ZELKBanner({ template: () => html`<p><b>${title}</b><br />${message}</p>` }));
  }

  private async showPage(id: string): Promise<void> {
    // Without a home tab the id is looked up among the pages like any other.
    if (id === String(HOME_TAB) && this.hasHomeTab) {
      this.selectedDashboard = undefined;
      this.selectedDashboardId = HOME_TAB;
      this.toggleSide(false);
      this.showHome('page');
      return;
    }
    const page = this.pages().get(id);
    if (!page) return;
    this.selectedDashboard = page;
    this.selectedDashboardId = page.id!;
    this.toggleSideFor(page);
    // Emptied before the wait, so that the former page does not stand under the new tab while the
    // views load.
    this.getRegion('page').empty();
    // Gives way for a moment even if the views have long been loaded, so the check below is needed
    // each time.
    const views = await this.getPageViews();
    // Another tab may have been chosen in the meantime.
    if (this.isDestroyed() || this.selectedDashboard !== page) return;
    const view = views.createPage(page, {
      scrollContainer: this.el.querySelector<HTMLElement>('.entity-viewer__column')!,
      forceMobile: this.options.forceMobile ?? false,
      openAddWidgetsCallback: () => this.triggerToggleAddInformationsView({ openAddWidgets: true }),
    });
    this.showChildView('page', view);
  }

  private async printPages(): Promise<void> {
    // The printed document brings the home content on its first page, so the side column would
    // only repeat it.
    this.toggleSide(false);
    const [PrintView, pageViews] = await Promise.all([loadPrintView(), this.getPageViews()]);
    if (this.isDestroyed()) return;
    this.showChildView('page', new PrintView({ model: this.model, collection: this.pages(), pageViews }));
  }

  private showHome(region: 'home' | 'page'): void {
    this.showChildView(region, new HomeContent({ model: this.model, entityViewer: this }));
  }

  /**
   * The column goes with the first page only, and not on a phone, where its content has a tab.
   */
  private toggleSideFor(page: Dashboard): void {
    this.toggleSide(this.pages().indexOf(page) === 0 && !this.hasHomeTab);
  }

  private toggleSide(isShown: boolean): void {
    this.el.querySelector<HTMLElement>('.entity-viewer__side')!.hidden = !isShown;
  }

  private refreshPages({ model }: { model?: Entity } = {}): void {
    if (!model || model.id !== this.model?.id) return;
    const pages = this.pages();
    // The change may come from another instance of the same entity. Its pages are then taken into
    // the collection that this viewer's model already has; with the same instance there is nothing
    // to copy.
    if (model !== this.model) pages.set(model.get('dashboards').models);
    // The tabs follow the order of the collection, so sorting has to come before they are built.
    pages.sort();
    if (!this.printMode) this.showTabs();
  }

  /**
   * Every open viewer hears the event, and those that show another entity drop it. The request
   * carries the viewer's own instance, which may be a different object with the same id.
   */
  private refreshScore({ model }: { model?: Entity } = {}): void {
    if (!model || model.id !== this.model?.id) return;
    void mainChannel.request('store:entity:calculate-score', {
      model: this.model,
      context: this,
      useCache: false,
    });
  }

  /** What belongs to the entity's screen asks for it here; the latest viewer answers. */
  private answerRequests(): void {
    // The end of the list is the viewer on top. With A and then B open, B answers; once B is
    // destroyed, A does again.
    viewers.push(this);
    // Looks up its own position, since a lower viewer can be destroyed before the one above it.
    this.on('destroy', () => viewers.splice(viewers.indexOf(this), 1));
    // The replies look up the latest viewer at each request and not the one that registered them,
    // so it does no harm that every new viewer registers them again. With no viewer left they give
    // undefined.
    ventChannel
      .reply(Events.ENTITY_GET_SELECTED_DASHBOARD, () => viewers.at(-1)?.selectedDashboard)
      .reply(Events.ENTITY_GET_SELECTED_ENTITY, () => viewers.at(-1)?.model)
      .reply(Events.ENTITY_GET_COMMENTS_VIEW, async () => viewers.at(-1)?.drawer?.getCommentsView());
  }

  private async highlightTerms(): Promise<void> {
    const { cfg, termsToHighLight } = this.options;
    // The first source that is given decides: an empty list in the viewer's option means no terms,
    // even if `cfg` has some.
    const terms = termsToHighLight ?? cfg?.termsToHighLight ?? cfg?.highlights;
    if (!terms?.length) return;
    const Highlighter = await loadHighlighter();
    await loadQivConfig();
    if (this.isDestroyed()) return;
    // Takes a single term as well as a list: "a" becomes ["a"], and ["a", "b", "a"] becomes ["a",
    // "b"], as the set drops what is repeated.
    const highlighter = new Highlighter({ searchTerms: [...new Set([terms].flat())] });
    this.own(highlighter, 'highlighter').initHighlight({
      textContainer: this.$('.js-title, .js-post-it, .entity-home__summary'),
    });
  }
}

/**
 * Merges these requests into the channel's own interface, so that `reply` and `request` know their
 * types; nothing of it exists at run time.
 */
declare module '@/message-channels' {
  interface VentRequests {
    /** The page that the reader has before him. */
    [Events.ENTITY_GET_SELECTED_DASHBOARD](): Dashboard | undefined;
    [Events.ENTITY_GET_SELECTED_ENTITY](): Entity | undefined;
    [Events.ENTITY_GET_COMMENTS_VIEW](): Promise<AnyView | undefined>;
  }
}

declare module '@/events' {
  interface EventPayloads {
    [Events.ENTITY_IS_RENDERED](drawn: { commentsView?: AnyView }): void;
    [Events.ENTITY_TOGGLE_COMMENTS_VIEW](): void;
    [Events.ENTITY_TOGGLE_ADD_INFORMATIONS_VIEW](): void;
    [Events.ENTITY_TOGGLE_ADD_RELATION_VIEW](options: RelationFormOptions): void;
    /** Something that counts for the score has changed. */
    [Events.ENTITY_REFRESH_ENTITY_SCORE](changed: { model?: Entity }): void;
    [Events.ENTITY_REFRESH_ENTITY_DASHBOARDS](changed: { model?: Entity }): void;
    /**
     * May come without a payload, which is why its listener falls back on an empty object and then
     * loads the area itself.
     */
    [Events.ENTITY_REFRESH_NEWSLETTERS](saved?: { area?: Dashboard }): void;
    [Events.ENTITY_REFRESH_AREA](): void;
    [Events.ENTITY_TOGGLE_ADD_NEWSLETTER_VIEW](): void;
  }
}
