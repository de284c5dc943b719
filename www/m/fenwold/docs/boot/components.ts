/*
 * Registers on the shared Vue app the components that pages use as tags, as soon as the module is
 * imported. Four are bundled with it; the others are async components, fetched when one is first
 * rendered.
 */
import { defineAsyncComponent, type Component } from 'vue';
import { lazy } from '@/lib/lazy';
import { vueApp } from '@/lib/vue';
import DocCode from '@/fenwold/docs/components/DocCode.vue';
import DocExample from '@/fenwold/docs/components/DocExample.vue';
import DocLink from '@/fenwold/docs/components/DocLink.vue';
import DocPage from '@/fenwold/docs/components/DocPage.vue';

/** What pages can hold. */
const components = { DocCode, DocExample, DocLink, DocPage };
// The key is the tag's name: Vue finds `DocCode` for the `<doc-code>` that the markdown plugin
// writes.
for (const [name, component] of Object.entries(components)) vueApp.component(name, component);

// Few pages need these.
const seldom = {
  DocIcons: lazy(() => import('@/fenwold/docs/components/DocIcons.vue')),
  DocTokens: lazy(() => import('@/fenwold/docs/components/DocTokens.vue')),
  DocView: lazy(() => import('@/fenwold/docs/components/DocView.vue')),
  DocWidgets: lazy(() => import('@/fenwold/docs/components/DocWidgets.vue')),
};
for (const [name, load] of Object.entries(seldom))
  vueApp.component(name, defineAsyncComponent<Component>(load));
