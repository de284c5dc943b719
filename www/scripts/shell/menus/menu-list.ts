/*
 * Turns menu items into rows and shows them as a floating menu, where a row with a sub-menu opens
 * another list nested in this one's node. `draw` fills the rows and `show` attaches them; each
 * showing has an `Owner` that holds its placement and layer until `hide` ends it. All levels share
 * the same listeners. A choice or dismissal is only reported to them: the list doesn't hide its
 * root by itself.
 */
import { html, safeUrl } from '@/lib/html';
import { openLayer } from '@/ui/core/layers';
import { moveFocus } from '@/ui/core/menu-keys';
import { place } from '@/ui/core/place';
import { asHtml, createNode, type Markup } from '@classic/shell/markup/fragments';
import { Owner } from '@classic/shell/owner';

export interface MenuItem {
  text: Markup;
  key?: string;
  /** A line follows it. */
  separator?: boolean;
  /** `fn` gets the event's type, a list that holds the event, and `obj`. */
  onclick?: { fn: (...values: never[]) => unknown; obj?: unknown; scope?: unknown };
  submenu?: { id?: string; itemdata: MenuItem[] };
  disabled?: boolean;
  checked?: boolean;
  classname?: string;
  url?: string;
}

interface Listeners {
  choose(item: MenuItem, event: MouseEvent): void;
  /** The user turned to something else. */
  dismiss(): void;
}

/** One level of a menu, in the kit's look and on its stack of layers. A sub-menu is another one inside it. */
export class MenuList {
  readonly node = createNode(html`<div class="mdc-menu mdc-list" role="menu" tabindex="-1"></div>`);
  private readonly rows = new Map<HTMLElement, MenuItem>();
  private shown?: Owner;
  private opened?: { row: HTMLElement; list: MenuList };

  constructor(
    private readonly listeners: Listeners,
    private readonly parent?: MenuList,
  ) {
    this.node.addEventListener('keydown', (event) => this.onKeydown(event));
  }

  get isShown(): boolean {
    return this.shown !== undefined;
  }

  draw(items: readonly MenuItem[], titles: readonly Markup[] = []): void {
    // An open sub-menu hangs on a row that is about to go, so it closes while that row still
    // exists.
    this.closeSubmenu();
    this.rows.clear();
    this.node.replaceChildren();
    let group = 0;
    for (const [index, item] of items.entries()) {
      // A group starts at the first item and after each separator, and takes the next title. With
      // items A, B (separator), C and titles X, Y, X stands above A, then a line and Y above C. An
      // empty title still uses up its turn.
      if (index === 0 || items[index - 1]!.separator) {
        if (index > 0) this.node.append(createNode(html`<hr class="mdc-list-divider" />`));
        const title = titles[group++];
        if (title) this.node.append(createNode(html`<div class="mat-subheader">${asHtml(title)}</div>`));
      }
      this.node.append(this.createRow(item));
    }
  }

  /** Opens below an element, or as a sub-menu beside it. Without one it stays where its style puts it. */
  show(anchor?: HTMLElement): void {
    // Hiding first ends the previous showing, so a second `show` never leaves two layers or
    // placements behind.
    const hadFocus = this.hide();
    const { node, parent } = this;
    const shown = (this.shown = new Owner());
    // At the end of the page it lies above whatever opened it.
    (parent?.node ?? document.body).append(node);
    node.classList.add('mdc-menu--open');
    if (anchor)
      shown.onEnd(place(node, anchor, { placement: parent ? 'right-start' : 'bottom-start', distance: 0 }));
    shown.onEnd(
      openLayer({
        element: parent?.node ?? node,
        onEscape: () => (parent ? parent.closeSubmenu() : this.listeners.dismiss()),
        onPressOutside: ({ target }) => {
          if (parent || !(target instanceof Node && anchor?.contains(target))) this.listeners.dismiss();
        },
      }),
    );
    if (hadFocus) this.focus();
  }

  /** Answers whether it had the focus. */
  hide(): boolean {
    // Read before anything closes: closing a sub-menu moves the focus, and removing the node loses
    // it. Focus in a nested sub-menu counts too.
    const hadFocus = this.node.contains(document.activeElement);
    this.closeSubmenu();
    this.shown?.end();
    this.shown = undefined;
    this.node.remove();
    return hadFocus;
  }

  focus(): void {
    // With no enabled row the menu itself takes the focus, so that its keys still work.
    const first = [...this.rows].find(([, item]) => !item.disabled)?.[0];
    (first ?? this.node).focus({ preventScroll: true });
  }

  private createRow(item: MenuItem): HTMLElement {
    const row = createNode(
      html`<a class="mdc-list-item ${item.classname}" role="menuitem" tabindex="-1">
        <span class="contextMenu__text">${asHtml(item.text)}</span>
        ${item.checked && html`<i class="zelk-icon icon-check" aria-hidden="true"></i>`}
        ${item.submenu && html`<i class="zelk-icon icon-angle-right" aria-hidden="true"></i>`}
      </a>`,
    );
    const address = item.url === '#' ? '' : safeUrl(item.url);
    if (address) row.setAttribute('href', address);
    if (item.disabled) row.setAttribute('aria-disabled', 'true');
    if (item.submenu) row.setAttribute('aria-haspopup', 'menu');
    // An item with `checked: false` is an unticked choice; one without `checked` is a plain entry.
    if (item.checked !== undefined) {
      row.setAttribute('role', 'menuitemradio');
      row.setAttribute('aria-checked', String(item.checked));
    }
    row.addEventListener(
      'pointerenter',
      ({ pointerType }) => pointerType === 'mouse' && this.openSubmenu(row),
    );
    // A row with both a sub-menu and `onclick` opens at the first press and is chosen at the next;
    // under a mouse, hovering has already opened it.
    row.addEventListener('click', (event) => {
      if (item.disabled) return;
      // A finger can't hover: its first press opens the sub-menu.
      if (item.submenu && (!item.onclick || this.opened?.row !== row)) this.openSubmenu(row)?.focus();
      else this.listeners.choose(item, event);
    });
    this.rows.set(row, item);
    return row;
  }

  private openSubmenu(row: HTMLElement): MenuList | undefined {
    if (this.opened?.row === row) return this.opened.list;
    // Entering a row without a sub-menu also closes the one that a neighbour had open.
    this.closeSubmenu();
    const { submenu, disabled } = this.rows.get(row)!;
    if (!submenu || disabled) return undefined;
    const list = new MenuList(this.listeners, this);
    list.node.classList.add('contextMenu');
    list.node.setAttribute('aria-label', row.textContent.trim());
    list.draw(submenu.itemdata);
    list.show(row);
    row.setAttribute('aria-expanded', 'true');
    this.opened = { row, list };
    return list;
  }

  private closeSubmenu(): void {
    if (!this.opened) return;
    const { row, list } = this.opened;
    this.opened = undefined;
    row.setAttribute('aria-expanded', 'false');
    // The focus returns to the row only if it was inside the sub-menu, so hovering elsewhere
    // doesn't steal it.
    if (list.hide()) row.focus();
  }

  private onKeydown(event: KeyboardEvent): void {
    // Keys pressed in a sub-menu bubble up to its parents too. Their target isn't a row here, so
    // only the list that owns the row acts.
    const row = [...this.rows.keys()].find((other) => other === event.target);
    if (!row && event.target !== this.node) return;
    // From the caller, which has the focus back, Tab goes on as usual.
    if (event.key === 'Tab') return this.listeners.dismiss();
    if (event.key === 'Enter' || event.key === ' ') row?.click();
    else if (event.key === 'ArrowRight' && row) this.openSubmenu(row)?.focus();
    else if (event.key === 'ArrowLeft') this.parent?.closeSubmenu();
    else return moveFocus(event, [...this.rows.keys()]);
    event.preventDefault();
  }
}
