/*
 * Shows a button that opens a menu of actions and closes it again. Rendering makes just the
 * button; the menu is created from the options at the first opening and then used again until the
 * next render. Whether it is open is asked of the menu itself, so no second flag has to be kept in
 * step.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import IconButton from '@/ui/Button/IconButton.view';
import type { Markup } from '@/ui/core/markup';
import FontIcon from '@/ui/Icon/FontIcon.view';
import UIView from '@/ui/UIView/UIView.view';
import Menu, { type MenuOptions } from './Menu.view';
import MenuItem from './MenuItem.view';

export interface ActionMenuOptions {
  /** The actions by their keys, in the order in which they stand. */
  options?: Record<string, { label: Markup; callback?(): void }>;
  menuOptions?: MenuOptions;
}

/** A button with a menu of actions, which stays open while the user takes them. */
export default class ActionMenu extends UIView<ActionMenuOptions> {
  declare private menu?: Menu;
  declare private button: IconButton;

  defaultOptions(): ActionMenuOptions {
    return { options: {}, menuOptions: { overlapReferenceElement: false, width: '150px' } };
  }

  className() {
    return 'actionMenu';
  }

  regions() {
    return { buttonRegion: '.action_menuContainer', menuRegion: '.select_menuContainer' };
  }

  template() {
    return html`<div class="action_menuContainer"></div>
      <div class="select_menuContainer"></div>`;
  }

  /**
   * The menu hangs on the old button, so it is closed and forgotten; the next opening builds one
   * for the new button.
   */
  onBeforeRender() {
    this.closeMenu();
    this.menu = undefined;
  }

  onRender() {
    this.button = new IconButton({
      icon: new FontIcon({ iconName: 'ellipsis-vert' }),
      attr: { 'aria-label': t('main:common.grid.actions'), 'aria-haspopup': 'menu' },
    });
    this.button.on('click', (event: MouseEvent) => {
      event.preventDefault();
      // Keeps the press from whatever holds the button, such as a row that reacts to clicks.
      event.stopPropagation();
      this.toggleMenu();
    });
    this.showChildView('buttonRegion', this.button);
  }

  openMenu(): void {
    this.menu ??= this.createMenu();
    this.menu.openMenu();
  }

  closeMenu(): void {
    this.menu?.closeMenu();
  }

  toggleMenu(): void {
    if (this.menu?.get('opened')) this.closeMenu();
    else this.openMenu();
  }

  private createMenu(): Menu {
    const { options = {}, menuOptions } = this.options;
    // Entries come in the order of writing, except that keys like 2 or 10 move to the front in
    // ascending order.
    const items = Object.entries(options).map(([value, { label, callback }]) => {
      const item = new MenuItem({ value, primaryHtml: label, callback, menuItemSelectable: true });
      item.on('click', () => callback?.());
      return item;
    });
    // The items and the reference element stand last, so menuOptions cannot replace them.
    const menu = new Menu({ ...menuOptions, content: items, referenceElement: this.button.el });
    menu.on('opened closed', () => this.button.el.setAttribute('aria-expanded', String(menu.get('opened'))));
    this.showChildView('menuRegion', menu);
    return menu;
  }
}
