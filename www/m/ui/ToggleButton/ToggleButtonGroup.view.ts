/*
 * Draws one toggle button per entry of `items` and holds a single selected key, so at most one
 * button is selected. The key first comes from the options; rendering builds the buttons from it,
 * and a click changes it, updates the buttons and then informs the owner.
 */
import type { ButtonSize } from '@/ui/Button/Button.view';
import UIView from '@/ui/UIView/UIView.view';
import ToggleButton, { type ToggleButtonOptions } from './ToggleButton.view';

type Selection = Record<string, true>;

export interface ToggleButtonGroupOptions {
  /** The buttons by their keys, in the order in which they stand. */
  items: Record<string, Pick<ToggleButtonOptions, 'label' | 'icon' | 'tooltip'>>;
  selectedItems?: string[];
  size?: ButtonSize;
  onStateChange?(change: { oldState: Selection; newState: Selection }): void;
}

/** Buttons side by side, one of which is always selected. */
export default class ToggleButtonGroup extends UIView<ToggleButtonGroupOptions> {
  declare private buttons: Map<string, ToggleButton>;
  declare private selected?: string;

  preinitialize(options: ToggleButtonGroupOptions) {
    // Only the first key counts: ['list', 'map'] selects 'list'. Without one the key stays
    // undefined and no button is selected.
    this.selected = options.selectedItems?.[0];
  }

  className() {
    return 'toggleButtonGroup';
  }

  attributes() {
    return { role: 'group' };
  }

  onRender() {
    const { items, size } = this.options;
    this.el.replaceChildren();
    this.el.classList.add('toggleButtonGroup');
    this.buttons = new Map();
    for (const [key, { label, icon, tooltip }] of Object.entries(items)) {
      const button = new ToggleButton({ label, icon, tooltip, size });
      button.setSelected(key === this.selected);
      button.on('click', () => this.select(key));
      this.buttons.set(key, button);
      this.showChildViewInContainer(this.el, button);
    }
  }

  private select(key: string): void {
    // Has to be built before the key moves: going from 'list' to 'map' reports { list: true } and
    // { map: true }, a first choice has {} as its old state.
    const oldState: Selection = this.selected === undefined ? {} : { [this.selected]: true };
    this.selected = key;
    for (const [name, button] of this.buttons) button.setSelected(name === key);
    this.options.onStateChange?.({ oldState, newState: { [key]: true } });
  }
}
