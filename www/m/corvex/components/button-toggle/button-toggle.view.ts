import type { AnyModel } from '@/lib/mvc';
import RaisedButton from '@/ui/Button/RaisedButton.view';
import type { StandardButtonOptions } from '@/ui/Button/StandardButton.view';

/** What a model may tell about the button that shows and flips one of its attributes. */
export interface TogglableModel extends AnyModel {
  getToggleButtonAttributeName?(): string;
  getToggleButtonOnText?(): string;
  getToggleButtonOffText?(): string;
  getToggleButtonFollowingText?(): string;
  getToggleButtonCallback?(event: Event): void;
}

export interface ButtonToggleOptions extends StandardButtonOptions {
  model: TogglableModel;
  /** These come from the model when they aren't given. */
  attributeName?: string;
  onText?: string;
  offText?: string;
  followingText?: string;
  noShadow?: boolean;
}

/** Shows whether an attribute of a model is set, such as "followed", and what a click would do about it. */
export default class ButtonToggleView extends RaisedButton<ButtonToggleOptions> {
  className() {
    return `${super.className()} button-toggle`;
  }

  modelEvents() {
    return { change: 'update' };
  }

  initialize() {
    const { options } = this;
    const { model } = options;
    options.attributeName ??= model.getToggleButtonAttributeName?.();
    options.onText ??= model.getToggleButtonOnText?.();
    options.offText ??= model.getToggleButtonOffText?.();
    options.followingText ??= model.getToggleButtonFollowingText?.();
    options.label = options.onText;
    super.initialize();
    this.el.classList.toggle('shadow-0', Boolean(options.noShadow));
    this.on('click', (event: Event) => model.getToggleButtonCallback?.(event));
    this.on('mouseenter mouseleave', () => this.update());
  }

  onRender() {
    super.onRender();
    this.update();
  }

  update(): void {
    const { model, attributeName, onText, offText, followingText } = this.options;
    const isSet = Boolean(attributeName && model.get(attributeName));
    this.setLabel(isSet ? (this.isMouseHover() ? offText : followingText) : onText);
    this.setStyleType(isSet ? 'primary' : 'default');
  }
}
