/*
 * Turns a native select into a field whose options appear in a menu. The native element holds the
 * value, the chosen index and the disabled state, and the menu is built from its options at each
 * opening. A choice in the menu goes through setValue, which fires a native change event; the
 * listener for that event updates the label and emits the view's own "change". Changes that come
 * from the native control take the same path.
 */
import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { div } from '@/ui/core/div';
import { nameByLabel } from '@/ui/core/floating-label';
import MDCComponent from '@/ui/mdc-base/component';
import MDCMenu, { type MenuChoice } from '@/ui/mdc-menu/mdc-menu.view';
/** What the event of a change tells. */
export type SelectChange = CustomEvent<{ index: number; value: string }>;

const OPENING_KEYS = ['Enter', ' ', 'ArrowDown', 'ArrowUp', 'F4'];

/** One entry of the menu, with whatever the option says of itself. */
function menuItem(option: HTMLOptionElement): HTMLElement {
  const item = document.createElement('li');
  // An id is left out because it would then occur twice in the document.
  for (const { name, value } of option.attributes) if (name !== 'id') item.setAttribute(name, value);
  item.toggleAttribute('mdc-menu-item', true);
  item.textContent = option.textContent;
  // The menu ignores a click on an item marked like this.
  if (option.disabled) item.ariaDisabled = 'true';
  item.classList.toggle('mdc-list-item--selected', option.selected);
  return item;
}

/**
 * A field that offers its options in a menu. A screen gives it a template with the `option` elements; "change" tells
 * each new value, whoever chose it.
 */
export default class MDCSelect<
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
> extends MDCComponent<O, M, C> {
  declare private native: HTMLSelectElement;

  normalizeUiTemplate() {
    const { el } = this;
    el.classList.add('mdc-select');
    let native = el.querySelector<HTMLSelectElement>('select.mdc-select__native-control');
    if (!native) {
      native = document.createElement('select');
      native.className = 'mdc-select__native-control';
      // Moves the options rather than copying them, so they are no longer loose children of the
      // field.
      native.append(...el.querySelectorAll('option'));
      el.append(native);
    }
    // Drawing again may meet the same native element. Adding the listeners a second time would
    // report each change twice.
    if (native !== this.native) {
      this.native = native;
      native.addEventListener('change', () => this.reportChange());
      native.addEventListener('keydown', (event) => this.pressKey(event));
    }
    nameByLabel(native, el.querySelector('.mdc-floating-label'), `${this.cid}-label`);
    this.layout();
  }

  initialSyncWithDOM() {
    this.listen('click', (event) => this.press(event));
    // Takes an open menu away before the markup is drawn again. The next opening then makes a new
    // region in a place that exists.
    this.on('before:render', () => {
      if (this.hasRegion('menu')) this.removeRegion('menu');
    });
  }

  getValue(): string {
    return this.native.value;
  }

  setValue(value: string): void {
    const previous = this.getValue();
    this.native.value = value;
    // Assigning a value from code fires no event, so one is sent by hand. Setting the current
    // value again stays silent.
    if (previous !== value) this.native.dispatchEvent(new Event('change', { bubbles: true }));
  }

  getSelectedIndex(): number {
    return this.native.selectedIndex;
  }

  /** Chooses without telling anyone. */
  setSelectedIndex(index: number): void {
    this.native.selectedIndex = index;
    this.layout();
  }

  isDisabled(): boolean {
    return this.native.disabled;
  }

  setDisabled(disabled: boolean): void {
    this.native.disabled = disabled;
  }

  /** Lets the label rise above a value, or lie in the empty field. */
  layout(): void {
    this.el.classList.toggle('mdc-select--empty', !this.getValue());
  }

  private reportChange(): void {
    this.layout();
    this.emit('change', { index: this.getSelectedIndex(), value: this.getValue() });
  }

  private press(event: Event): void {
    event.preventDefault();
    // The menu borrows the focus from here and gives it back when it closes.
    this.native.focus();
    this.openMenu();
  }

  private pressKey(event: KeyboardEvent): void {
    if (!OPENING_KEYS.includes(event.key)) return;
    event.preventDefault();
    this.openMenu();
  }

  private openMenu(): void {
    const current = this.hasRegion('menu') && (this.getChildView('menu') as MDCMenu | undefined);
    // A press while the menu is open leaves it as it is; it does not close it.
    if (this.isDisabled() || (current && current.isOpen())) return;
    if (!this.hasRegion('menu')) this.addRegion('menu', { el: this.menuPlace() });

    const el = document.createElement('div');
    // One item for each option in the same order, so the index of an option is also that of its
    // item.
    el.append(...[...this.native.options].map(menuItem));
    el.style.minWidth = `${this.el.offsetWidth}px`;
    const menu = this.showChildView('menu', new MDCMenu({ el }));
    // Set before the menu opens, when it only stores the corner. A top corner makes the menu cover
    // the field.
    menu.setAnchorCorner(menu.Corner.TOP_START);
    menu.on(menu.strings.SELECTED_EVENT, ({ detail }: MenuChoice) =>
      this.setValue(detail.item.getAttribute('value') ?? detail.item.textContent),
    );
    // With nothing chosen the index is -1, and the focus goes to the first item instead.
    menu.show({ focusIndex: Math.max(0, this.getSelectedIndex()) });
  }

  private menuPlace(): HTMLElement {
    const { el } = this;
    let place = el.querySelector<HTMLElement>(':scope > .mdc-select__menu');
    // The place may also stand right after the field, and is then used as it is, without making
    // the field an anchor.
    if (!place && el.nextElementSibling?.matches('.mdc-select__menu')) {
      place = el.nextElementSibling as HTMLElement;
    }
    if (!place) {
      place = div('mdc-select__menu');
      el.classList.add('mdc-menu-anchor');
      el.append(place);
    }
    // A place inside the field would otherwise pass its clicks on to the field, which opens the
    // menu.
    place.addEventListener('click', (event) => event.stopPropagation());
    return place;
  }
}
