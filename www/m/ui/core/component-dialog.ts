import { Dialog, type DialogChainObject } from 'quasar';
import type { App, Component } from 'vue';
import { vueApp } from '@/lib/vue';

/** Opens a component of the reactive framework that is a dialog, with its props and listeners. */
export default function openComponentDialog(component: Component, componentProps: object): DialogChainObject {
  // The kit's dialogs are set up here, so that pages without any don't load them.
  const { $q } = vueApp.config.globalProperties;
  (Dialog as unknown as { install(kit: { $q: object; parentApp: App }): void }).install({
    $q,
    parentApp: vueApp,
  });
  return Dialog.create({ component, componentProps });
}
