import type { Component } from 'vue';
import { t, type TextValues } from '@/lib/i18n';
import { createComponent, vueApp, type ComponentHandle } from '@/lib/vue';
import { capitalize } from './formats';

export interface ComponentOptions<P extends object> {
  componentClass: Component;
  props?: P;
}

export interface MountedComponentOptions<P extends object> extends ComponentOptions<P> {
  /** Without an element the component waits until it is mounted. */
  targetEl?: Element | null;
}

export function createComponentInstance<P extends object>(options: ComponentOptions<P>): ComponentHandle<P> {
  return createComponent(options.componentClass, options.props ?? ({} as P));
}

export function mountComponent<C extends Pick<ComponentHandle, 'mount'>>(instance: C, element: Element): C {
  instance.mount(element);
  return instance;
}

/** Places a component in a page that has no components of its own. */
export function createAndMountComponent<P extends object>(
  options: MountedComponentOptions<P>,
): ComponentHandle<P> {
  const instance = createComponentInstance(options);
  return options.targetEl ? mountComponent(instance, options.targetEl) : instance;
}

type Text = string | number | boolean | null | undefined;

const textOf = (value: Text) => (value ? String(value) : '');

/** What every component's template can write texts with: `$filters.capitalize(name)`. */
export const filters = {
  capitalize: (value: Text) => capitalize(textOf(value)),
  toUpperCase: (value: Text) => textOf(value).toUpperCase(),
  i18n: (key: Text, values?: TextValues) => (key ? t(textOf(key), values) : ''),
};

declare module 'vue' {
  interface ComponentCustomProperties {
    $filters: typeof filters;
  }
}

vueApp.config.globalProperties.$filters = filters;
