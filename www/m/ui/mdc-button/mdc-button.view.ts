import type { AnyCollection, AnyModel } from '@/lib/mvc';
import MDCComponent from '@/ui/mdc-base/component';
import { addRipple } from '@/ui/mdc-ripple/index';

/**
 * Makes a button of an element with `mdc-button`. A press never submits a form or follows a link by itself: it emits
 * "MDCButton:interaction" and, when the element has an `on-click`, triggers "click" with the button and the DOM event.
 */
export default class MDCButton<
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
> extends MDCComponent<O, M, C> {
  tagName() {
    return 'button';
  }

  normalizeUiTemplate() {
    this.el.classList.add('mdc-button');
  }

  initialSyncWithDOM() {
    if (this.el.getAttribute('ripple') !== 'false') this.attachRipple();
    this.listen('click', (event) => {
      event.preventDefault();
      if (this.el.hasAttribute('on-click')) this.triggerMethod('click', this, event);
      this.emit('MDCButton:interaction', { button: this }, true);
    });
  }

  setDisabled(disabled: boolean): void {
    this.el.toggleAttribute('disabled', disabled);
  }

  protected attachRipple(): void {
    addRipple(this.el);
  }
}
