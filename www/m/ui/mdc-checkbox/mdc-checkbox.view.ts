import type { AnyCollection, AnyModel } from '@/lib/mvc';
import MdCheckbox from '@/ui/Checkbox/md-checkbox.behavior';
import MDCComponent from '@/ui/mdc-base/component';

/** The check box of elements with `mdc-checkbox` and of code. Adds "focus" and "blur" to what its behaviour tells. */
export default class MDCCheckbox<
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
> extends MDCComponent<O, M, C> {
  declare matCheckbox: MdCheckbox;

  behaviors() {
    return { 'mdc-checkbox': MdCheckbox };
  }

  initialSyncWithDOM() {
    this.listen('focusin', () => this.triggerMethod('focus', this));
    this.listen('focusout', () => this.triggerMethod('blur', this));
  }
}
