import { Consts } from '@/consts';
import { lazy } from '@/lib/lazy';
import DashboardViewerView from '../components/dashboard-viewer/dashboard-viewer.view';
import ConfigurableState from './configurable-state';

const loadWizard = lazy(() => import('../components/topic-wizard/views/topic-wizard.view'));

/** A topic with its widgets, or the wizard that edits it. */
export default class DashboardState extends ConfigurableState {
  getMainView() {
    return this.entry.type === Consts.TYPE_DASHBOARD_EDIT ? loadWizard : DashboardViewerView;
  }
}

declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    withWidgets?: boolean;
  }
}
