import { Consts } from '@/consts';
import ConfigurableState from './configurable-state';

/** A topic with its widgets, or the wizard that edits it. */
export default class DashboardState extends ConfigurableState {
  getMainView() {
    return this.entry.type === Consts.TYPE_DASHBOARD_EDIT
      ? 'harrowby/components/topic-wizard/views/topic-wizard.view'
      : 'harrowby/components/dashboard-viewer/dashboard-viewer.view';
  }
}

declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    withWidgets?: boolean;
  }
}
