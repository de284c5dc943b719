import App from '@/app';
import { Consts, type TypeName } from '@/consts';
import Sections from '@/corvex/collections/sections.coll';
import BreadcrumbView from '@/corvex/components/breadcrumb/breadcrumb.view';
import ModalHost from '@/corvex/components/modal-generic/modal-host.behavior';
import { openPreferences } from '@/corvex/components/user-preferences/open-preferences';
import type { PreferencesPage } from '@/corvex/components/user-preferences/preferences-page.view';
import type User from '@/corvex/models/user.model';
import { Events } from '@/events';
import { getConfig, saveUserPref } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { View, type Id } from '@/lib/mvc';
import type { DisplayModes, NavigationResult, StartParameters } from '@/lib/navigation/requests';
import { scrollToAnchor } from '@/lib/navigation/scrolling';
import { isDeviceOnline, isPhoneApp } from '@/lib/phone-bridge';
import { mainChannel, ventChannel } from '@/message-channels';
import routes from '@/fenwold/harrowby/constants/routes';
import ExplorerNavbarPopupView from '@/fenwold/harrowby/components/explorer-navbar/views/explorer-navbar-popup.view';
import ExplorerNavbarView from '@/fenwold/harrowby/components/explorer-navbar/views/explorer-navbar.view';
import SideMenuView from '@/fenwold/harrowby/components/sidebar/views/side-menu.view';
import SideBarToggleButtonView from '@/fenwold/harrowby/components/sidebar/views/sidebar-toggle-button.view';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';
import InnerLayoutView from './inner-layout.view';
import StartFailedView from './start-failed.view';

const loadDebugToolbar = lazy(() => import('@/corvex/components/debug-toolbar/views/debug-toolbar.view'));

/** Where the reader has the menus of his own pages: in the bar at the top, or in the side menu. */
export type MySpaceMode = typeof Consts.MY_SPACE_MODE_TOP | typeof Consts.MY_SPACE_MODE_SIDEBAR;

/** What the menus of the portal are built from. */
export interface MenuParams {
  user?: User;
  sections: Sections;
  mySpaceMode: MySpaceMode;
}

/** The frame of every page of the portal: its menus, the states' views, and what lies over them. */
export default class HomeLayout extends View {
  declare protected explorerParams?: StartParameters;
  declare private user?: User;
  /** What the page shows in the bar's place while the scripts are on their way: it stays until there are menus. */
  declare private firstBar: Element | null;
  declare protected menuParams?: MenuParams;
  declare private headerSize: ResizeObserver;
  declare private pathSight: IntersectionObserver;
  declare private hasShownPage: boolean;
  /** Until there is a first page, the waiting sign stays. */
  declare private isOpening: boolean;
  declare private isLoading: boolean;

  preinitialize() {
    this.hasShownPage = false;
    this.isOpening = true;
    this.isLoading = false;
  }

  className() {
    return 'home-layout';
  }

  behaviors() {
    return { ModalHost };
  }

  regions() {
    return {
      navbarRegion: '.home-header__navbar',
      sidebarToggleButtonRegion: '.home-layout__sidebar-button',
      sidebarRegion: '.home-layout__sidebar',
      breadcrumbRegion: '.home-layout__breadcrumb',
      innerLayoutRegion: '.home-layout__content',
      modalRegion: '.home-layout__modal',
    };
  }

  events() {
    return {
      'click .home-layout__skip': () => this.focusContent(),
      'click .home-layout__scrim': () => this.toggleSideBar(false),
    };
  }

  initialize() {
    const listeners = {
      [Events.APP_START_MAIN_LAYOUT]: (params: StartParameters) => {
        this.explorerParams = params;
        this.start();
      },
      [Events.SHOW_LOADER]: () => this.showAppLoader(),
      [Events.HIDE_LOADER]: () => this.hideAppLoader(),
      [Events.EDIT_PROFILE]: () => this.displayEditProfileForm(),
      [Events.EDIT_NOTIFICATIONS]: () => this.displayEditNotifications(),
      [Events.STATES_GO_TO_FIRST_ANCHOR]: () => this.goToFirstAnchor(),
      [Events.STATES_GO_TO_ANCHOR]: (anchor: string, offset?: number) => this.goToAnchor(anchor, offset),
      [Events.SIDEBAR_TOGGLE]: (state?: unknown) => this.toggleSideBar(state),
      [Events.STATES_NAVIGATE_SECTIONS]: (id?: Id) => this.navigateWithinSections(id),
      [Events.STATES_NAVIGATE_VIA_MAIN_MENU]: (type: TypeName) => this.navigateViaMainMenu(type),
      [Events.STATES_UPDATE_AFTER_NAVIGATE]: (result: NavigationResult) => this.afterNavigation(result),
      [Events.TOGGLE_MY_SPACE_MODE]: (mode: MySpaceMode) => this.changeMySpaceMode(mode),
      [Events.HEADER_HEIGHT_CHANGED]: () => this.updateExplorerMargin(),
    };
    this.listenTo(ventChannel, listeners);
    this.listenToOnce(ventChannel, Events.STATES_DISPLAY_INNER_LAYOUT_MAIN_VIEW, () => {
      this.isOpening = false;
      this.updateLoader();
    });
    this.firstBar = App.getRegion().el.querySelector('.home-header__navbar > *');
    this.headerSize = new ResizeObserver(() => ventChannel.trigger(Events.HEADER_HEIGHT_CHANGED));
    // Path and title name the page; the bar does once they have scrolled away.
    this.pathSight = new IntersectionObserver((seen) =>
      this.el.classList.toggle('home-layout--named', Boolean(seen.at(-1)?.isIntersecting)),
    );
    mainChannel.trigger('controller:setPageTitle');
  }

  template() {
    return html`<button class="home-layout__skip" type="button">${t('harrowby:layout.skip')}</button>
      <div class="home-custom-header" hidden></div>
      <header class="home-header">
        <div class="home-layout__sidebar-button"></div>
        <div class="home-header__navbar"></div>
      </header>
      ${waitingBar({ class: 'home-layout__loader', label: t('main:dialog.wait') })}
      <div class="home-layout__scrim"></div>
      <aside class="home-layout__sidebar"></aside>
      <div class="home-layout-inner">
        <div class="home-layout__breadcrumb"></div>
        <main id="main-content" class="home-layout__content" tabindex="-1"></main>
      </div>
      <div class="home-layout__modal"></div>`;
  }

  onRender() {
    this.showChildView('innerLayoutRegion', new InnerLayoutView());
    if (this.firstBar) this.el.querySelector('.home-header__navbar')!.append(this.firstBar);
    this.headerSize.observe(this.header());
    this.pathSight.observe(this.el.querySelector('.home-layout__breadcrumb')!);
    if (App.inDebugMode()) this.initDebugToolbar().catch(console.error);
  }

  onBeforeDestroy() {
    this.headerSize.disconnect();
    this.pathSight.disconnect();
  }

  // Start

  /** Whether the layout can go on showing pages that are opened in these modes. */
  isBuiltFor(modes: DisplayModes): boolean {
    const names = Object.keys(modes) as (keyof DisplayModes)[];
    return Boolean(this.menuParams) && names.every((name) => this.explorerParams?.[name] === modes[name]);
  }

  private start(): void {
    mainChannel.request('store:user:getCurrent').then((user) => (this.user = user));
    const { printMode, iframeMode } = this.explorerParams!;
    const isOffline = isPhoneApp() && !isDeviceOnline();
    if (printMode || iframeMode || isOffline) this.getRegion('navbarRegion').empty();
    if (isOffline) {
      ventChannel.trigger(Events.STATES_NAVIGATE, this.explorerParams!);
      this.listenToDom(document, 'online', () => void this.showMissingMenus().catch(console.error));
    } else {
      void this.showMenubar();
      this.showBreadcrumb();
    }
    ventChannel.trigger(Events.HIDE_LOADER);
  }

  /** The platform, which knows what the menus hold, couldn't be reached at the start. */
  private async showMissingMenus(): Promise<void> {
    if (this.menuParams) return;
    this.user = await mainChannel.request('store:user:getCurrent');
    await this.showMenubar(true);
    this.showBreadcrumb();
  }

  /** Builds the menus. The first time, the first page of the portal follows. */
  async showMenubar(refresh = false): Promise<void> {
    const sections = await this.fetchSections(!refresh);
    if (this.isDestroyed()) return;
    this.menuParams = {
      user: this.user,
      sections: sections ?? new Sections(),
      mySpaceMode: this.getMySpaceMode(),
    };
    const { printMode, iframeMode, popupMode } = this.explorerParams!;
    if (printMode || iframeMode) this.getRegion('navbarRegion').empty();
    else if (popupMode) this.showChildView('navbarRegion', new ExplorerNavbarPopupView());
    else {
      this.showChildView('navbarRegion', new ExplorerNavbarView(this.menuParams));
      this.showChildView('sidebarRegion', new SideMenuView(this.menuParams));
      this.showSidebarToggleButton();
      this.showCustomHeader();
    }
    if (refresh) return;
    // Without the sections the page may still open: the first one that does brings them back to the menus.
    if (!sections) {
      this.listenToOnce(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, () => void this.showMenubar(true));
    }
    // When the home page fails like them, the page that stands in its place says so: no alert has to.
    const isSilent = !sections && this.explorerParams!.route[0] === Consts.TYPE_SECTIONS_ALL;
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      ...this.explorerParams!,
      ...(isSilent && { silentError: true }),
    });
  }

  private async fetchSections(useCache: boolean): Promise<Sections | undefined> {
    try {
      return await mainChannel.request('store:section:getCollection', {
        useCache,
        error: (_sections, _response, event) => event.preventDefault(),
      });
    } catch {
      return undefined;
    }
  }

  /** A banner above the menus; the style sheet of an account gives it its height and its picture. */
  showCustomHeader(): void {
    this.el.querySelector<HTMLElement>('.home-custom-header')!.hidden = false;
  }

  showBreadcrumb(): void {
    const { printMode, popupMode } = this.explorerParams!;
    const region = this.getRegion('breadcrumbRegion');
    if (printMode || popupMode || region.hasView()) return;
    region.show(new BreadcrumbView({ iframeMode: mainChannel.request('states:isInIframeMode') }));
  }

  async initDebugToolbar(): Promise<void> {
    const Toolbar = await loadDebugToolbar();
    if (this.isDestroyed()) return;
    this.$el.append('<div class="body-debug-toolbar"></div>');
    this.addRegion('debugToolbarRegion', '.body-debug-toolbar');
    this.showChildView('debugToolbarRegion', new Toolbar());
  }

  // What lies over the page

  private showAppLoader(): void {
    this.isLoading = true;
    this.updateLoader();
  }

  private hideAppLoader(): void {
    this.isLoading = false;
    this.updateLoader();
    // A first page that couldn't be shown leaves the way to try again, unless the user is taken to another one.
    setTimeout(() => {
      const isWaiting = this.isDestroyed() || !this.menuParams || this.isLoading;
      if (isWaiting || mainChannel.request('states:getCurrentContext')) return;
      const isHome = this.explorerParams?.route[0] === Consts.TYPE_SECTIONS_ALL;
      ventChannel.trigger(Events.STATES_DISPLAY_INNER_LAYOUT_MAIN_VIEW, new StartFailedView({ isHome }));
    });
  }

  displayEditProfileForm(action?: PreferencesPage, title?: string): void {
    openPreferences(action, title).catch(console.error);
  }

  displayEditNotifications(): void {
    this.displayEditProfileForm('notifications');
  }

  // Places on the page

  goToAnchor(anchor: string, offset = 0): void {
    scrollToAnchor(anchor, offset);
  }

  goToFirstAnchor(): void {
    this.goToAnchor('[id^="section-"]', this.header().clientHeight);
  }

  /** Leads to a section; without an id, or with that of the home entry, to the top of the home page. */
  navigateWithinSections(id?: Id): void {
    const anchor = `#section-${id}`;
    if (this.getMySpaceMode() === Consts.MY_SPACE_MODE_SIDEBAR)
      ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
    else ventChannel.trigger(Events.TOGGLE_NAVBAR_DROPDOWN);
    if (document.querySelector(anchor)) {
      ventChannel.trigger(Events.STATES_GO_TO_ANCHOR, anchor, this.header().clientHeight);
    } else {
      const cfg = { anchor: Number(id) ? anchor : '#main-content' };
      ventChannel.trigger(Events.STATES_NAVIGATE, { route: [Consts.TYPE_SECTIONS_ALL], cfg });
    }
  }

  navigateViaMainMenu(type: TypeName): void {
    const configs = {
      [Consts.TYPE_MY_CONTRIBUTIONS]: {
        filters: { myContrib: true, type: Consts.TYPE_CAPITALIZED_DOCUMENT },
      },
      [Consts.TYPE_MY_ENTITIES]: { filters: { type: Consts.TYPE_ENTITY, docType: 'myEnt' }, useCache: false },
    };
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: [type],
      cfg: configs[type as keyof typeof configs],
    });
  }

  private afterNavigation({ currentContext }: NavigationResult): void {
    if (currentContext.data instanceof Sections) this.updateSections(currentContext.data);
    const { anchor } = currentContext.cfg;
    if (anchor) this.goToAnchor(anchor, this.header().clientHeight);
    // Whoever followed a link goes on in the new page: the link is gone, at the latest when the menus have changed.
    if (this.hasShownPage) {
      queueMicrotask(() => document.activeElement === document.body && this.focusContent());
    }
    this.hasShownPage = true;
  }

  /** The menus show the sections as the home page last did: one may have been moved, added or deleted. */
  private updateSections(sections: Sections): void {
    for (const region of ['navbarRegion', 'sidebarRegion']) {
      const menu = this.getChildView(region);
      if (menu instanceof ExplorerNavbarView || menu instanceof SideMenuView)
        menu.options.sections = sections;
    }
  }

  private focusContent(): void {
    this.getRegion('innerLayoutRegion').el.focus({ preventScroll: true });
  }

  private updateExplorerMargin(): void {
    this.el.style.setProperty('--header-height', `${this.header().offsetHeight}px`);
  }

  // The side menu

  toggleSideBar(state?: unknown): void {
    if (!this.getRegion('sidebarRegion').hasView()) return;
    this.el.classList.toggle('home-layout--sidebar-opened', typeof state === 'boolean' ? state : undefined);
  }

  getMySpaceMode(): MySpaceMode {
    return getConfig('global.mySpaceMode', Consts.MY_SPACE_MODE_TOP);
  }

  setMySpaceMode(mode: MySpaceMode): void {
    saveUserPref('mySpaceMode', mode);
  }

  showSidebarToggleButton(): void {
    if (this.getMySpaceMode() === Consts.MY_SPACE_MODE_SIDEBAR) {
      this.showChildView('sidebarToggleButtonRegion', new SideBarToggleButtonView());
    } else {
      this.getRegion('sidebarToggleButtonRegion').empty();
    }
  }

  private changeMySpaceMode(mode: MySpaceMode): void {
    const isInSidebar = mode === Consts.MY_SPACE_MODE_SIDEBAR;
    this.setMySpaceMode(mode);
    this.showSidebarToggleButton();
    ventChannel.trigger(Events.TOGGLE_NAVBAR_DROPDOWN, routes.MY_FOLLOWED_TOPICS, !isInSidebar);
    if (isInSidebar) ventChannel.trigger(Events.SIDEBAR_TOGGLE, true);
  }

  private header(): HTMLElement {
    return this.el.querySelector('.home-header')!;
  }

  private updateLoader(): void {
    this.el.querySelector<HTMLElement>('.home-layout__loader')!.hidden = !this.isLoading && !this.isOpening;
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** Opens the side menu, closes it or, without a boolean, does what it is time for. */
    [Events.SIDEBAR_TOGGLE](state?: unknown): void;
    /** Opens or closes the panel of a tab in the bar; without a type, whichever is open closes. */
    [Events.TOGGLE_NAVBAR_DROPDOWN](type?: string, state?: boolean): void;
    [Events.TOGGLE_MY_SPACE_MODE](mode: MySpaceMode): void;
    [Events.STATES_NAVIGATE_SECTIONS](id?: Id): void;
    [Events.STATES_NAVIGATE_VIA_MAIN_MENU](type: TypeName): void;
    /** Scrolls to a place on the page; the offset is what covers its top. */
    [Events.STATES_GO_TO_ANCHOR](anchor: string, offset?: number): void;
    [Events.STATES_GO_TO_FIRST_ANCHOR](): void;
    [Events.HEADER_HEIGHT_CHANGED](): void;
    [Events.EDIT_PROFILE](): void;
    [Events.EDIT_NOTIFICATIONS](): void;
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'global.mySpaceMode': MySpaceMode;
  }
}
