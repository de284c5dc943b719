import { defineAsyncComponent, type Component } from 'vue';
import { lazy } from '@/lib/lazy';
import { vueApp } from '@/lib/vue';
import DocCode from '../components/DocCode.vue';
import DocExample from '../components/DocExample.vue';
import DocLink from '../components/DocLink.vue';
import DocPage from '../components/DocPage.vue';

/** What pages can hold. */
const components = { DocCode, DocExample, DocLink, DocPage };
for (const [name, component] of Object.entries(components)) vueApp.component(name, component);

// Few pages need these.
const seldom = {
  DocIcons: lazy(() => import('../components/DocIcons.vue')),
  DocTokens: lazy(() => import('../components/DocTokens.vue')),
  DocView: lazy(() => import('../components/DocView.vue')),
  DocWidgets: lazy(() => import('../components/DocWidgets.vue')),
};
for (const [name, load] of Object.entries(seldom))
  vueApp.component(name, defineAsyncComponent<Component>(load));
