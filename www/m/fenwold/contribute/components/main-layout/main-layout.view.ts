/*
 * Builds the page's header, side navigation, tabs and help area, and fills a tab with a starter
 * when it is first needed. Rendering creates the tab group; then begin either asks a phone's user
 * for a kind or goes straight to the first tab. Starters are loaded on demand, so a tab may have
 * changed by the time one arrives, and the code compares before it shows. Something shared reaches
 * a starter through goTo, at the start or after a finished contribution. The owner learns of tab
 * changes and created contributions through events.
 */
import App from '@/app';
import { Consts } from '@/consts';
import AppIconListView from '@/corvex/components/app-icon-list/app-icon-list.view';
import type { ContributeEntityOptions } from '@/corvex/components/contribute/contribute-entity/contribute-entity.view';
import ContributeStarter from '@/corvex/components/contribute/contribute-starter/contribute-starter.view';
import type { ContributeType } from '@/corvex/components/contribute/contribution';
import SidenavContent from '@/corvex/components/contribute/sidenav-content/sidenav-content.view';
import ModalHost from '@/corvex/components/modal-generic/modal-host.behavior';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Share } from '@/lib/mobile-services/mobile-helper-service';
import { View, type AnyView } from '@/lib/mvc';
import { isTouchOnly } from '@/lib/screen';
import { mainChannel, ventChannel } from '@/message-channels';
import MdSidenavContainer from '@/ui/sidenav/md-sidenav.behavior';
import TabGroup, { type TabChange } from '@/ui/Tab/TabGroup.view';
import { KINDS, TYPES } from '@/fenwold/contribute/kinds';
import UserMenuView from '@/fenwold/contribute/components/user-menu/user-menu.view';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';
import Overlays from './overlays.behavior';

const loadLauncher = lazy(() => import('@/fenwold/contribute/components/launcher/launcher-dialog.view'));
const loadDebugToolbar = lazy(() => import('@/corvex/components/debug-toolbar/views/debug-toolbar.view'));

/**
 * With a defaultTab the phone's launcher is not shown, and a valid share stays in storage for
 * later.
 */
export interface MainLayoutOptions {
  /** The tab that the address names. */
  defaultTab?: ContributeType;
  /** For new starters. */
  defaultParams?: ContributeEntityOptions;
}

/**
 * How long the user menu stays once the mouse has left the header, in milliseconds.
 */
const MENU_STAYS = 2000;

/**
 * Yields undefined for anything but a share of a known kind. Broken text throws in the parser, and
 * the text "null" parses but throws when its action is read; both end in the catch.
 */
function parseShare(json: string): Share | undefined {
  try {
    const share = JSON.parse(json) as Share;
    return share.action === 'share' && TYPES.includes(share.type) ? share : undefined;
  } catch {
    return undefined;
  }
}

/** What another app of the phone has shared. It is given out once, whatever becomes of it, and waits until there is room. */
function takeShare(hasRoom: (type: ContributeType) => boolean): Share | undefined {
  const storage = window.MobilePersistenceService;
  const json = storage?.getRouteParams();
  if (!json) return undefined;
  const share = parseShare(json);
  // Just a valid share waits for room: it stays in storage and the next call finds it again. Text
  // that is no valid share goes on to the removal, or it would be read anew each time.
  if (share && !hasRoom(share.type)) return undefined;
  // The caller gets the share without waiting for the removal, and a failed removal is merely
  // logged.
  storage!.removeRouteParams().catch(console.warn);
  return share;
}

/** The page of the application: a tab for each kind of contribution, which holds its starter or its preview. */
export default class MainLayout extends View<MainLayoutOptions> {
  declare mdComponent: MdSidenavContainer;
  /**
   * Created in onRender, so nothing that selects or reads a tab may run before that.
   */
  declare private tabGroup: TabGroup;
  declare private userMenu?: UserMenuView;
  declare private sharedData?: Share;

  className() {
    return 'contribute-layout';
  }

  behaviors() {
    return { MdSidenavContainer, ModalHost, Overlays };
  }

  regions() {
    const parts = ['applications', 'user', 'sidenav', 'tabs', 'help', 'debug'];
    // Makes pairs such as "tabs" and ".js-tabs-region". The kinds are region names too, which is
    // why a type can be passed directly to getRegion and showChildView. Their elements lie within
    // the tab group, so they can be filled only once it is shown.
    const regions = [...parts, ...TYPES].map((name) => [name, `.js-${name}-region`]);
    return { ...Object.fromEntries(regions), modalRegion: '.js-modal-region' };
  }

  events() {
    // The delayed closing is held under the key "menu". Entering the header again puts nothing in
    // its place, so the menu stays open.
    return {
      'click .js-menu': () => this.mdComponent.open(),
      'mouseleave .js-header': () => this.runLater(() => this.userMenu?.toggle(false), MENU_STAYS, 'menu'),
      'mouseenter .js-header': () => this.own(undefined, 'menu'),
    };
  }

  initialize() {
    // Who was led to a tab finds it after that contribution.
    this.sharedData = takeShare(() => !this.options.defaultTab);
    // A view sent for a tab takes the place of what the tab holds, as a preview does with its
    // starter. A new creation likewise replaces it, without the check for an empty tab that
    // fillTab makes.
    this.listenTo(ventChannel, {
      [Events.LAYOUT_SHOW_IN_TAB_CONTENT]: (type: ContributeType, view: AnyView) =>
        this.showChildView(type, view),
      [Events.LAYOUT_SHOW_NEW_CREATION]: (type: ContributeType) =>
        void this.beginAnew(type).catch(console.error),
    });
    mainChannel.trigger('controller:setPageTitle');
  }

  template() {
    const name = t('contribute:global.app-name');
    return html`<nav md-sidenav class="js-sidenav-region" aria-label="${name}"></nav>
      <header class="contribute-layout__header on-dark js-header">
        <button
          type="button"
          class="contribute-layout__menu js-menu"
          aria-label="${t('main:menubar.toggle')}"
        >
          <i class="icon icon-menu" aria-hidden="true"></i>
        </button>
        <h1>${name}</h1>
        <div class="contribute-layout__applications js-applications-region"></div>
        <div class="js-user-region"></div>
        ${waitingBar({ class: 'js-loader', label: t('main:dialog.wait'), hidden: true })}
      </header>
      <main class="contribute-layout__main">
        <div class="contribute-layout__sheet js-tabs js-tabs-region"></div>
        <div class="contribute-layout__help js-help-section" hidden>
          <button type="button" class="btn js-close-help">${t('main:contribute.layout.closeHelp')}</button>
          <div class="js-help-region"></div>
        </div>
      </main>
      <div class="js-modal-region"></div>
      ${env === 'dev' && html`<div class="body-debug-toolbar js-debug-region"></div>`}`;
  }

  onRender() {
    const drawTab = (type: ContributeType) =>
      html`<div md-tab md-tab-id="${type}" label="${t(`main:contribute.navigation.${type}`)}">
        <div class="contribute-tabs__page js-${type}-region"></div>
      </div>`;
    // A share and a defaultTab do not occur together, as initialize takes no share when the
    // address names a tab. A shared "url" opens that tab, a defaultTab "file" opens that one, and
    // with neither the page opens on the note.
    const firstTab = this.sharedData?.type ?? this.options.defaultTab ?? Consts.CONTRIBUTE_TYPE_NOTE;
    this.tabGroup = new TabGroup({ template: () => html`${TYPES.map(drawTab)}`, selectedTabId: firstTab });
    this.showChildView('tabs', this.tabGroup);
    this.listenTo(this.tabGroup, 'select:change', (_group: TabGroup, { old, new: tab }: TabChange) => {
      const type = tab.id as ContributeType;
      this.openTab(type).catch(console.error);
      // Without an old tab nothing was switched, so the owner is not told and leaves the address
      // as it is.
      if (old) this.trigger('tab:show', type);
    });
    this.showChildView('applications', new AppIconListView({ inline: true, displayLabel: true }));
    this.showUser().catch(console.error);
    this.begin(firstTab).catch(console.error);
    // The template draws the region for the toolbar under the same condition, so the two must
    // change together.
    if (env === 'dev') this.showDebugToolbar().catch(console.error);
  }

  /**
   * Loads the starter of a kind and shows it in the tab, replacing what was there. Whether that
   * may happen is for the caller to decide.
   */
  async _showNewContributePage(type: ContributeType): Promise<void> {
    const region = this.getRegion(type);
    // Remembered for the comparison after the loading. If two calls find the tab empty, the first
    // to finish shows its starter, and the second sees a different view and stops.
    const before = region.currentView;
    const Starter = await this.whileAlive<new (options?: ContributeEntityOptions) => AnyView>(
      KINDS[type].load(),
    );
    // A tab that was chosen twice meanwhile has its starter.
    if (region.currentView !== before) return;
    const starter = new Starter(this.options.defaultParams);
    this.listenTo(starter, Events.VIEW_SUCCESS, () => this.trigger(`${type}:created`));
    region.show(starter);
    this.trigger(`view:${type}:show`);
  }

  /**
   * What was shared while the last contribution was being written comes next, unless its tab holds another one, or he has gone
   * on to one meanwhile.
   */
  private async beginAnew(type: ContributeType): Promise<void> {
    await this._showNewContributePage(type);
    const current = this.tabGroup.getSelectedTab()!.id as ContributeType;
    // There is room if neither the share's own tab nor the selected one holds something begun.
    // After a finished note, with text at stake in the "url" tab, a shared "url" stays in storage,
    // while a shared "file" is taken if its tab is empty.
    const share = takeShare((tab) => !this.isBegun(tab) && !this.isBegun(current));
    if (share) await this.goTo(share.type, share);
  }

  /**
   * A starter counts as begun when it has something at stake. Another view, such as a preview,
   * counts by being there, and an empty tab does not count.
   */
  private isBegun(type: ContributeType): boolean {
    const view = this.getChildView(type);
    return view instanceof ContributeStarter ? view.isAtStake() : Boolean(view);
  }

  private async begin(firstTab: ContributeType): Promise<void> {
    const asks = App.isMobileSize() && !this.options.defaultTab && !this.sharedData;
    // The first tab is filled while the launcher loads, so there is a starter in it even if no
    // kind is chosen.
    if (asks) await Promise.all([this.fillTab(firstTab), this.showLauncher()]);
    else await this.goTo(firstTab, this.sharedData);
  }

  /** A tab keeps what was begun in it. */
  private async fillTab(type: ContributeType): Promise<void> {
    if (!this.getRegion(type).hasView()) await this._showNewContributePage(type);
  }

  /** Whoever presses a tab by mouse writes or pastes at once. By keys, one may be on the way to the next tab. */
  private async openTab(type: ContributeType): Promise<void> {
    await this.whileAlive(this.fillTab(type));
    // The focus is read after the loading: whoever has moved on from the tab meanwhile is not
    // drawn into the starter.
    const tab = document.activeElement;
    const starter = this.getChildView(type);
    const isPressed = tab?.matches('[role="tab"]:not(:focus-visible)') && !isTouchOnly();
    if (isPressed && starter instanceof ContributeStarter) starter.onFullyShow();
  }

  private async goTo(type: ContributeType, sharedData?: Share): Promise<void> {
    // If this changes the tab, openTab runs for it as well. Both may then load a starter, and the
    // comparison in _showNewContributePage keeps the second from replacing the first.
    this.tabGroup.select(type);
    await this.whileAlive(this.fillTab(type));
    const starter = this.getChildView(type);
    if (starter instanceof ContributeStarter) starter.onFullyShow({ sharedData });
  }

  private async showLauncher(): Promise<void> {
    const launcher = new (await this.whileAlive(loadLauncher()))();
    // Goes through goTo like any other start, so a tab that is filled already keeps its starter.
    this.listenTo(launcher, 'choose', (type: ContributeType) => void this.goTo(type).catch(console.error));
    this.own(launcher.open());
  }

  private async showUser(): Promise<void> {
    // Promise.resolve lets the store answer with a user or with a promise of one.
    const user = await this.whileAlive(Promise.resolve(mainChannel.request('store:user:getCurrent')));
    // Undefined until the user is known, so the header's mouse handler has to allow for its
    // absence.
    this.userMenu = new UserMenuView({ model: user });
    this.showChildView('user', this.userMenu);
    this.showChildView('sidenav', new SidenavContent({ user }));
  }

  private async showDebugToolbar(): Promise<void> {
    const Toolbar = await this.whileAlive(loadDebugToolbar());
    this.showChildView('debug', new Toolbar());
  }
}
