import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { makePressable } from '@/ui/core/press';
import MDCComponent from '@/ui/mdc-base/component';
import { addRipple } from '@/ui/mdc-ripple/index';

/** Makes a row of an element with `mdc-list-item`. A press emits "MDCListItem:interaction"; a link is followed. */
export default class MDCListItem<
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
> extends MDCComponent<O, M, C> {
  normalizeUiTemplate() {
    this.el.classList.add('mdc-list-item');
    makePressable(this.el);
  }

  initialSyncWithDOM() {
    addRipple(this.el);
    this.listen('click', (event) => {
      if (this.el.hasAttribute('on-click')) this.triggerMethod('click', this, event);
      this.emit('MDCListItem:interaction', { listItem: this }, true);
    });
  }
}
