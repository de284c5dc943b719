import { noHtml } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import type { FieldOptions } from '@/ui/form/schema';
import MdSwitch from '@/ui/switch/md-switch.behavior';

interface SwitchButtonOptions {
  /** The field of the model. */
  key: string;
  schema?: FieldOptions & {
    /** Hears each change by the user. */
    clickAction?(value: boolean): void;
  };
}

/** Edits a field that is on or off. */
export default class SwitchButtonView extends View<SwitchButtonOptions> {
  declare value: boolean;
  declare matSwitch: MdSwitch;

  behaviors() {
    return { 'md-switch': MdSwitch };
  }

  initialize({ key }: SwitchButtonOptions) {
    this.setValue(this.model.get(key));
  }

  attributes() {
    return { 'aria-label': t(this.options.schema?.title ?? '') };
  }

  template() {
    return noHtml;
  }

  getValue(): boolean {
    return this.value;
  }

  /** Moves the switch, and tells nobody. */
  setValue(value: unknown): void {
    this.value = Boolean(value);
    this.matSwitch.mdModel.set({ state: this.value }, { silent: true });
    if (this.isRendered()) this.matSwitch.updateViewFromModel();
  }

  onStateChange(_switch: MdSwitch, state: unknown) {
    this.value = Boolean(state);
    this.options.schema?.clickAction?.(this.value);
    this.trigger('change', this);
  }
}
