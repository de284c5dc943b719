import LineBehavior from '@/ui/behaviors/line.behavior';
import { div } from '@/ui/core/div';
import { makePressable } from '@/ui/core/press';

/** Makes a row of an element with `md-list-item`. Triggers "click" on its view with the view and the DOM event. */
export default class MdListItem extends LineBehavior {
  onInitialize() {
    this.el.addEventListener('click', (event) => {
      if (!this.el.hasAttribute('href')) event.preventDefault();
      this.view.triggerMethod('click', this.view, event);
    });
  }

  normalizeUiTemplate() {
    const { el } = this;
    el.classList.add('mat-list-item');
    let content = el.querySelector('.mat-list-item-content');
    if (!content) {
      content = div('mat-list-item-content', ...el.childNodes);
      el.append(content);
    }
    if (!content.querySelector('.mat-list-text')) {
      const lines = content.querySelectorAll('[md-line]');
      const text = div('mat-list-text');
      // Where the lines stood: what follows them stays behind them.
      if (lines[0]) lines[0].before(text);
      else content.append(text);
      text.append(...lines);
    }
    makePressable(el);
  }
}
