import type { Component } from 'vue';
import { noHtml } from './html';
import { View, type ViewClass } from './mvc';
import { createComponent, type ComponentHandle } from './vue';

interface ComponentViewOptions {
  component: Component;
  props: object;
}

/** A component where a view is asked for. */
export default class ComponentView extends View<ComponentViewOptions> {
  declare private handle?: ComponentHandle;

  template() {
    return noHtml;
  }

  onRender() {
    this.handle = createComponent(this.options.component, this.options.props);
    this.handle.mount(this.el);
  }

  onBeforeDestroy() {
    this.handle?.destroy();
  }
}

/** A component as the view of a state: its props are the state's `model` or `collection`, and `cfg`. */
export function viewOfComponent(component: Component): ViewClass {
  return class extends ComponentView {
    constructor({ model, collection, cfg }: { model?: object; collection?: object; cfg?: object } = {}) {
      super({ component, props: { ...(model && { model }), ...(collection && { collection }), cfg } });
    }
  };
}
