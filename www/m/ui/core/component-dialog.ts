import { Dialog, type DialogChainObject } from 'quasar';
import type { App, Component } from 'vue';
import { vueApp } from '@/lib/vue';

declare module 'quasar' {
  // Every plug-in has it; the kit's types leave it out.
  interface Dialog {
    install(kit: { $q: object; parentApp: App }): void;
  }
}

/** Opens a component of the reactive framework that is a dialog, with its props and listeners. */
export default function openComponentDialog(component: Component, componentProps: object): DialogChainObject {
  // The kit's dialogs are set up here, so that pages without any don't load them.
  const { $q } = vueApp.config.globalProperties;
  Dialog.install({ $q, parentApp: vueApp });
  return Dialog.create({ component, componentProps });
}
