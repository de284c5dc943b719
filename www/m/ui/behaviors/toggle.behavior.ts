import type { AnyView } from '@/lib/mvc';
import MdBaseBehavior from './MdBaseBehavior';
import type { WidgetState } from '@/ui/core/widget-state';

export interface ToggleState {
  state: unknown;
  disabled: boolean;
}

/** What check boxes and switches share: the browser's own check box inside, which shows their state and changes it. */
export default abstract class ToggleBehavior<
  S extends ToggleState,
  V extends AnyView = AnyView,
> extends MdBaseBehavior<S, object, V> {
  declare mdModel: WidgetState<S>;

  /** The control with this class changes the state; one that a template brings without it only shows the state. */
  abstract controlClass(): string;

  /** Tells the view of a change. */
  abstract reportState(): void;

  initialize() {
    this.listenTo(this.mdModel, 'change:state change:disabled', this.updateViewFromModel);
    this.listenTo(this.mdModel, 'change:state', this.reportState);
  }

  events() {
    return { [`change .${this.controlClass()}`]: 'readControl' };
  }

  initAttributesFromElement() {
    const { el } = this;
    const values: Partial<ToggleState> = {};
    if (el.hasAttribute('state')) values.state = Boolean(el.getAttribute('state'));
    if (el.hasAttribute('disabled')) values.disabled = true;
    this.mdModel.set(values as Partial<S>, { silent: true });
  }

  normalizeUiTemplate() {
    const { el } = this;
    if (!el.querySelector('input')) {
      const control = document.createElement('input');
      control.type = 'checkbox';
      control.className = this.controlClass();
      el.prepend(control);
    }
    const name = el.getAttribute('aria-label');
    if (name) this.nameControl(name);
  }

  updateViewFromModel() {
    const { state, disabled } = this.mdModel.values;
    for (const control of this.el.querySelectorAll('input')) {
      control.checked = this.isOn(state);
      control.toggleAttribute('disabled', disabled);
    }
  }

  readControl(event: { target: HTMLInputElement }): void {
    this.mdModel.set({ state: event.target.checked } as Partial<S>);
  }

  protected isOn(state: unknown): boolean {
    return Boolean(state);
  }

  protected nameControl(name: string): void {
    this.el.querySelector('input')!.setAttribute('aria-label', name);
  }
}
