import App from '@/app';
import { followModals } from '@/corvex/components/modal-generic/follow-modals';
import '@/corvex/stores/user.store';
import ComponentView from '@/lib/component-view';
import Site from './App.vue';
import './boot/components';
import './router';

followModals();

// The widgets on its pages speak the user's language, which is known once the application starts.
App.on('start', () => App.getRegion().show(new ComponentView({ component: Site, props: {} })));

export default true;
