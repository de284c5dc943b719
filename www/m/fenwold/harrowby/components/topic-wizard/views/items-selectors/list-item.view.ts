import { html, noHtml, type Html } from '@/lib/html';
import { View, type AnyModel } from '@/lib/mvc';
import { makePressable } from '@/ui/core/press';

/** What can be picked, as a row; a press picks it. */
export default class SelectorListItemView<M extends AnyModel = AnyModel> extends View<object, M> {
  className() {
    return 'wizard-form-selector-item zelk-item zelk-item--clickable';
  }

  events() {
    return { click: 'onClickItem' };
  }

  template() {
    return html`<span class="o-item__section--main" md-line
        >${(this.model as AnyModel).get('name') as string}</span
      >
      ${this.sideContent()}`;
  }

  /** What stands at the right of the name. */
  sideContent(): Html {
    return noHtml;
  }

  onRender() {
    makePressable(this.el);
  }

  onClickItem() {
    this.triggerMethod('item:add', this);
  }
}
