import SidebarView from './sidebar.view';

/** The sidebar with the user's own topics alone. */
export default class DashboardSidebarView extends SidebarView {
  preinitialize() {
    super.preinitialize();
    this.filter = 'myspace';
  }

  canFilter() {
    return false;
  }
}
