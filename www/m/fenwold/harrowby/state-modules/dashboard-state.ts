import App from '@/app';
import { Consts } from '@/consts';
import BaseStateModule from '@/corvex/state-modules/base-state-module';

const SIDEBAR = 'harrowby/components/explorer/sidebar/sidebar.view';

/** A topic with its widgets, or the wizard that edits it. */
export default class DashboardState extends BaseStateModule {
  getMainView() {
    return this.entry.type === Consts.TYPE_DASHBOARD_EDIT
      ? 'harrowby/components/topic-wizard/views/topic-wizard.view'
      : 'harrowby/components/dashboard-viewer/dashboard-viewer.view';
  }

  getLeftView() {
    return App.isInEditMode && SIDEBAR;
  }
}

declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    withWidgets?: boolean;
  }
}
