import { createPinia } from 'pinia';
import { Quasar } from 'quasar';
import english from 'quasar/lang/en-US';
import french from 'quasar/lang/fr';
import {
  createApp,
  h,
  markRaw,
  onScopeDispose,
  render,
  shallowReactive,
  shallowRef,
  triggerRef,
  type Component,
  type ShallowRef,
  type Slots,
} from 'vue';
import { currentLanguage, i18next } from './i18n';
import type { Notifier } from './mvc';

/** The kit's own words. They stand here, since the portal starts without the kit. */
const kitWords: Partial<Record<string, typeof english>> = { fr: french };

/** The page's language is set with the texts. */
const kitLanguage = () => kitWords[currentLanguage()] ?? english;

/** The one Vue application of the page. Components are mounted wherever a view wants them. */
export const vueApp = createApp({ render: () => null });
export const pinia = createPinia();
vueApp.use(pinia);
// In the phone app the kit would answer the back button too, and the user would go back twice.
vueApp.use(Quasar, {
  lang: kitLanguage(),
  config: { lang: { noHtmlAttrs: true }, cordova: { backButton: false } },
});
i18next.on('languageChanged', () => vueApp.config.globalProperties.$q.lang.set(kitLanguage()));
// The kit's components show our own icons, under whichever name they ask for them.
vueApp.config.globalProperties.$q.iconMapFn = (name) =>
  /^[\w:-]+$/.test(name)
    ? { cls: `icon-${name.replace(/^(mdi-|icon-|ft:)/, '').replaceAll('_', '-')}` }
    : undefined;

/** Makes components known by their names to all templates. */
export function registerComponents(components: Record<string, Component>): void {
  for (const [name, component] of Object.entries(components)) {
    if (!vueApp.component(name)) vueApp.component(name, component);
  }
}

/** A component that a view holds: created first, then mounted on an element. */
export interface ComponentHandle<P extends object = Record<string, unknown>> {
  /** Draws the component into an element, whose content it replaces. */
  mount(element: Element): void;
  /** Changes some of its props. */
  update(props: Partial<P>): void;
  destroy(): void;
}

export function createComponent<P extends object>(
  component: Component,
  props: P,
  slots?: Partial<Slots>,
): ComponentHandle<P> {
  const state = shallowReactive({ ...props });
  const host = { render: () => h(component, { ...state }, slots as Slots) };
  let container: Element | undefined;
  return {
    mount(element) {
      container = element;
      const vnode = h(host);
      vnode.appContext = vueApp._context;
      render(vnode, element);
    },
    update(changes) {
      Object.assign(state, changes);
    },
    destroy() {
      if (container) render(null, container);
      container = undefined;
    },
  };
}

/**
 * A model or collection for a component's template: the component draws again when the object announces one of
 * the events. The object itself stays as it is, out of Vue's reach.
 */
export function useModel<M extends Notifier & object>(
  model: M,
  events = 'change add remove reset update sort',
): Readonly<ShallowRef<M>> {
  const reference = shallowRef(markRaw(model)) as ShallowRef<M>;
  const refresh = () => triggerRef(reference);
  model.on(events, refresh);
  onScopeDispose(() => model.off(events, refresh));
  return reference;
}
