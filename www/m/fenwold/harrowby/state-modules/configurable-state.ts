import App from '@/app';
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import { lazy } from '@/lib/lazy';

const loadSidebar = lazy(() => import('@/fenwold/harrowby/components/explorer/sidebar/sidebar.view'));

/** The base of the states that have the list of all topics beside them while the portal is being configured. */
export default class ConfigurableState extends BaseStateModule {
  getLeftView() {
    return App.isInEditMode && loadSidebar;
  }
}
