import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { borrowFocus } from '@/ui/core/focus';
import { openLayer } from '@/ui/core/layers';
import { moveFocus } from '@/ui/core/menu-keys';
import { place } from '@/ui/core/place';
import { shake } from '@/ui/core/shake';
import MDCComponent from '@/ui/mdc-base/component';

export interface MDCMenuOptions {
  /** A class of the menu. */
  contentClass?: string;
  /** Holds a view instead of items: what it does with the keyboard is its own affair. */
  onlyContainer?: boolean;
  /** Only an answer closes it. */
  persistent?: boolean;
  noBackdropDismiss?: boolean;
  noEscDismiss?: boolean;
  closeOnMouseLeave?: boolean;
  /** Opens beside what the user does, and leaves him the focus. */
  keepsFocus?: boolean;
  /** Never shakes. */
  floatingWindow?: boolean;
}

/** What the event of a choice tells. */
export type MenuChoice = CustomEvent<{ index: number; item: HTMLElement; key?: string }>;

const STRINGS = { SELECTED_EVENT: 'MDCMenu:selected', CANCEL_EVENT: 'MDCMenu:cancel' } as const;

/** The corners of the anchor from which the menu extends. */
const CORNERS = {
  TOP_START: 'top-start',
  TOP_END: 'top-end',
  BOTTOM_START: 'bottom-start',
  BOTTOM_END: 'bottom-end',
} as const;
type Corner = (typeof CORNERS)[keyof typeof CORNERS];

const SIDES = ['top', 'right', 'bottom', 'left'] as const;

/** Gives the children that carry an attribute their class and their role. */
function prepare(parent: Element, attribute: string, className: string, role: string): void {
  for (const child of parent.querySelectorAll<HTMLElement>(`:scope > [${attribute}]`)) {
    child.classList.add(className);
    child.role = role;
    child.tabIndex = 0;
  }
}

/**
 * Makes a menu of an element with `mdc-menu`, whose items carry `mdc-menu-item`. It opens at its closest
 * "mdc-menu-anchor" and tells by `strings.SELECTED_EVENT` or `strings.CANCEL_EVENT` how it closed.
 */
export default class MDCMenu<
  O extends MDCMenuOptions = MDCMenuOptions,
  M = AnyModel,
  C = AnyCollection,
> extends MDCComponent<O, M, C> {
  declare private corner: Corner;
  declare private isInverse: boolean;
  declare private container?: Element;
  declare private stopFollowing?: () => void;
  /** Lasts as long as the menu is open. */
  declare private listening?: AbortController;

  preinitialize() {
    this.corner = CORNERS.TOP_START;
    this.isInverse = false;
  }

  get strings(): typeof STRINGS {
    return STRINGS;
  }

  get Corner(): typeof CORNERS {
    return CORNERS;
  }

  normalizeUiTemplate() {
    const { el } = this;
    const { contentClass, onlyContainer } = this.options;
    el.classList.add('mdc-menu', ...(contentClass?.split(' ') ?? []));
    el.tabIndex = -1;
    // Above whatever cuts off its anchor. A view's own dialogs must lie above it, though.
    if (!onlyContainer) el.popover = 'manual';
    let items = el.querySelector<HTMLElement>(':scope > .mdc-menu__items');
    if (!items) {
      items = document.createElement('ul');
      items.className = 'mdc-menu__items';
      items.append(...el.childNodes);
      el.append(items);
    }
    items.classList.add(...(onlyContainer ? ['q-ma-none', 'q-pa-none'] : ['mdc-list']));
    items.role = 'menu';
    items.ariaHidden = String(!this.isOpen());
    prepare(items, 'mdc-menu-item', 'mdc-list-item', 'menuitem');
    prepare(items, 'mdc-list-divider', 'mdc-list-divider', 'separator');
  }

  initialSyncWithDOM() {
    this.el.addEventListener('click', (event) => this.press(event));
    this.el.addEventListener('keydown', (event) => this.pressKey(event));
    this.listen('autofocus', () => this.focus());
    // Not a method: subclasses have their own.
    this.on('before:destroy', () => this.hide());
  }

  isOpen(): boolean {
    return this.listening !== undefined;
  }

  setOpen(open: boolean): void {
    if (open) this.show();
    else this.hide();
  }

  show({ focusIndex = 0 }: { focusIndex?: number } = {}): void {
    if (this.isOpen() || this.isDestroyed()) return;
    const { el } = this;
    const { closeOnMouseLeave, keepsFocus, noBackdropDismiss, onlyContainer, persistent } = this.options;
    this.listening = new AbortController();
    const { signal } = this.listening;
    el.classList.add('mdc-menu--open');
    if (!onlyContainer && el.isConnected) el.togglePopover(true);
    this.getItemsContainer().ariaHidden = 'false';
    this.autoPosition();

    const first = onlyContainer ? this.firstFocus() : (this.getItems()[focusIndex] ?? el);
    if (!keepsFocus) signal.addEventListener('abort', borrowFocus(el, first));
    const closeLayer = openLayer({
      element: el,
      isPopover: !onlyContainer,
      isKept: persistent || noBackdropDismiss,
      onEscape: () => this.leave('noEscDismiss'),
      onPressOutside: ({ target }) => this.pressOutside(target as Node),
    });
    signal.addEventListener('abort', closeLayer);
    if (!closeOnMouseLeave || persistent || noBackdropDismiss) return;
    document.body.addEventListener('wheel', () => this.leave('noBackdropDismiss'), { signal, passive: true });
    el.addEventListener('mouseleave', () => this.leave('noBackdropDismiss'), { signal });
  }

  hide(): void {
    if (!this.listening) return;
    const { el, listening } = this;
    this.listening = undefined;
    listening.abort();
    this.stopFollowing?.();
    el.classList.remove('mdc-menu--open');
    if (!this.options.onlyContainer && el.isConnected) el.togglePopover(false);
    this.getItemsContainer().ariaHidden = 'true';
  }

  getItems(): HTMLElement[] {
    return [...this.getItemsContainer().querySelectorAll<HTMLElement>(this.itemSelector())];
  }

  itemSelector(): string {
    return '.mdc-list-item, [zelk-menu-focusable]';
  }

  getItemsContainer(): HTMLElement {
    return this.el.querySelector<HTMLElement>(':scope > .mdc-menu__items')!;
  }

  /** Opens and closes without any motion. */
  setQuickOpen(quick: boolean): void {
    this.el.classList.toggle('mdc-menu--quick', quick);
  }

  setAnchorCorner(corner: Corner): void {
    this.corner = corner;
    this.autoPosition();
  }

  /** Moves the menu away from its anchor, in pixels. */
  setAnchorMargin(margin: Partial<Record<(typeof SIDES)[number], number>>): void {
    this.el.style.margin = SIDES.map((side) => `${margin[side] ?? 0}px`).join(' ');
  }

  /** Lets the menu extend to the left. */
  setInverseOpenDirection(isInverse: boolean): void {
    this.isInverse = isInverse;
    this.autoPosition();
  }

  /** Keeps the menu inside an element instead of the window. */
  setContainerElement(container: Element | JQuery): void {
    this.container = container instanceof Element ? container : container[0];
    this.autoPosition();
  }

  /** Places the menu again, as after a change of its content. */
  autoPosition(): void {
    const anchor = this.anchor();
    if (!this.isOpen() || !anchor) return;
    const [side, edge] = this.corner.split('-') as ['top' | 'bottom', 'start' | 'end'];
    this.stopFollowing?.();
    this.stopFollowing = place(this.el, anchor, {
      placement: `bottom-${this.isInverse ? 'end' : edge}`,
      cover: side === 'top',
      within: this.container,
    });
  }

  /** Refuses to close. */
  shake(): void {
    if (this.options.floatingWindow) return;
    this.focus();
    shake(this.el);
  }

  /** Takes the focus, unless it is inside already. */
  focus(): void {
    if (!this.el.contains(document.activeElement)) this.firstFocus().focus({ preventScroll: true });
  }

  /** The element at which the menu opens. */
  protected anchor(): Element | null {
    return this.el.closest('.mdc-menu-anchor');
  }

  private firstFocus(): HTMLElement {
    return this.el.querySelector<HTMLElement>('[autofocus], [data-autofocus]') ?? this.el;
  }

  private press(event: MouseEvent): void {
    // Links inside are followed all the same.
    event.stopPropagation();
    const items = this.getItems();
    const index = items.findIndex((item) => item.contains(event.target as Node));
    const item = items[index];
    if (!this.isOpen() || !item || item.matches('[disabled], .disabled, [aria-disabled="true"]')) return;
    this.hide();
    this.emit(STRINGS.SELECTED_EVENT, { index, item, key: item.dataset.menuItemName });
  }

  private pressKey(event: KeyboardEvent): void {
    const items = this.getItems();
    const isPress = event.key === 'Enter' || event.key === ' ';
    if (isPress && !event.defaultPrevented && items.includes(event.target as HTMLElement)) {
      event.preventDefault();
      (event.target as HTMLElement).click();
    } else if (event.key === 'Tab' && !this.options.onlyContainer) {
      this.leave('noEscDismiss');
    } else if (!this.options.onlyContainer) moveFocus(event, items);
  }

  private pressOutside(target: Node): void {
    const anchor = this.anchor();
    if (!anchor?.contains(target)) this.leave('noBackdropDismiss');
    // The anchor's own click may close the menu; if it only opens it, closing is up to us.
    else
      anchor.addEventListener('click', () => this.leave('noBackdropDismiss'), {
        once: true,
        signal: this.listening?.signal,
      });
  }

  /** The user turns to something else. */
  private leave(refusal: 'noEscDismiss' | 'noBackdropDismiss'): void {
    if (!this.isOpen()) return;
    if (this.options.persistent || this.options[refusal]) {
      this.shake();
      return;
    }
    this.hide();
    this.emit(STRINGS.CANCEL_EVENT);
  }
}
