/*
 * Keeps the place of the side menu and fills it when the layout opens. A toggle event makes it
 * read the layout's state from the DOM; on a change it either takes the keyboard and loads the
 * menu, or gives the keyboard back. The stored release function doubles as the sign that the menu
 * is open.
 */
import { Events } from '@/events';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { openLayer } from '@/ui/core/layers';
import type { MenuParams } from '@/fenwold/harrowby/components/main-layout/views/main-layout.view';

const loadMenu = lazy(() => import('./portal-menu.view'));
// Every page has this view, and few open it.
const loadFocus = lazy(() => import('@/ui/core/focus'));

/** The place of the side menu. The menu itself is made each time it opens, so that it shows what is followed now. */
export default class SideMenuView extends View<MenuParams> {
  /**
   * Set exactly while the menu counts as open.
   */
  declare private release?: () => void;

  className() {
    return 'portal-sidebar';
  }

  /**
   * Lets a script put the focus on the element without making it a stop for the Tab key.
   */
  attributes() {
    return { tabindex: '-1' };
  }

  regions() {
    return { menu: '.portal-sidebar__menu' };
  }

  initialize() {
    this.listenTo(ventChannel, Events.SIDEBAR_TOGGLE, this.followLayout);
  }

  template() {
    return html`<div class="portal-sidebar__menu"></div>`;
  }

  onBeforeDestroy() {
    this.release?.();
  }

  /** The layout has moved the menu by now. */
  private followLayout(): void {
    const isOpen = Boolean(this.el.closest('.home-layout--sidebar-opened'));
    // An event that leaves the layout as it was stops here, so one opening takes the keyboard
    // once.
    if (isOpen === Boolean(this.release)) return;
    this.release?.();
    // Set before showMenu starts, which looks at it after its wait.
    this.release = isOpen ? this.holdKeyboard() : undefined;
    if (isOpen) this.showMenu().catch(console.error);
  }

  private async showMenu(): Promise<void> {
    const [PortalMenuView, user] = await Promise.all([
      loadMenu(),
      this.options.user ?? mainChannel.request('store:user:getCurrent'),
    ]);
    // The menu may have been closed while the code and the user were loading; then nothing is
    // drawn.
    if (this.release) this.showChildView('menu', new PortalMenuView({ ...this.options, user }));
  }

  private holdKeyboard(): () => void {
    const closeLayer = openLayer({
      onEscape: () => ventChannel.trigger(Events.SIDEBAR_TOGGLE, false),
      coversPage: true,
    });
    // If the menu closes before the focus code arrives, this stops a late borrowing that nobody
    // would undo.
    let isHeld = true;
    let giveFocusBack: (() => void) | undefined;
    loadFocus()
      .then(({ borrowFocus }) => {
        if (isHeld) giveFocusBack = borrowFocus(this.el, this.el);
      })
      .catch(console.error);
    return () => {
      isHeld = false;
      closeLayer();
      giveFocusBack?.();
    };
  }
}
