import App from '@/app';
import { Consts } from '@/consts';
import QuickSearchView from '@/corvex/components/metasearch/quick-search/quick-search.view';
import { Events } from '@/events';
import { createSectionEntries } from '@/fenwold/harrowby/components/menu-entries/section-entries';
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy, type Lazy } from '@/lib/lazy';
import type { ViewClass } from '@/lib/mvc';
import { coverPage } from '@/lib/navigation/steps';
import { mainChannel, metasearchChannel, uiChannel, ventChannel } from '@/message-channels';
import { iconButton } from '@/ui/core/icon-button';
import routes from '@/fenwold/harrowby/constants/routes';
import type { MenuParams } from '@/fenwold/harrowby/components/main-layout/views/main-layout.view';
import NotificationsButton from '@/fenwold/harrowby/components/notifications/notifications-button.view';
import ExplorerNavbarDropdownView from './explorer-navbar-dropdown.view';
import NavbarView from './navbar.view';
import { MySpaceDropdownView, OnboardDropdownView } from './tabs';

/** Where the tabs stand, and the panels that they open, by the tabs' types. */
const TABS: Record<string, { item: string; panel: Lazy<ViewClass> }> = {
  [routes.ONBOARD]: {
    item: '.navbar-onboard-dropdown',
    panel: lazy(() => import('@/fenwold/harrowby/components/onboard/views/onboard-navbar-menu.view')),
  },
  [routes.MY_FOLLOWED_TOPICS]: {
    item: '.navbar-myspace-button',
    panel: lazy(() => import('./explorer-navbar-dropdown-myspace.view')),
  },
  [routes.USER]: {
    item: '.navbar-menu-username',
    panel: lazy(() => import('./explorer-navbar-dropdown-user.view')),
  },
};
/** How long a panel stays open when the pointer has left the bar, in milliseconds. */
const CLOSING_DELAY = 2000;
/** Clicks here leave an open panel open. */
const PANEL_CONTROLS = ['.button-my-space-mode', ...Object.values(TABS).map(({ item }) => item)].join();

/** The bar at the top of the portal: where the user is, what he can do there, and the menus of all other places. */
export default class ExplorerNavbarView extends NavbarView<MenuParams> {
  declare private timeoutCallbackLock: number;
  /** The tab whose panel was asked for last. */
  declare private activeTab?: string;
  declare private toggling?: Promise<void>;
  declare private quickSearch?: QuickSearchView;

  preinitialize() {
    this.timeoutCallbackLock = 0;
  }

  regions() {
    return {
      ...super.regions(),
      quickSearchRegion: '.explorer-navbar__quick-search',
      onboardRegion: '.navbar-onboard-dropdown',
      myspaceRegion: '.navbar-myspace-button',
      notificationsRegion: '.explorer-navbar__notifications',
      userRegion: '.navbar-menu-username',
      dropdownCollapsableContentRegion: '.explorer-navbar__panel',
    };
  }

  events() {
    return {
      'click .explorer-navbar__home': 'onClickHome',
      mouseenter: 'onMouseEnter',
      mouseleave: 'onMouseLeaveAction',
      keydown: 'onKeydown',
    };
  }

  initialize() {
    super.initialize();
    this.listenTo(ventChannel, Events.TOGGLE_NAVBAR_DROPDOWN, (type?: string, state?: boolean) => {
      this.toggling = this.toggleDropdownCollapsable(type, state).catch(console.error);
    });
    this.listenTo(ventChannel, Events.TOGGLE_MY_SPACE_MODE, this.setMySpaceMode);
    // On a phone the panel is a step of its own.
    this.listenTo(
      uiChannel,
      'page:back',
      () => this.activeTab && !App.isMobile() && this.hideNavbarDropdown(),
    );
    this.listenToDom(window, 'click', ({ target }) => {
      if (target instanceof Element) this.onWindowClick(target);
    });
  }

  template() {
    return html`<nav class="explorer-navbar__bar" aria-label="${t('harrowby:navbar.title')}">
        <div class="explorer-navbar__back"></div>
        ${this.drawBrand()} ${this.drawPlace()}
        <div class="explorer-navbar__quick-search phone-hide"></div>
        ${iconButton('icon icon-search', t('harrowby:navbar.search'), { 'mdc-icon-button': true, class: 'explorer-navbar__search-icon phone-only', 'on-click': 'onSearchIconClick' })}
        <ul class="explorer-navbar__tabs">
          <li class="navbar-onboard-dropdown"></li>
          <li class="navbar-myspace-button"></li>
          <li class="explorer-navbar__notifications"></li>
          <li class="navbar-menu-username"></li>
        </ul>
      </nav>
      <div class="explorer-navbar__panel" hidden></div>`;
  }

  onRender() {
    this.showDropDownMenus();
    this.displayMenu();
    this.showChildView('notificationsRegion', new NotificationsButton());
    this.quickSearch = this.showChildView('quickSearchRegion', new QuickSearchView());
    this.updateViewWithContext();
  }

  // Tabs and their panels

  showDropDownMenus(): void {
    const tab = (type: string, icon: string, title: string) => ({
      type,
      icon,
      title: t(`harrowby:navbar.${title}`),
    });
    this.showChildView(
      'onboardRegion',
      new OnboardDropdownView(tab(routes.ONBOARD, 'icon-home', 'sections')),
    );
    this.showChildView(
      'myspaceRegion',
      new MySpaceDropdownView(tab(routes.MY_FOLLOWED_TOPICS, 'icon-eye', 'my-space')),
    );
    void this.showUserName();
  }

  private async showUserName(): Promise<void> {
    const model = this.options.user ?? (await mainChannel.request('store:user:getCurrent'));
    if (this.isDestroyed()) return;
    const title = () => t('harrowby:navbar.user-menu', { name: model.get('name') });
    const options = { type: routes.USER, icon: 'icon-user', title: title(), model };
    const menu = new ExplorerNavbarDropdownView(options);
    menu.listenTo(model, 'change:name', () => menu.$el.attr({ title: title(), 'aria-label': title() }));
    this.showChildView('userRegion', menu);
  }

  displayMenu(): void {
    this.setMySpaceMode(this.options.mySpaceMode);
  }

  /** In the side menu the user has his pages all the time, except on a phone. */
  private setMySpaceMode(mode: MenuParams['mySpaceMode']): void {
    this.el.classList.toggle('explorer-navbar--side-menu', mode === Consts.MY_SPACE_MODE_SIDEBAR);
  }

  /** Opens the panel of a tab, or closes it when it is open and nothing else is asked for. */
  async toggleDropdownCollapsable(type?: string, state?: boolean): Promise<void> {
    if (state) {
      ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
      this.quickSearch?.closeSearchResults();
    }
    // Whoever works in a panel that closes goes on at its tab, and comes back there from a dialog.
    if (!type && this.activeTab && this.panel().contains(document.activeElement))
      this.focusTab(this.activeTab);
    const loadPanel = type && TABS[type]?.panel;
    const isWanted = loadPanel && (state ?? this.activeTab !== type);
    this.activeTab = isWanted ? type : undefined;
    for (const tab of Object.keys(TABS)) this.setActiveTab(tab, tab === this.activeTab);
    // On a desk it comes and goes with the pointer.
    const goBack = () => {
      this.hideNavbarDropdown();
      return true;
    };
    this.own(isWanted && App.isMobile() ? coverPage({ goBack }) : undefined, 'cover');
    if (!isWanted) {
      this.panel().hidden = true;
      return;
    }
    const Panel = await loadPanel();
    if (this.isDestroyed() || this.activeTab !== type) return;
    this.panel().hidden = false;
    this.showChildView(
      'dropdownCollapsableContentRegion',
      new Panel({ model: this.options.user, collection: createSectionEntries(this.options.sections) }),
    );
  }

  setActiveTab(type: string, isActive: boolean): void {
    const item = this.tabItem(type);
    item.classList.toggle('active', isActive);
    item.querySelector('[aria-expanded]')?.setAttribute('aria-expanded', String(isActive));
  }

  hideNavbarDropdown(): void {
    ventChannel.trigger(Events.TOGGLE_NAVBAR_DROPDOWN);
  }

  onMouseEnter(): void {
    this.timeoutCallbackLock++;
  }

  onMouseLeaveAction(): void {
    if (App.isMobile()) return;
    const lock = this.timeoutCallbackLock;
    this.runLater(
      () => this.activeTab && this.timeoutCallbackLock === lock && this.hideNavbarDropdown(),
      CLOSING_DELAY,
    );
  }

  onWindowClick(element: Element): void {
    if (this.activeTab && !element.closest(PANEL_CONTROLS)) this.hideNavbarDropdown();
    if (!element.closest('.explorer-navbar__quick-search')) this.quickSearch?.closePopups();
  }

  /** The arrow leads from a tab into its panel, and Escape back. */
  onKeydown(event: KeyboardEvent): void {
    const { activeTab } = this;
    if (event.key === 'Escape' && activeTab) {
      this.hideNavbarDropdown();
      this.focusTab(activeTab);
    } else if (event.key === 'ArrowDown') {
      const type = Object.keys(TABS).find((tab) => this.tabItem(tab).contains(event.target as Element));
      if (!type) return;
      event.preventDefault();
      if (activeTab !== type) ventChannel.trigger(Events.TOGGLE_NAVBAR_DROPDOWN, type, true);
      void this.toggling?.then(() => {
        this.panel().querySelector<HTMLElement>('a, button, [tabindex="0"]')?.focus();
      });
    }
  }

  // Where the user is

  updateViewWithContext(): void {
    this.updateBackButton();
    this.updateLabel();
    this.updateActionMenu();
    this.toggleQuicksearch();
    this.updateIconActionButton();
  }

  /** On small screens the way back takes the place of the menus, except at home. */
  private updateBackButton(): void {
    const isAtHome = this.isAtHome();
    this.el.classList.toggle('explorer-navbar--home', isAtHome);
    if (isAtHome) this.showBackButton('menu', 'menu', () => ventChannel.trigger(Events.SIDEBAR_TOGGLE));
    else this.showBackButton('arrow-back', 'back', () => this.onClickBack());
  }

  onClickHome(): void {
    ventChannel.trigger(Events.GO_HOME);
  }

  // Search

  /** The home page has a search of its own, unless the platform is set up without it. */
  toggleQuicksearch(): void {
    const context = mainChannel.request('states:getCurrentContext');
    const hasOwnSearch =
      context?.type === Consts.TYPE_SECTIONS_ALL && Boolean(getConfig('metasearch.global.homepage'));
    const hide = (part: string, isHidden: boolean) =>
      this.$(`.explorer-navbar__${part}`).toggleClass('hidden', isHidden);
    hide('search-icon', hasOwnSearch);
    hide('quick-search', hasOwnSearch || !context?.displayQuickSearch);
  }

  onSearchIconClick(): void {
    if (mainChannel.request('states:getCurrentContext')?.type === Consts.TYPE_META_SEARCH) {
      metasearchChannel.trigger(Consts.MS_TOGGLE_RESULT_LIST, false);
    } else {
      App.restorePreviousSearchContext();
    }
  }

  private focusTab(type: string): void {
    this.tabItem(type).querySelector('button')?.focus();
  }

  private panel(): HTMLElement {
    return this.el.querySelector('.explorer-navbar__panel')!;
  }

  private tabItem(type: string): Element {
    return this.el.querySelector(TABS[type]!.item)!;
  }
}

declare module '@/message-channels' {
  interface MetasearchNotifications {
    /** Shows the results on a small screen or, with `false`, the filters. */
    [Consts.MS_TOGGLE_RESULT_LIST](isShown: boolean): void;
  }
}
