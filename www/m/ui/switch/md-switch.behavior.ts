import type { AnyView } from '@/lib/mvc';
import ToggleBehavior, { type ToggleState } from '@/ui/behaviors/toggle.behavior';
import { div } from '@/ui/core/div';
import { WidgetState } from '@/ui/core/widget-state';

interface SwitchState extends ToggleState {
  /**
   * Values from data are read as they come: "0" is off. A record with a `state` of its own lets the view's handler
   * tell a change by code from one by the user.
   */
  state: unknown;
  /** Only the first drawing reads this one and the next. */
  label: string;
  primary: boolean;
}

/** Makes a switch of a view's element. Triggers "state:change" on the view, which holds it as `matSwitch`. */
export default class MdSwitch extends ToggleBehavior<SwitchState, AnyView & { matSwitch?: MdSwitch }> {
  preinitialize() {
    this.mdModel = new WidgetState<SwitchState>({ state: false, disabled: false, label: '', primary: true });
    this.view.matSwitch = this;
  }

  controlClass() {
    return 'mdc-switch__native-control';
  }

  initAttributesFromElement() {
    super.initAttributesFromElement();
    const label = this.el.getAttribute('label');
    if (label !== null) this.mdModel.set({ label }, { silent: true });
  }

  normalizeUiTemplate() {
    super.normalizeUiTemplate();
    const { el } = this;
    const { label, primary } = this.mdModel.values;
    el.classList.add('mdc-switch', 'row', 'inline', 'no-wrap', 'items-center');
    const control = el.querySelector('input')!;
    control.setAttribute('role', 'switch');
    let background = el.querySelector('.mdc-switch__background');
    if (!background) {
      background = div('mdc-switch__background', div('mdc-switch__knob'));
      control.after(background);
    }
    if (!label || el.querySelector('.mdc-switch__label')) return;
    background.after(div(`mdc-switch__label${primary ? ' primary' : ''}`, label));
    this.nameControl(label);
  }

  protected isOn(state: unknown): boolean {
    const value = state instanceof Object && 'state' in state ? state.state : state;
    const number = Number.parseInt(String(value), 10);
    return Boolean(Number.isNaN(number) ? value : number);
  }

  reportState() {
    this.view.triggerMethod('state:change', this, this.mdModel.get('state'));
  }
}
