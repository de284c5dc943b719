import Button from './Button.view';

/** A button that is its icon: give it a tooltip, which names it too. */
export default class IconButton extends Button {
  className() {
    return `${super.className()} iconButton`;
  }

  startRipple(): void {
    if (!this.options.disabled) this.ripple()?.startCenteredRipple();
  }
}
