/*
 * Builds an input element from options, writing the given attributes once it is rendered.
 */
import UIView from '@/ui/UIView/UIView.view';

export interface InputOptions {
  /** Further attributes of the element. */
  attr?: Record<string, string>;
  name?: string;
  id?: string;
}

/** The base of one-line inputs that code creates. */
export default class Input<O extends InputOptions = InputOptions> extends UIView<O> {
  tagName() {
    return 'input';
  }

  getAttributes(): Record<string, string> {
    return { ...this.options.attr };
  }

  onRender() {
    const { id, name } = this.options;
    for (const [attribute, value] of Object.entries(this.getAttributes())) {
      // Added to the classes the element has; setAttribute would replace them.
      if (attribute === 'class') this.$el.addClass(value);
      else this.el.setAttribute(attribute, value);
    }
    // Comes after the loop, so id and name win over the same keys in attr.
    if (id) this.el.id = id;
    if (name) this.el.setAttribute('name', name);
  }
}
