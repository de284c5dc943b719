/*
 * Lays out a side menu in three regions and joins them by messages: the header announces clicks on
 * `ventChannel`, and this view opens the submenu or swaps the content in response. The content
 * region holds either what `renderData` shows or the edit buttons. Subclasses change the parts
 * through `headerView`, `getSubMenu` and `renderData`.
 */
import type User from '@/corvex/models/user.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { View, type AnyView, type ViewClass } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import EditButtons from './edit-buttons.view';
import SidebarHeaderView from './sidebar-header.view';
import SidebarSubmenu from './sidebar-submenu.view';

export interface SidebarOptions {
  user: User;
  displayEditProfileButton?: boolean;
}

/** How far a finger moves, in pixels, when it pushes the menu aside. */
const SWIPE = 50;

/** The base of side menus: the user, his own menu, and below it what the application shows by `renderData`. */
export default class SidebarGeneric<O extends object = object> extends View<O & SidebarOptions> {
  declare private submenu: AnyView;
  declare private start: { x: number; y: number };

  /**
   * A subclass with its own `initialize` must call this one: `onRender` needs the submenu made
   * here, and the listeners start here.
   */
  initialize(_options?: O & SidebarOptions) {
    this.submenu = this.getSubMenu();
    // The arrow function keeps any payload from arriving as `isShown`, so this event is a plain
    // flip.
    this.listenTo(ventChannel, Events.SUBMENU_TOGGLE, () => this.toggleSubmenu());
    this.listenTo(ventChannel, Events.SHOW_PROFILE_EDITION, this.showProfileEdition);
    this.listenTo(ventChannel, Events.HIDE_PROFILE_EDITION, this.hideProfileEdition);
  }

  /** The class of the view at the top. */
  headerView(): ViewClass {
    return SidebarHeaderView;
  }

  getSubMenu(): AnyView {
    return new SidebarSubmenu();
  }

  /** Shows the application's own part in the region "content". */
  renderData(): void {}

  className() {
    return 'sidebar-container scrollable';
  }

  regions() {
    return { header: '.sidebar__header', submenu: '.sidebar__submenu', content: '.sidebar__content' };
  }

  events() {
    return { touchstart: 'onTouchStart', touchend: 'onTouchEnd' };
  }

  template() {
    return html`<div class="sidebar__header"></div>
      <div class="sidebar__submenu"></div>
      <div class="sidebar__content"></div>`;
  }

  onRender() {
    const { displayEditProfileButton, user } = this.options;
    const Header = this.headerView();
    this.showChildView('header', new Header({ model: user, displayEditProfileButton }));
    // The regions exist by now, so an override can show its view in "content" right away.
    this.renderData();
    this.showChildView('submenu', this.submenu);
    this.toggleSubmenu(false);
  }

  onTouchStart({ originalEvent }: JQuery.TouchStartEvent) {
    // Browsers may reuse the touch itself.
    const { clientX: x, clientY: y } = originalEvent!.changedTouches[0]!;
    this.start = { x, y };
  }

  onTouchEnd({ originalEvent }: JQuery.TouchEndEvent) {
    const end = originalEvent!.changedTouches[0]!;
    // From (200, 100) to (120, 130) x is -80 and y is 30: beyond 50 pixels to the left, and 80 > 2
    // * 30, so it counts as a swipe. With y at 45 it would not, as 80 < 90; such a slanted move is
    // left to scrolling.
    const [x, y] = [end.clientX - this.start.x, end.clientY - this.start.y];
    if (x < -SWIPE && -x > 2 * Math.abs(y)) ventChannel.trigger(Events.SIDEBAR_TOGGLE, {});
  }

  private toggleSubmenu(isShown?: boolean): void {
    const { classList } = this.getRegion('submenu').el;
    // The second argument forces the class on or off, while `undefined` acts as if it were left
    // out and flips it. It is negated because the class hides: `isShown` false adds "hidden".
    classList.toggle('hidden', isShown === undefined ? undefined : !isShown);
  }

  private showProfileEdition(): void {
    this.toggleSubmenu(false);
    this.showChildView('content', new EditButtons());
  }

  private hideProfileEdition(): void {
    // `renderData` may show nothing, as it does in this class; without emptying the region first,
    // the edit buttons would then stay.
    this.getRegion('content').empty();
    this.toggleSubmenu(true);
    this.renderData();
  }
}
