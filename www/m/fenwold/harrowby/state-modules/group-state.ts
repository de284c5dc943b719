import App from '@/app';
import BaseStateModule from '@/corvex/state-modules/base-state-module';

const SIDEBAR = 'harrowby/components/explorer/sidebar/sidebar.view';

/** A group with its topics. */
export default class GroupState extends BaseStateModule {
  getMainView() {
    return 'harrowby/components/explorer/dashtree/group.view';
  }

  getLeftView() {
    return App.isInEditMode && SIDEBAR;
  }
}
