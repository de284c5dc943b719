/*
 * Shows one user's topics, with the sidebar that `ConfigurableState` adds in edit mode.
 */
import ConfigurableState from './configurable-state';
import UserTopicListView from '@/fenwold/harrowby/components/explorer/myspace/user-topic-list.view';

/** The topics of one user. */
export default class UserTopicsState extends ConfigurableState {
  getMainView() {
    return UserTopicListView;
  }
}
