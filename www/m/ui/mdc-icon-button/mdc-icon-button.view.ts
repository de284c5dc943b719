import MDCButton from '@/ui/mdc-button/mdc-button.view';
import { addRipple } from '@/ui/mdc-ripple/index';

/** Makes a button of an element with `mdc-icon-button`, whose content is an icon; it reports presses as `MDCButton`. */
export default class MDCIconButton extends MDCButton {
  normalizeUiTemplate() {
    this.el.classList.add('mdc-icon-button');
  }

  protected attachRipple(): void {
    addRipple(this.el, true);
  }
}
