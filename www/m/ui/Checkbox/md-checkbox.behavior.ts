import type { AnyView } from '@/lib/mvc';
import ToggleBehavior, { type ToggleState } from '@/ui/behaviors/toggle.behavior';
import { WidgetState } from '@/ui/core/widget-state';

/** Makes a check box of a view's element. Triggers "change" on the view, which holds it as `matCheckbox`. */
export default class MdCheckbox extends ToggleBehavior<ToggleState, AnyView & { matCheckbox?: MdCheckbox }> {
  preinitialize() {
    this.mdModel = new WidgetState<ToggleState>({ state: false, disabled: false });
    this.view.matCheckbox = this;
  }

  controlClass() {
    return 'mdc-checkbox__native-control';
  }

  normalizeUiTemplate() {
    super.normalizeUiTemplate();
    this.el.classList.add('mdc-checkbox');
  }

  reportState() {
    this.view.triggerMethod('change', this, this.mdModel.get('state'));
  }
}
