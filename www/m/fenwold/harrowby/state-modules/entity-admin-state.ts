/*
 * Shows the administration of entities as a page that never counts as empty.
 */
import EntityAdminPage from '@/corvex/components/entity/entity-admin/entity-admin-page.view';
import BaseStateModule from '@/corvex/state-modules/base-state-module';

export default class EntityAdminState extends BaseStateModule {
  getMainView() {
    return EntityAdminPage;
  }

  /**
   * The graph gives this state no `storeUrl`, so there is no loaded list to judge by.
   */
  isEmptyView() {
    return false;
  }
}
