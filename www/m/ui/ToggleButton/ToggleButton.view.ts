import StandardButton, { type StandardButtonOptions } from '@/ui/Button/StandardButton.view';

export interface ToggleButtonOptions extends StandardButtonOptions {
  selected?: boolean;
}

/** One button of a group; the group tells it whether it is the selected one. */
export default class ToggleButton extends StandardButton<ToggleButtonOptions> {
  className() {
    return `${super.className()} itemGroupButton toggleButton`;
  }

  initialize() {
    this.options.styleType = false;
    super.initialize();
  }

  setSelected(selected: boolean): void {
    this.options.selected = selected;
    this.el.classList.toggle('selected', selected);
    this.el.setAttribute('aria-pressed', String(selected));
  }
}
