/*
 * Keeps one chosen value for a list of rows and marks the row that has it. A click on a selectable
 * row makes that row's state the list's state, then redraws the marks and calls the one listener
 * in the options. The value is the link between state and rows: the marked row and the text to
 * display are both looked up by it.
 */
import List, { type ListOptions } from '@/ui/List/List.view';
import type ListItem from '@/ui/List/ListItem.view';
import MenuItem, { type MenuItemState } from './MenuItem.view';

export interface MenuOldOptions extends ListOptions {
  onStateChange?: ((state: MenuItemState) => void) | null;
}

/** A list of items one of which may be chosen. `DropdownMenu` shows it below a field. */
export default class MenuOld extends List<MenuOldOptions> {
  declare private state: MenuItemState;

  preinitialize(options: MenuOldOptions) {
    super.preinitialize(options);
    this.state = { menuItemSelectable: null, value: null };
  }

  className() {
    return `${super.className()} list_menu menuOld`;
  }

  attributes() {
    return { role: 'listbox' };
  }

  setOnStateChange(onStateChange: MenuOldOptions['onStateChange']): void {
    this.options.onStateChange = onStateChange;
  }

  getState(): MenuItemState {
    return this.state;
  }

  /**
   * The rows are marked before the listener runs, so it finds the list already up to date. It is
   * called even if the same state is set again.
   */
  setState(state: MenuItemState): void {
    this.state = state;
    this.drawSelection();
    this.notifyOnStateChange();
  }

  notifyOnStateChange(): void {
    this.options.onStateChange?.(this.getState());
  }

  onChildClick(item: MenuItem, _event: MouseEvent): void {
    // The item's own state object is taken over, not a copy: a later setValue on that item changes
    // this state too, without a notice.
    if (item.getState().menuItemSelectable) this.setState(item.getState());
  }

  /**
   * Null is answered before the search, since an item made without a value has null as well and
   * would be found.
   */
  getDisplayValue(): string | null {
    const { value } = this.state;
    return value === null ? null : (this.find(value)?.getDisplayValue() ?? null);
  }

  protected adopt(item: ListItem): void {
    super.adopt(item);
    if (!(item instanceof MenuItem)) return;
    // Replaces the menuitem role that the item gives itself, to fit the listbox around it.
    item.el.role = 'option';
    item.setOnClick((event) => this.onChildClick(item, event));
  }

  /**
   * Compared strictly, so 1 doesn't find "1". Of several items with the same value the last one
   * counts.
   */
  private find(value: unknown): MenuItem | undefined {
    return this.items.findLast(
      (item): item is MenuItem => item instanceof MenuItem && item.getValue() === value,
    );
  }

  private drawSelection(): void {
    const chosen = this.find(this.state.value);
    for (const item of this.items) {
      item.setSelected(item === chosen);
      item.el.ariaSelected = String(item === chosen);
    }
  }
}
