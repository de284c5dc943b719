/*
 * Shows the choice of a given menu in a field and opens that menu in a popover below it. The list
 * of release functions is the open state itself: openMenu fills it with what undoes the opening,
 * closeMenu runs them and clears it. A choice flows from the menu through onStateChange, which
 * closes, redraws and then reports. The menu is made by the caller and is kept when the field is
 * drawn again.
 */
import { html } from '@/lib/html';
import { borrowFocus } from '@/ui/core/focus';
import { openLayer } from '@/ui/core/layers';
import { moveFocus } from '@/ui/core/menu-keys';
import { place } from '@/ui/core/place';
import { makePressable } from '@/ui/core/press';
import UIView from '@/ui/UIView/UIView.view';
import type { MenuItemState } from './MenuItem.view';
import type MenuOld from './MenuOld.view';

export interface DropdownMenuOptions {
  menu: MenuOld | null;
  /** Shown while nothing is chosen. */
  placeholder?: string | null;
  /** The value chosen at first. */
  value?: unknown;
  onSelectClick?(event: MouseEvent): void;
  onStateChange?(state: MenuItemState): void;
}

/** A field that offers a menu below it. Triggers "menu:opened", "menu:closed" and "state:change" with the choice. */
export default class DropdownMenu extends UIView<DropdownMenuOptions> {
  declare private menu: MenuOld;
  /** What ends with the open menu. */
  declare private release?: (() => void)[];

  className() {
    return 'dropdownMenu';
  }

  regions() {
    return { menuWrapper: '.dropdownMenu_menuWrapper' };
  }

  template() {
    return html`<div class="dropdownMenu_select" role="combobox" aria-haspopup="listbox"></div>
      <div class="dropdownMenu_menuWrapper" id="${this.cid}-menu" popover="manual"></div>`;
  }

  initialize() {
    const { menu, value } = this.options;
    if (!menu) throw new Error('The menu option is required and must contain a UI.Menu object');
    this.menu = menu;
    // No listener while the first value is set, so the choice made at the start is not reported.
    menu.setOnStateChange(null);
    if (value != null) menu.setState({ menuItemSelectable: true, value });
    menu.setOnStateChange((state) => this.onStateChange(state));
    this.el.addEventListener('keydown', (event) => this.pressKey(event));
  }

  onBeforeRender() {
    if (!this.isRendered()) return;
    this.closeMenu({ silent: true });
    // Detached and not destroyed, since initialize takes the menu just once and onRender shows it
    // again.
    this.detachChildView('menuWrapper');
  }

  onRender() {
    this.showChildView('menuWrapper', this.menu);
    const select = this.select();
    makePressable(select);
    select.setAttribute('aria-controls', `${this.cid}-menu`);
    select.addEventListener('click', (event) => {
      this.options.onSelectClick?.(event);
      if (this.release) this.closeMenu();
      else this.openMenu();
    });
    this.draw();
  }

  onBeforeDestroy() {
    this.closeMenu({ silent: true });
  }

  openMenu({ silent = false } = {}): void {
    // A second opening would overwrite the release functions of the first, which could then not be
    // run.
    if (this.release) return;
    const wrapper = this.getRegion('menuWrapper').el;
    const select = this.select();
    wrapper.style.minWidth = `${select.offsetWidth}px`;
    // Opened before it is placed and focused, as a hidden popover has no size and cannot take
    // focus.
    wrapper.togglePopover(true);
    const close = () => this.closeMenu();
    // Each entry is a function that closeMenu calls. Focus goes to the chosen item, else to the
    // first, else to the field.
    this.release = [
      openLayer({ element: this.el, onEscape: close, onPressOutside: close, isPopover: true }),
      place(wrapper, select, { placement: 'bottom-start' }),
      borrowFocus(
        wrapper,
        this.items().find((item) => item.matches('.selected')) ?? this.items()[0] ?? select,
      ),
      () => wrapper.isConnected && wrapper.togglePopover(false),
    ];
    this.draw();
    if (!silent) this.trigger('menu:opened');
  }

  closeMenu({ silent = false } = {}): void {
    if (!this.release) return;
    for (const release of this.release) release();
    this.release = undefined;
    this.draw();
    if (!silent) this.trigger('menu:closed');
  }

  onStateChange(state: MenuItemState): void {
    this.closeMenu();
    // closeMenu draws only if the menu was open; a choice that comes while it is closed needs this
    // one.
    this.draw();
    this.options.onStateChange?.(state);
    this.trigger('state:change', state);
  }

  private select(): HTMLElement {
    return this.el.querySelector<HTMLElement>('.dropdownMenu_select')!;
  }

  private items(): HTMLElement[] {
    return [...this.menu.el.querySelectorAll<HTMLElement>('.listItem')];
  }

  private pressKey(event: KeyboardEvent): void {
    // An arrow key on the closed field opens the menu, and the same key press then goes on to
    // moveFocus.
    if (!this.release && event.key.startsWith('Arrow')) this.openMenu();
    if (this.release) moveFocus(event, this.items());
  }

  private draw(): void {
    if (!this.isRendered()) return;
    const select = this.select();
    const label = this.menu.getDisplayValue();
    select.textContent = label ?? this.options.placeholder ?? '';
    // A null label means that nothing is chosen. An empty string is a label like any other and
    // keeps the placeholder away.
    select.classList.toggle('dropdownMenu_select--empty', label === null);
    select.ariaExpanded = String(Boolean(this.release));
  }
}
