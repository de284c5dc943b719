/*
 * Chooses between a topic's viewer, its wizard and the page for missing access. The viewer comes
 * with this module, the wizard only through a loader.
 */
import { Consts } from '@/consts';
import type Dashboard from '@/corvex/models/dashboard.model';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { lazy } from '@/lib/lazy';
import DashboardViewerView from '@/fenwold/harrowby/components/dashboard-viewer/dashboard-viewer.view';
import NoAccessView from '@/fenwold/harrowby/components/main-layout/views/no-access.view';
import ConfigurableState from './configurable-state';

const loadWizard = lazy(() => import('@/fenwold/harrowby/components/topic-wizard/views/topic-wizard.view'));

/** A topic with its widgets, or the wizard that edits it. */
export default class DashboardState extends ConfigurableState {
  getMainView() {
    if (this.entry.type !== Consts.TYPE_DASHBOARD_EDIT) return DashboardViewerView;
    const topic = this.entry.data as Dashboard;
    // A topic that is not saved yet is judged by the user's right to administer or add in the
    // module, a saved one by its own `mayBeChanged`.
    const isAllowed = topic.isNew()
      ? checkUserRight(Consts.MODULE_SPACE, [Consts.RIGHT_ADMIN, Consts.RIGHT_ADD])
      : topic.mayBeChanged();
    return isAllowed ? loadWizard : NoAccessView;
  }
}

declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    /**
     * Declared here because this state is the one that shows the widgets.
     */
    withWidgets?: boolean;
  }
}
