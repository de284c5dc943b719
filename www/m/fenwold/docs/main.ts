import type { Component } from 'vue';
import App from '@/app';
import '@/corvex/stores/user.store';
import ComponentView from '@/lib/component-view';
import { loadModule } from '@/lib/modules';
import './boot/components';
import './router';

const site = loadModule<Component>('docs/App');

// The widgets on its pages speak the user's language, which is known once the application starts.
App.on('start', async () => App.getRegion().show(new ComponentView({ component: await site, props: {} })));

export default true;
