import type { Markup } from '@classic/shell/markup/fragments';
import { pointInNode, toNode, type NodeOrSelector } from '@classic/shell/nodes';
import { Owner, ownerOf } from '@classic/shell/owner';
import { MenuList, type MenuItem } from './menu-list';
import { menuManager } from './menu-manager';

export type { MenuItem };

export interface MenuOptions {
  classMenu?: string;
  /** Runs when the pointer enters the caller; the menu's own `show` opens it by hovering. */
  userFunction?(this: Menu): void;
  callerMouseOver?(caller: HTMLElement): void;
  callerMouseOut?(caller: HTMLElement): void;
  /** Runs after an item was chosen; `getActiveIndex` tells which. */
  mouseClick?(this: Menu, event: MouseEvent): void;
  clickedIsChecked?: boolean;
}

type ItemRequest = number | { sectionKey?: string; sectionIndex?: number; subSection?: unknown };

/** Long enough for the pointer to cross from the caller to the menu. */
const GRACE = 250;

/** The pop-up menu of the classic screens. `cfg` may carry its maker's own data. */
export class Menu<Options extends MenuOptions = MenuOptions> {
  caller: HTMLElement | false = false;
  readonly pointInNode = pointInNode;
  private items: MenuItem[] = [];
  private readonly titles: Markup[] = [];
  private activeIndex = -1;
  private defaultPosition = { x: 0, y: 0 };
  private readonly owner: Owner;
  private callerOwner?: Owner;
  private cancelHiding?: () => void;
  private readonly list = new MenuList({
    choose: (item, event) => this.choose(item, event),
    dismiss: () => this.hide(),
  });

  /** It replaces an older menu of that id, and ends with the caller that is given here. */
  constructor(
    readonly id: string,
    caller?: NodeOrSelector | null,
    readonly cfg = {} as Options,
  ) {
    menuManager.getMenuWithId(id)?.destroy();
    const opener = toNode(caller || null);
    this.owner = new Owner(opener ? ownerOf(opener).signal : undefined);
    const { node } = this.list;
    node.id = `menu_${id}`;
    node.className += ` contextMenu ${cfg.classMenu ?? ''}`;
    node.addEventListener('pointerenter', () => this.mouseover());
    node.addEventListener('pointerleave', (event) => this.mouseout(event));
    menuManager.registerMenu(this);
    this.owner.onEnd(() => {
      this.hide();
      menuManager.unRegisterMenu(this);
    });
    if (opener) this.setCaller(opener);
  }

  /** Lists in the list are groups, with lines between them. */
  addItems(items: readonly (MenuItem | MenuItem[])[]): void {
    const added = items.flatMap((item) =>
      Array.isArray(item)
        ? item.map((one, index) => ({ ...one, separator: index === item.length - 1 }))
        : item,
    );
    this.items.push(...added);
    this.draw();
  }

  setItemGroupTitle(title: Markup, index = 0): void {
    this.titles[index] = title;
    this.draw();
  }

  clear(): void {
    this.items = [];
    this.titles.length = 0;
    this.draw();
  }

  getItem(request: ItemRequest): MenuItem | null {
    if (typeof request === 'number') return this.getItemByIndex(request);
    if (request.subSection) return null;
    const { sectionKey, sectionIndex = -1 } = request;
    return sectionKey === undefined ? this.getItemByIndex(sectionIndex) : this.getItemByKey(sectionKey);
  }

  getItemByKey(key: string): MenuItem | null {
    return this.items.find((item) => item.key === key) ?? null;
  }

  getItemByIndex(index: number): MenuItem | null {
    return this.items[index] ?? null;
  }

  /** The place of the item that was chosen last. */
  getActiveIndex(): number {
    return this.activeIndex;
  }

  /** At most one item is checked. */
  setCheckedItem(checked: boolean, request: ItemRequest): void {
    const chosen = this.getItem(request);
    this.items = this.items.map((item) => ({ ...item, checked: checked && item === chosen }));
    this.draw();
  }

  getNode(): HTMLElement {
    return this.list.node;
  }

  /** The element at which it opens, and over which the pointer may rest. */
  setCaller(caller: HTMLElement): void {
    if (caller === this.caller) return;
    this.hide();
    this.callerOwner?.end();
    const { signal } = (this.callerOwner = new Owner(this.owner.signal));
    this.caller = caller;
    caller.addEventListener('pointerenter', (event) => this.enterCaller(caller, event), { signal });
    caller.addEventListener('pointerleave', (event) => this.mouseout(event), { signal });
    // What hovering does, a finger and the keyboard do by pressing.
    const press = () => this.isVisible() || this.cfg.userFunction?.call(this);
    caller.addEventListener('click', press, { signal });
  }

  /** Where it opens while it has no caller. */
  setDefaultPosition(x: number, y: number): void {
    this.defaultPosition = { x, y };
  }

  isVisible(): boolean {
    return this.list.isShown;
  }

  /** It takes the focus when the keyboard is at its caller. */
  show(): void {
    if (this.owner.hasEnded || this.items.length === 0) return;
    this.mouseover();
    const { caller, list, defaultPosition } = this;
    menuManager.hideAll(this);
    if (!caller)
      Object.assign(list.node.style, { left: `${defaultPosition.x}px`, top: `${defaultPosition.y}px` });
    list.show(caller || undefined);
    if (!caller) return;
    list.node.setAttribute('aria-label', caller.getAttribute('aria-label') ?? caller.textContent.trim());
    this.markCaller(true);
    if (caller.matches(':focus-visible, :has(:focus-visible)')) list.focus();
  }

  focus(): void {
    this.list.focus();
  }

  hide(): void {
    this.cancelHiding?.();
    if (!this.isVisible()) return;
    const hadFocus = this.list.hide();
    this.markCaller(false);
    if (!this.caller) return;
    this.cfg.callerMouseOut?.(this.caller);
    if (!hadFocus) return;
    // The caller may be what its button stands in.
    const button = this.caller.tabIndex < 0 && this.caller.querySelector<HTMLElement>('button');
    (button || this.caller).focus({ preventScroll: true });
  }

  destroy(): void {
    this.owner.end();
  }

  mouseover(): void {
    this.cancelHiding?.();
  }

  mouseout({ pointerType }: PointerEvent): void {
    if (pointerType !== 'mouse') return;
    if (this.caller) this.cfg.callerMouseOut?.(this.caller);
    this.cancelHiding?.();
    this.cancelHiding = this.owner.later(GRACE, () => this.hide());
  }

  mouseClick(event: MouseEvent): void {
    this.cfg.mouseClick?.call(this, event);
    if (this.cfg.clickedIsChecked) this.setCheckedItem(true, { sectionIndex: this.activeIndex });
  }

  private enterCaller(caller: HTMLElement, { pointerType }: PointerEvent): void {
    if (pointerType !== 'mouse') return;
    this.mouseover();
    this.cfg.userFunction?.call(this);
    this.cfg.callerMouseOver?.(caller);
  }

  private choose(item: MenuItem, event: MouseEvent): void {
    this.activeIndex = this.items.indexOf(item);
    // First, so that a dialog that the item opens gives the focus back to the caller.
    this.hide();
    if (item.onclick)
      Reflect.apply(item.onclick.fn, item.onclick.scope ?? this, [event.type, [event], item.onclick.obj]);
    this.mouseClick(event);
  }

  private markCaller(isOpen: boolean): void {
    if (this.caller && this.caller.hasAttribute('aria-haspopup')) {
      this.caller.setAttribute('aria-expanded', String(isOpen));
    }
  }

  private draw(): void {
    this.list.draw(this.items, this.titles);
  }
}
