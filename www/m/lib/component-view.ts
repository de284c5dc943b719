import type { Component } from 'vue';
import { noHtml } from '@/lib/html';
import { View } from '@/lib/mvc';
import { createComponent, type ComponentHandle } from '@/lib/vue';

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
