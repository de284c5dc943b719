import ListItem, { type ListItemOptions } from '@/ui/List/ListItem.view';

export interface MenuItemState {
  /** Whether choosing the item changes a selection. */
  menuItemSelectable: boolean | null;
  /** The key that the item stands for. */
  value: unknown;
}

export interface MenuItemOptions extends ListItemOptions, Partial<MenuItemState> {
  callback?(): void;
}

/** A row of a menu, which stands for a value. */
export default class MenuItem extends ListItem<MenuItemOptions> {
  declare private state: MenuItemState;

  preinitialize(options: MenuItemOptions) {
    super.preinitialize(options);
    const { menuItemSelectable = false, value = null } = options;
    this.state = { menuItemSelectable, value };
  }

  attributes() {
    return { role: 'menuitem' };
  }

  getState(): MenuItemState {
    return this.state;
  }

  getValue(): unknown {
    return this.state.value;
  }

  setValue(value: unknown): void {
    this.options.value = value;
    this.state.value = value;
  }

  setMenuItemSelectable(selectable: boolean): void {
    this.options.menuItemSelectable = selectable;
    this.state.menuItemSelectable = selectable;
  }

  getDisplayValue(): string | null {
    return this.options.primaryText ?? null;
  }
}
