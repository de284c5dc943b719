import App from '@/app';
import BaseStateModule from '@/corvex/state-modules/base-state-module';

const SIDEBAR = 'harrowby/components/explorer/sidebar/sidebar.view';

/** The topics of one user. */
export default class UserTopicsState extends BaseStateModule {
  getMainView() {
    return 'harrowby/components/explorer/myspace/user-topic-list.view';
  }

  getLeftView() {
    return App.isInEditMode && SIDEBAR;
  }
}
