import { defineAsyncComponent, type Component } from 'vue';
import { loadModule } from '@/lib/modules';
import { vueApp } from '@/lib/vue';
import DocCode from '../components/DocCode.vue';
import DocExample from '../components/DocExample.vue';
import DocLink from '../components/DocLink.vue';
import DocPage from '../components/DocPage.vue';

/** What pages can hold. */
const components = { DocCode, DocExample, DocLink, DocPage };
for (const [name, component] of Object.entries(components)) vueApp.component(name, component);

// Few pages need these.
for (const name of ['DocIcons', 'DocTokens', 'DocView', 'DocWidgets']) {
  vueApp.component(
    name,
    defineAsyncComponent(() => loadModule<Component>(`docs/components/${name}`)),
  );
}
