/*
 * Adds a label, full width and a colour style to the basic button. `initialize` lets the base
 * class set up the element before it checks and applies its own options, and the label's text
 * waits for `onRender`, because its wrapper comes from the template.
 */
import Button, { type ButtonOptions } from './Button.view';

export interface StandardButtonOptions extends ButtonOptions {
  label?: string | null;
  fullWidth?: boolean;
  /** The side of the icon on which the label stands. */
  labelPosition?: 'before' | 'after';
  styleType?: 'default' | 'primary' | 'secondary' | 'danger' | 'success' | 'alert' | false | null;
}

/** A button with a label, an icon or both. */
export default class StandardButton<
  O extends StandardButtonOptions = StandardButtonOptions,
> extends Button<O> {
  initialize() {
    super.initialize();
    const { fullWidth, icon, label, labelPosition, styleType } = this.options;
    // Only null and undefined count as missing, so an empty label passes.
    if (label == null && icon == null) {
      throw new Error('The button requires either label or icon property to work');
    }
    this.setFullWidth(Boolean(fullWidth));
    // `false` survives the `??` and gives no style class, whereas null or undefined gives
    // `btn-default`.
    this.setStyleType(styleType ?? 'default');
    this.el.classList.toggle('btn-labelBefore', labelPosition === 'before');
  }

  onRender() {
    super.onRender();
    this.setLabel(this.options.label);
  }

  setLabel(label?: string | null): void {
    this.options.label = label;
    // Before the first drawing the label is only stored; `onRender` calls again with it.
    if (this.isRendered()) this.el.querySelector('.btn_labelWrapper')!.textContent = label ?? '';
    if (label) this.el.setAttribute('alt', label);
    else this.el.removeAttribute('alt');
  }

  setFullWidth(fullWidth: boolean): void {
    this.options.fullWidth = fullWidth;
    this.el.classList.toggle('btn-block', fullWidth);
  }

  setStyleType(styleType: StandardButtonOptions['styleType']): void {
    if (this.options.styleType) this.el.classList.remove(`btn-${this.options.styleType}`);
    this.options.styleType = styleType;
    if (styleType) this.el.classList.add(`btn-${styleType}`);
  }
}
