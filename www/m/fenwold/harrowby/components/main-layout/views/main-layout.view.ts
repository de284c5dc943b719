import { Consts } from '@/consts';
import Sections from '@/corvex/collections/sections.coll';
import type User from '@/corvex/models/user.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { hasModule, loadModule } from '@/lib/modules';
import { View, type ViewClass } from '@/lib/mvc';
import type { DisplayModes, StartParameters } from '@/lib/navigation/requests';
import type { ModalOptions } from '@/lib/shell/errors';
import { mainChannel, ventChannel } from '@/message-channels';
import InnerLayoutView from './inner-layout.view';

const MODAL = 'corvex/components/modal-generic/views/modal-generic.view';
const NAVBAR = 'harrowby/components/explorer-navbar/views/explorer-navbar.view';
const POPUP_NAVBAR = 'harrowby/components/explorer-navbar/views/explorer-navbar-popup.view';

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
  declare private explorerParams?: StartParameters;
  declare private user?: User;
  declare private mySpaceMode: MySpaceMode;
  declare private menuParams?: MenuParams;

  preinitialize() {
    this.mySpaceMode = Consts.MY_SPACE_MODE_TOP;
  }

  className() {
    return 'home-layout';
  }

  regions() {
    return {
      navbarRegion: '.home-header__navbar',
      breadcrumbRegion: '.home-layout__breadcrumb',
      innerLayoutRegion: '.home-layout__content',
      modalRegion: '.home-layout__modal',
    };
  }

  initialize() {
    this.listenTo(ventChannel, Events.APP_START_MAIN_LAYOUT, (params: StartParameters) => {
      this.explorerParams = params;
      this.start();
    });
    this.listenTo(ventChannel, Events.SHOW_LOADER, () => this.toggleLoader(true));
    this.listenTo(ventChannel, Events.HIDE_LOADER, () => this.toggleLoader(false));
    this.listenTo(ventChannel, Events.SHOW_MODAL, (options: ModalOptions) => void this.showModal(options));
    this.listenTo(ventChannel, Events.HIDE_MODAL, () => this.getRegion('modalRegion').empty());
    mainChannel.trigger('controller:setPageTitle');
  }

  template() {
    return html`<header class="home-header"><div class="home-header__navbar"></div></header>
      <div class="home-layout__loader mat-progress-bar hidden" role="progressbar">
        <div class="indeterminate"></div>
      </div>
      <div class="home-layout-inner">
        <div class="home-layout__breadcrumb"></div>
        <main id="main-content" class="home-layout__content"></main>
      </div>
      <div class="home-layout__modal"></div>`;
  }

  onRender() {
    this.showChildView('innerLayoutRegion', new InnerLayoutView());
  }

  /** Whether the layout can go on showing pages that are opened in these modes. */
  isBuiltFor(modes: DisplayModes): boolean {
    const built = this.explorerParams;
    return (
      this.menuParams !== undefined &&
      (Object.keys(modes) as (keyof DisplayModes)[]).every((name) => built?.[name] === modes[name])
    );
  }

  private start(): void {
    mainChannel.request('store:user:getCurrent').then((user) => (this.user = user));
    void this.showMenubar();
    ventChannel.trigger(Events.HIDE_LOADER);
  }

  async showMenubar(refresh = false): Promise<void> {
    let sections: Sections;
    try {
      sections = (await mainChannel.request('store:section:getCollection', {
        useCache: !refresh,
        error: (_sections, _response, event) => event.preventDefault(),
      })) as Sections;
    } catch {
      // The first navigation tells what is wrong.
      sections = new Sections();
    }
    if (this.isDestroyed()) return;
    this.menuParams = { user: this.user, sections, mySpaceMode: this.mySpaceMode };
    this.showNavbar().catch(console.error);
    if (!refresh) ventChannel.trigger(Events.STATES_NAVIGATE, this.explorerParams!);
  }

  private async showNavbar(): Promise<void> {
    const { printMode, iframeMode, popupMode } = this.explorerParams!;
    const id = popupMode ? POPUP_NAVBAR : NAVBAR;
    if (printMode || iframeMode || !hasModule(id)) return;
    const Navbar = await loadModule<ViewClass>(id);
    if (!this.isDestroyed()) this.showChildView('navbarRegion', new Navbar(this.menuParams));
  }

  private toggleLoader(isShown: boolean): void {
    this.$('.home-layout__loader').toggleClass('hidden', !isShown);
  }

  private async showModal(options: ModalOptions): Promise<void> {
    const Modal = await loadModule<ViewClass>(MODAL);
    if (!this.isDestroyed()) this.showChildView('modalRegion', new Modal(options));
  }
}
