/*
 * Wraps the browser's own list in a label and keeps the chosen value in a model. A choice by the
 * user and a call of setValue both go through that model; its change event then updates the list
 * and is passed on to the outside.
 */
import { html } from '@/lib/html';
import { Model, View } from '@/lib/mvc';
import UIView from '@/ui/UIView/UIView.view';

type Value = string | number;

export interface SelectOptions {
  /** The labels by their values. */
  options: Readonly<Record<Value, string>>;
  /** When it is a number, the chosen values are numbers too. */
  selectedValue?: Value | null;
  label?: string;
  disabled?: boolean;
}

export type SelectState = Model<{ selectedValue: Value | null }>;

/** The choices, in the browser's own list. */
class SelectMenu extends View<Pick<SelectOptions, 'options'>> {
  declare el: HTMLSelectElement;

  tagName() {
    return 'select';
  }

  className() {
    return 'form-control';
  }

  template() {
    // Keys that are whole numbers come first, in ascending order, however the options were
    // written.
    const choices = Object.entries(this.options.options);
    return html`${choices.map(([value, label]) => html`<option value="${value}">${label}</option>`)}`;
  }
}

/** A choice of one value, outside a form. Triggers "change:selectedValue" with its state and the new value. */
export default class Select extends UIView<SelectOptions> {
  declare private state: SelectState;

  initialize() {
    this.state = new Model();
    // Set before the listener is added, so the first value triggers no event.
    this.setValue(this.options.selectedValue ?? null);
    this.listenTo(this.state, 'change:selectedValue', (state: SelectState, value: Value | null) => {
      this.showValue();
      this.trigger('change:selectedValue', state, value);
    });
  }

  tagName() {
    return 'label';
  }

  className() {
    return 'select';
  }

  regions() {
    // The select in the template only holds the place; the menu's own element replaces it.
    return { menu: { el: 'select', replaceElement: true } };
  }

  events() {
    return { 'change select': 'onChoose' };
  }

  template() {
    const { label } = this.options;
    return html`${label && html`<span>${label}</span>`}<select
      ></select>`;
  }

  onRender() {
    const { options, disabled = false } = this.options;
    this.showChildView('menu', new SelectMenu({ options })).el.disabled = disabled;
    this.showValue();
  }

  onChoose() {
    const { value } = this.getMenu().el;
    // The first value given decides the kind, not the present one: after 2, '1' becomes 1; after
    // null or '2', it stays '1'.
    this.setValue(typeof this.options.selectedValue === 'number' ? Number(value) : value);
  }

  getValue(): Value | null {
    return this.state.get('selectedValue');
  }

  setValue(selectedValue: Value | null): void {
    this.state.set({ selectedValue });
  }

  getMenu(): SelectMenu {
    return this.getChildView('menu') as SelectMenu;
  }

  private showValue(): void {
    // Before rendering there is no menu to update; onRender calls this again.
    if (this.isRendered()) this.getMenu().el.value = String(this.getValue());
  }
}
