import type { Component } from 'vue';
import { Behavior, type AnyView } from '@/lib/mvc';
import { createComponent, type ComponentHandle } from '@/lib/vue';

type Handle = ComponentHandle<never>;

/** What the behaviour gives its view: `declare initComponent: ComponentAccess['initComponent']`. */
export interface ComponentAccess {
  getComponent(key: string): Handle | undefined;
  /** Mounts a component on an element of the view, in place of the one that was mounted under the key before. */
  initComponent<H extends Handle>(
    key: string,
    target: Element | string,
    component: H,
    options?: { append?: boolean },
  ): H;
  /** The component of the key; it is made when there is none yet. */
  initOnceComponent(key: string, target: Element | string, create: () => Handle): Handle;
}

interface ComponentHost extends Partial<ComponentAccess> {
  /** The components to mount when the view first stands in the page, with the selectors of their places. */
  componentUi?(): Record<string, string>;
  componentClasses?(): Record<string, Component>;
  componentPropsData?(): Record<string, () => object>;
}

/** Mounts components of the reactive framework inside a view, and destroys them with it. */
export default class ComponentInstanciate
  extends Behavior<object, AnyView & ComponentHost>
  implements ComponentAccess
{
  declare private mounted: Map<string, Handle>;
  declare private started: boolean;

  preinitialize() {
    this.mounted = new Map();
    this.started = false;
    for (const name of ['getComponent', 'initComponent', 'initOnceComponent'] as const) {
      Object.assign(this.view, { [name]: this[name].bind(this) });
    }
  }

  onAttach() {
    if (this.started) return;
    this.started = true;
    const { view } = this;
    const classes = view.componentClasses?.() ?? {};
    const props = view.componentPropsData?.() ?? {};
    for (const [key, selector] of Object.entries(view.componentUi?.() ?? {})) {
      this.initComponent(key, selector, createComponent(classes[key]!, props[key]?.call(view) ?? {}));
    }
  }

  onDestroy() {
    for (const component of this.mounted.values()) component.destroy();
  }

  getComponent(key: string): Handle | undefined {
    return this.mounted.get(key);
  }

  initComponent<H extends Handle>(
    key: string,
    target: Element | string,
    component: H,
    { append = false } = {},
  ): H {
    const element = typeof target === 'string' ? this.el.querySelector(target)! : target;
    const former = this.mounted.get(key);
    if (former) {
      former.destroy();
      element.replaceChildren();
    }
    component.mount(append ? element.appendChild(document.createElement('div')) : element);
    this.mounted.set(key, component);
    return component;
  }

  initOnceComponent(key: string, target: Element | string, create: () => Handle): Handle {
    return this.getComponent(key) ?? this.initComponent(key, target, create());
  }
}
